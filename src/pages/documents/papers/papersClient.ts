import type { AuthRecord } from '@/lib/accounts/types';
import {
  type Dogovor,
  readDogovors,
  readSverkaRequest,
  readSverkaRequests,
  readSverki,
  readTariffs,
  type Sverka,
  type SverkaRequest,
  type Tariff,
} from '@/lib/documents/papers';
import { requestJson } from '@/lib/http/request';
import { isRecord, textsOf } from '@/lib/wire/record';
import { companyOnScreen, type DocumentsScope } from '../companyOnScreen';

/** The company travels in the address; `x-inn` would narrow the lists of the service mode. */
function readPapers(path: string, auth: AuthRecord, inn: string, failure: string): Promise<unknown> {
  return requestJson(path, { auth, query: { inn: inn || undefined }, failure });
}

export async function fetchTariffs(auth: AuthRecord, scope: DocumentsScope): Promise<Tariff[]> {
  return readTariffs(await readPapers('/api/tariffs', auth, companyOnScreen(scope), 'Не удалось загрузить тарифы'));
}

export async function fetchSverki(auth: AuthRecord, scope: DocumentsScope): Promise<Sverka[]> {
  return readSverki(await readPapers('/api/sverki', auth, companyOnScreen(scope), 'Не удалось загрузить акты сверок'));
}

export async function fetchDogovors(auth: AuthRecord, scope: DocumentsScope): Promise<Dogovor[]> {
  return readDogovors(await readPapers('/api/dogovors', auth, companyOnScreen(scope), 'Не удалось загрузить договоры'));
}

/** The contracts of one company as a customer tells them apart, each text once. */
export async function fetchContractOptions(auth: AuthRecord, inn: string): Promise<string[]> {
  const contracts = await fetchDogovors(auth, { inn, serviceMode: false });
  const texts = contracts.map(({ docNumber, title }) => [docNumber, title].filter(Boolean).join(' - '));
  return [...new Set(texts)].filter(Boolean);
}

export async function fetchSverkiRequests(auth: AuthRecord, inn: string): Promise<SverkaRequest[]> {
  return readSverkaRequests(await readPapers('/api/sverki-requests', auth, inn, 'Не удалось загрузить заявки'));
}

interface SverkaOrder {
  customerInn: string;
  /** "YYYY-MM-DD". */
  periodFrom: string;
  periodTo: string;
  /** One of `fetchContractOptions`. */
  contract: string;
}

/** Gives the new request, null when the answer doesn't tell it. */
export async function createSverkaRequest(auth: AuthRecord, order: SverkaOrder): Promise<SverkaRequest | null> {
  const answer = await requestJson('/api/sverki-requests', {
    auth,
    json: order,
    failure: 'Не удалось создать заявку',
  });
  return isRecord(answer) && isRecord(answer.request) ? readSverkaRequest(answer.request) : null;
}

/** The tax numbers of the customers who take part in the electronic document interchange. */
export async function fetchEdoCounterpartyInns(): Promise<string[]> {
  const answer = await requestJson('/api/edo-counterparty-inns', {
    failure: 'Не удалось загрузить список контрагентов по ЭДО',
  });
  return isRecord(answer) ? textsOf(answer.inns) : [];
}
