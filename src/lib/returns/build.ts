import { sortBy } from '@/lib/lists/sorting';
import { asText } from '@/lib/wire/record';
import { ITOG_COLUMNS, KGD_COLUMNS, PLOMBY_COLUMNS, STOP_SHEET_COLUMNS, UL_SHEET_COLUMNS } from './columns';
import { deriveItogColumns } from './recompute';
import { ulRowControlKey, withCells } from './rowKeys';
import { RETURNS_STOP_WORDS, stopJudge } from './stopWords';
import { withItogSummary, withKgdSummary, withUlSummary } from './summaryRows';
import type {
  PackingListRow,
  ParsedPackingList,
  ReturnsRow,
  ReturnsSheet,
  ReturnsWorkbook,
  ShipmentPair,
} from './types';

export interface ReturnsSources {
  /** The shipment list. */
  otpravka: readonly ShipmentPair[];
  /** Packing lists that go before the others. */
  ulPrio1: readonly ParsedPackingList[];
  ulPrio2: readonly ParsedPackingList[];
}

/** What a packing list tells of a parcel. */
export interface FoundParcel {
  ulNumber: string;
  rowNum: string;
  cargoPlace: string;
  name: string;
  qty: unknown;
  weight: unknown;
  cost: unknown;
}

/** A parcel that came back, with its line and its seal. */
export interface LinkedParcel {
  parcel: string;
  line: FoundParcel | undefined;
  seal: string;
}

/** One packing list for each number: the last of those with priority, else the last of the others. */
export function mergePackingLists(
  ulPrio1: readonly ParsedPackingList[],
  ulPrio2: readonly ParsedPackingList[],
): ParsedPackingList[] {
  const byNumber = new Map([...ulPrio2, ...ulPrio1].map((list) => [list.ulNumber, list]));
  return sortBy([...byNumber.values()], (list) => list.ulNumber, 'asc', { numericRuns: true });
}

interface ListRows {
  ulNumber: string;
  rows: readonly (PackingListRow | ReturnsRow)[];
}

/** The lines of each parcel, out of files or of the workbook. */
export function linesByParcel(lists: readonly ListRows[]): Map<string, FoundParcel[]> {
  const lines = new Map<string, FoundParcel[]>();
  for (const { ulNumber, rows } of lists) {
    for (const row of rows) {
      const parcel = asText(row.parcel);
      if (!parcel) continue;
      const { qty = '', weight = '', cost = '' } = row;
      const texts = { rowNum: asText(row.rowNum), cargoPlace: asText(row.cargoPlace), name: asText(row.name) };
      const ofParcel = lines.get(parcel) ?? [];
      ofParcel.push({ ulNumber, ...texts, qty, weight, cost });
      lines.set(parcel, ofParcel);
    }
  }
  return lines;
}

/**
 * Finds the lines of a parcel: in the lists with priority, else in the others, and only then in lists that another one of
 * the same number replaces.
 */
function parcelFinder({ ulPrio1, ulPrio2 }: ReturnsSources): (parcel: string) => readonly FoundParcel[] {
  const shown = new Set(mergePackingLists(ulPrio1, ulPrio2));
  const isShown = (list: ParsedPackingList) => shown.has(list);
  const replaced = [...ulPrio2, ...ulPrio1].filter((list) => !isShown(list)).map((list) => [list]);
  const byWeight = [...replaced, ulPrio2.filter(isShown), ulPrio1.filter(isShown)];
  const lines = new Map(byWeight.flatMap((lists) => [...linesByParcel(lists.map(({ sheet }) => sheet))]));
  return (parcel) => lines.get(parcel) ?? [];
}

/**
 * A parcel with several goods has a line for each, here and there. One that was only scanned again takes its first line and
 * seal again.
 */
export function linkParcels<Pair extends ShipmentPair>(
  pairs: readonly Pair[],
  linesOf: (pair: Pair) => readonly FoundParcel[],
): LinkedParcel[] {
  const seals = new Map<FoundParcel | string, string>();
  return pairs.map((pair) => {
    const lines = linesOf(pair);
    const line = lines.find((each) => !seals.has(each)) ?? lines[0];
    const key = line ?? pair.parcel;
    const seal = seals.get(key) ?? pair.cargoPlace;
    seals.set(key, seal);
    return { parcel: pair.parcel, line, seal };
  });
}

