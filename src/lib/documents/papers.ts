import { isoDate, twoDigits } from '@/lib/dates/calendar';
import { readInstantMs } from '@/lib/wire/instants';
import { asText, readId, rowsOf, type WireRecord } from '@/lib/wire/record';

// Tariffs, reconciliation acts and contracts, as the portal and the console read them. A record keeps all further
// fields of its row: the state of its exchange has many names.

type PaperId = string | number;

export interface Tariff extends WireRecord {
  id: PaperId;
  docDate: string;
  docNumber: string;
  customerName: string;
  cityFrom: string;
  cityTo: string;
  /** A word such as "Паром". */
  transportType: string;
  isDangerous: boolean;
  /** For animals and what comes from them: these tariffs are agreed one by one. */
  isVet: boolean;
  /** A number, or a text that may hold one. */
  tariff: number | string | null;
}

/** A reconciliation act. */
export interface Sverka extends WireRecord {
  id: PaperId;
  docNumber: string;
  docDate: string;
  periodFrom: string;
  periodTo: string;
  customerName: string;
}

/** A contract. */
export interface Dogovor extends WireRecord {
  id: PaperId;
  docNumber: string;
  docDate: string;
  title: string;
  customerName: string;
  customerInn: string;
}

/** A customer's order of a reconciliation act. */
export interface SverkaRequest extends WireRecord {
  id: PaperId;
  /** The contract as the customer chose it from the list. */
  contract: string;
  periodFrom: string;
  periodTo: string;
  createdAt: string;
  /** "pending", or "edo_sent" once the act has gone out. */
  status: string;
}

const ZONED_MOMENT = /T.*(?:Z|[+-]\d{2}:?\d{2})$/;

/** A moment that names its zone is written in local time, so that every reader takes the same day from it. */
export function readDate(value: unknown): string {
  const text = asText(value);
  const ms = ZONED_MOMENT.test(text) ? readInstantMs(text) : null;
  if (ms === null) return text;
  const moment = new Date(ms);
  const clock = [moment.getHours(), moment.getMinutes(), moment.getSeconds()].map(twoDigits).join(':');
  return `${isoDate(moment)}T${clock}`;
}

function readTariff(row: WireRecord): Tariff {
  return {
    ...row,
    id: readId(row.id),
    docDate: readDate(row.docDate),
    docNumber: asText(row.docNumber),
    customerName: asText(row.customerName),
    cityFrom: asText(row.cityFrom),
    cityTo: asText(row.cityTo),
    transportType: asText(row.transportType),
    isDangerous: row.isDangerous === true,
    isVet: row.isVet === true,
    tariff: typeof row.tariff === 'number' ? row.tariff : asText(row.tariff) || null,
  };
}

function readSverka(row: WireRecord): Sverka {
  return {
    ...row,
    id: readId(row.id),
    docNumber: asText(row.docNumber),
    docDate: readDate(row.docDate),
    periodFrom: readDate(row.periodFrom),
    periodTo: readDate(row.periodTo),
    customerName: asText(row.customerName),
  };
}

function readDogovor(row: WireRecord): Dogovor {
  return {
    ...row,
    id: readId(row.id),
    docNumber: asText(row.docNumber),
    docDate: readDate(row.docDate),
    title: asText(row.title),
    customerName: asText(row.customerName),
    customerInn: asText(row.customerInn),
  };
}

export function readSverkaRequest(row: WireRecord): SverkaRequest {
  return {
    ...row,
    id: readId(row.id),
    contract: asText(row.contract),
    periodFrom: readDate(row.periodFrom),
    periodTo: readDate(row.periodTo),
    createdAt: readDate(row.createdAt),
    status: asText(row.status),
  };
}

export const readTariffs = (answer: unknown): Tariff[] => rowsOf(answer, ['tariffs']).map(readTariff);
export const readSverki = (answer: unknown): Sverka[] => rowsOf(answer, ['sverki']).map(readSverka);
export const readDogovors = (answer: unknown): Dogovor[] => rowsOf(answer, ['dogovors']).map(readDogovor);
export const readSverkaRequests = (answer: unknown): SverkaRequest[] =>
  rowsOf(answer, ['requests']).map(readSverkaRequest);
