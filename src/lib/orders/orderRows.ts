import { readNumber, readPlainNumber } from '@/lib/wire/numbers';
import { asText, firstPresent, firstText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';

// The rows of an order that came out of a workbook, in the form that the back end keeps them in.

/** A shipment of the parcel partner. */
export interface FivepostRow {
  /** From 1. */
  lineNo: number;
  clientOrderNo: string;
  partnerOrderNo: string;
  /** Of the transport unit. */
  teBarcode: string;
  placesCount: number;
  omniBarcode: string;
  itemName: string;
  /** The same as `itemName` until it is translated. */
  itemNameRu: string;
  unitCost: number | null;
  totalCost: number | null;
  weightG: number | null;
  lengthMm: number | null;
  widthMm: number | null;
  heightMm: number | null;
}

/** An imported workbook as the back end has saved it. */
export interface FivepostImport {
  /** 0 when the answer names none. */
  batchId: number;
  rowCount: number;
  translatedCount: number;
  needsTranslationCount: number;
  rows: FivepostRow[];
}

export interface UpdItem {
  name: string;
  quantity: number;
  price: number;
}

/** One place of an order's table part. */
export interface UpdPlace {
  /** From 1. */
  n: number;
  /** What is in it, as `describePlaceItems` writes it. */
  posylka: string;
  items: UpdItem[];
  otskanirvano: boolean;
  dataSkanirovaniya: string;
  perevozka: string;
  /** Given by the back end. */
  idOtpravleniya?: string;
}

/** `placesCount`, else `places_count`: back ends differ. */
const spellings = (field: string) => [field, field.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)];
const textOf = (row: WireRecord, field: string) => firstText(row, spellings(field));
const numberOf = (row: WireRecord, field: string) => readPlainNumber(firstPresent(row, spellings(field)));

/** A whole number of pieces or places, at least one, whatever a cell says. */
export function wholeCount(count: number | null): number {
  return Math.max(1, Math.round(count ?? 1));
}

export function normalizeFivepostRow(row: WireRecord): FivepostRow {
  const itemName = textOf(row, 'itemName');
  return {
    lineNo: numberOf(row, 'lineNo') ?? 0,
    clientOrderNo: textOf(row, 'clientOrderNo'),
    partnerOrderNo: textOf(row, 'partnerOrderNo'),
    teBarcode: textOf(row, 'teBarcode'),
    placesCount: wholeCount(numberOf(row, 'placesCount')),
    omniBarcode: textOf(row, 'omniBarcode'),
    itemName,
    itemNameRu: firstPresent(row, spellings('itemNameRu')) === undefined ? itemName : textOf(row, 'itemNameRu'),
    unitCost: numberOf(row, 'unitCost'),
    totalCost: numberOf(row, 'totalCost'),
    weightG: numberOf(row, 'weightG'),
    lengthMm: numberOf(row, 'lengthMm'),
    widthMm: numberOf(row, 'widthMm'),
    heightMm: numberOf(row, 'heightMm'),
  };
}

export function normalizeFivepostImport(answer: unknown): FivepostImport {
  const saved = isRecord(answer) ? answer : {};
  const rows = rowsOf(saved, ['rows']).map(normalizeFivepostRow);
  return {
    batchId: numberOf(saved, 'batchId') ?? 0,
    rowCount: numberOf(saved, 'rowCount') ?? rows.length,
    translatedCount: numberOf(saved, 'translatedCount') ?? 0,
    needsTranslationCount: numberOf(saved, 'needsTranslationCount') ?? 0,
    rows,
  };
}

/** What the workbook of an order in the journal held. */
export function orderTableRows({ _fivepostRows, _legacyTableRows }: WireRecord) {
  return { fivepostRows: rowsOf(_fivepostRows).map(normalizeFivepostRow), legacyRows: readUpdPlaces(_legacyTableRows) };
}

function readUpdPlaces(value: unknown): UpdPlace[] {
  return rowsOf(value).map((row, index) => ({
    n: readNumber(row.n) ?? index + 1,
    posylka: asText(row.posylka),
    items: rowsOf(row, ['items']).map((item) => ({
      name: asText(item.name),
      quantity: readNumber(item.quantity) ?? 0,
      price: readNumber(item.price) ?? 0,
    })),
    otskanirvano: row.otskanirvano === true,
    dataSkanirovaniya: asText(row.dataSkanirovaniya),
    perevozka: asText(row.perevozka),
    idOtpravleniya: textOf(row, 'idOtpravleniya'),
  }));
}