export function buildItogRowsFromShipment(parcels: readonly LinkedParcel[]): ReturnsRow[] {
  const rows = parcels.map(({ parcel, line, seal }) => ({
    ul: line?.ulNumber ?? '',
    line: line?.rowNum ?? '',
    id: line?.cargoPlace ?? '',
    parcel,
    ulData: line?.name ?? '',
    translate: '',
    qty: line?.qty ?? '',
    weight: line?.weight ?? '',
    cost: line?.cost ?? '',
    seal,
  }));
  return deriveItogColumns(rows, stopJudge());
}

/** The rows of KGD! with the number of rows that have the same parcel. */
export function countParcelRepeats(rows: readonly ReturnsRow[]): ReturnsRow[] {
  const counts = new Map<string, number>();
  for (const row of rows) {
    const parcel = asText(row.parcel);
    if (parcel) counts.set(parcel, (counts.get(parcel) ?? 0) + 1);
  }
  return rows.map((row) => withCells(row, { dupCount: counts.get(asText(row.parcel)) ?? 0 }));
}

export function buildKgdSheet(parcels: readonly LinkedParcel[]): ReturnsSheet {
  const rows = parcels.map(({ parcel, line }, index) => ({
    _rowId: `kgd-${index}`,
    num: index + 1,
    ul: line?.ulNumber ?? '',
    line: line?.rowNum ?? '',
    parcel,
  }));
  return { id: 'kgd', name: 'KGD!', columns: KGD_COLUMNS, rows: withKgdSummary(countParcelRepeats(rows)) };
}

/** The rows get their ids when the workbook is normalized. */
export function buildPlombySheet(pairs: readonly ShipmentPair[]): ReturnsSheet {
  const rows = pairs.map(({ parcel, cargoPlace }) => ({ parcel, cargoPlace }));
  return { id: 'plomby', name: 'пломбы', columns: PLOMBY_COLUMNS, rows };
}

export function buildStopSheet(): ReturnsSheet {
  const rows = RETURNS_STOP_WORDS.map((entry, index) => ({ _rowId: `stop-${index}`, ...entry }));
  return { id: 'stop', name: 'STOP', columns: STOP_SHEET_COLUMNS, rows };
}

export function buildUlSheet(list: ParsedPackingList, itogControlKeys: ReadonlySet<string>): ReturnsSheet {
  const { ulNumber, ulDate, sheet } = list;
  const rows = sheet.rows.map((source, index) => {
    const row = { ...source, mark: ulNumber };
    return {
      _rowId: `${ulNumber}-${index}`,
      ...row,
      rowNumMirror: source.rowNum,
      cargoMirror: source.cargoPlace,
      inItog: itogControlKeys.has(ulRowControlKey(row, ulNumber)) ? 1 : 0,
    };
  });
  return {
    id: `ul-${ulNumber}`,
    name: ulNumber,
    columns: UL_SHEET_COLUMNS,
    rows: withUlSummary(rows),
    carrierId: null,
    tdNumber: null,
    tdDate: ulDate,
  };
}

/** The first result from the chosen files; to be normalized before use. */
export function buildReturnsWorkbook(sources: ReturnsSources): ReturnsWorkbook {
  const { otpravka, ulPrio1, ulPrio2 } = sources;
  const linesOf = parcelFinder(sources);
  const parcels = linkParcels(otpravka, ({ parcel }) => linesOf(parcel));
  const itogRows = buildItogRowsFromShipment(parcels);
  const itogControlKeys = new Set(itogRows.map((row) => asText(row.control)));
  return {
    sheets: [
      { id: 'itog', name: 'итог', columns: ITOG_COLUMNS, rows: withItogSummary(itogRows) },
      buildKgdSheet(parcels),
      buildPlombySheet(otpravka),
      buildStopSheet(),
      ...mergePackingLists(ulPrio1, ulPrio2).map((list) => buildUlSheet(list, itogControlKeys)),
    ],
    itogControlKeys,
    excludedUlNumbers: new Set(),
  };
}
