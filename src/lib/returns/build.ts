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

/** Where each parcel stands first in the packing lists. */
type ParcelIndex = ReadonlyMap<string, { ulNumber: string; row: PackingListRow }>;

/** One packing list for each number: the last of those with priority, else the last of the others. */
export function mergePackingLists(
  ulPrio1: readonly ParsedPackingList[],
  ulPrio2: readonly ParsedPackingList[],
): ParsedPackingList[] {
  const byNumber = new Map([...ulPrio2, ...ulPrio1].map((list) => [list.ulNumber, list]));
  return sortBy([...byNumber.values()], (list) => list.ulNumber, 'asc', { numericRuns: true });
}

/**
 * Over all lists, also those that another one of the same number replaces. What these two have in common is taken from the
 * one that has a sheet: the papers must not tell different weights of one parcel.
 */
function indexParcels(lists: readonly ParsedPackingList[], withSheet: readonly ParsedPackingList[]): ParcelIndex {
  const index = new Map<string, { ulNumber: string; row: PackingListRow }>();
  for (const { ulNumber, sheet } of lists) {
    for (const row of sheet.rows) {
      if (row.parcel && !index.has(row.parcel)) index.set(row.parcel, { ulNumber, row });
    }
  }
  for (const { ulNumber, sheet } of withSheet) {
    // The first of several rows stays last.
    for (const row of sheet.rows.toReversed()) {
      if (index.get(row.parcel)?.ulNumber === ulNumber) index.set(row.parcel, { ulNumber, row });
    }
  }
  return index;
}

export function buildItogRowsFromShipment(pairs: readonly ShipmentPair[], parcels: ParcelIndex): ReturnsRow[] {
  const seals = new Map<string, string>();
  for (const { parcel, cargoPlace } of pairs) {
    if (!seals.has(parcel)) seals.set(parcel, cargoPlace);
  }
  const rows = pairs.map(({ parcel }) => {
    const found = parcels.get(parcel);
    return {
      ul: found?.ulNumber ?? '',
      line: found?.row.rowNum ?? '',
      id: found?.row.cargoPlace ?? '',
      parcel,
      ulData: found?.row.name ?? '',
      translate: '',
      qty: found?.row.qty ?? '',
      weight: found?.row.weight ?? '',
      cost: found?.row.cost ?? '',
      seal: seals.get(parcel) ?? '',
    };
  });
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

export function buildKgdSheet(pairs: readonly ShipmentPair[], parcels: ParcelIndex): ReturnsSheet {
  const rows = pairs.map(({ parcel }, index) => {
    const found = parcels.get(parcel);
    return {
      _rowId: `kgd-${index}`,
      num: index + 1,
      ul: found?.ulNumber ?? '',
      line: found?.row.rowNum ?? '',
      parcel,
    };
  });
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
export function buildReturnsWorkbook({ otpravka, ulPrio1, ulPrio2 }: ReturnsSources): ReturnsWorkbook {
  const lists = mergePackingLists(ulPrio1, ulPrio2);
  const parcels = indexParcels([...ulPrio1, ...ulPrio2], lists);
  const itogRows = buildItogRowsFromShipment(otpravka, parcels);
  const itogControlKeys = new Set(itogRows.map((row) => asText(row.control)));
  return {
    sheets: [
      { id: 'itog', name: 'итог', columns: ITOG_COLUMNS, rows: withItogSummary(itogRows) },
      buildKgdSheet(otpravka, parcels),
      buildPlombySheet(otpravka),
      buildStopSheet(),
      ...lists.map((list) => buildUlSheet(list, itogControlKeys)),
    ],
    itogControlKeys,
    excludedUlNumbers: new Set(),
  };
}
