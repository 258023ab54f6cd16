/*
 * Loads the lists of the directories from the admin API. Each loader sends the token through
 * `adminRequest` with its own Russian failure text, then gives the answer to the reader of its
 * kind, so the screens work with typed entries and not with raw JSON. Nothing is cached here, and
 * failures pass on to the caller.
 */
import { type Dogovor, readDogovors, readSverki, readTariffs, type Sverka, type Tariff } from '@/lib/documents/papers';
import { readSuppliers, type SupplierDirectoryEntry } from '@/lib/expenses/suppliers';
import { type PickupPoint, readPickupPoints } from '@/lib/orders/pickupPoints';
import { ACCOUNTING_SERVICE_ORIGIN } from '@/lib/settings';
import { adminRequest } from '../../adminRequest';
import { type DirectorySearch, directoryQuery } from '../../customerDirectory';

export async function searchSupplierDirectory(
  token: string,
  search: DirectorySearch = {},
): Promise<SupplierDirectoryEntry[]> {
  // The limit of 10 000 is for the whole list. A search text of two letters or more is sent with
  // 500 instead, as the directory tests show.
  const answer = await adminRequest(token, '/api/admin-suppliers-search', {
    query: directoryQuery(search, 10_000),
    failure: 'Ошибка запроса',
  });
  return readSuppliers(answer);
}

export async function fetchTariffsDirectory(token: string): Promise<Tariff[]> {
  return readTariffs(await adminRequest(token, '/api/tariffs', { failure: 'Ошибка загрузки тарифов' }));
}

export async function fetchReconciliationActs(token: string): Promise<Sverka[]> {
  return readSverki(await adminRequest(token, '/api/sverki', { failure: 'Ошибка загрузки актов сверок' }));
}

export async function fetchContracts(token: string): Promise<Dogovor[]> {
  return readDogovors(await adminRequest(token, '/api/dogovors', { failure: 'Ошибка загрузки договоров' }));
}

export async function fetchPickupPoints(token: string): Promise<PickupPoint[]> {
  return readPickupPoints(await adminRequest(token, '/api/pvz', { failure: 'Ошибка загрузки ПВЗ' }));
}

/** How the back end asks the accounting system for one of its lists. Its two credentials are known there only. */
export function exampleRequest(method: string): string {
  // `method` goes into the address as it is, so it has to be a plain name: `GETTarifs` ends the
  // URL with `metod=GETTarifs`.
  const url = `${ACCOUNTING_SERVICE_ORIGIN}/workbase/hs/DeliveryWebService/GETAPI?metod=${method}`;
  return `curl --location '${url}' --header 'Auth: Basic ***' --header 'Authorization: Basic ***'`;
}
