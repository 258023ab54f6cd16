import { asText } from '@/lib/wire/record';
import { countParcelRepeats } from './build';
import { isUlSheet } from './columns';
import { normalizePlombySheet } from './normalize';
import { recomputeItogAndFix } from './recompute';
import { itogControlNumber, withCells } from './rowKeys';
import { dataRows, findSheet, withRows } from './sheets';
import { dropSummaryRows, hasParcel } from './summaryRows';
import type { ReturnsRow, ReturnsWorkbook } from './types';
import { ulNumberOfId } from './ulNumbers';

/** Leaves every parcel once. */
export function dropKgdDuplicates(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const seen = new Set<string>();
  const kept = dataRows(workbook, 'kgd').filter((row) => {
    const parcel = asText(row.parcel);
    const isRepeat = seen.has(parcel);
    if (parcel) seen.add(parcel);
    return !isRepeat;
  });
  const rows = countParcelRepeats(kept).map((row, index) => withCells(row, { _rowId: `kgd-${index}`, num: index + 1 }));
  return withRows(workbook, 'kgd', rows);
}

export interface FoundParcel {
  ulNumber: string;
  rowNum: string;
  cargoPlace: string;
  name: string;
  qty: unknown;
  weight: unknown;
  cost: unknown;
}

/** Looks parcels up in the loaded packing lists, in the preferred one first. Made once for many parcels. */
function parcelFinder(workbook: ReturnsWorkbook): (parcel: string, preferredUl: string) => FoundParcel | null {
  const lists = new Map<string, Map<string, ReturnsRow>>();
  for (const sheet of workbook.sheets) {
    if (!isUlSheet(sheet) || sheet.ulDeferred) continue;
    const byParcel = new Map<string, ReturnsRow>();
    for (const row of dropSummaryRows(sheet.rows)) {
      const parcel = asText(row.parcel);
      if (parcel && !byParcel.has(parcel)) byParcel.set(parcel, row);
    }
    lists.set(ulNumberOfId(sheet.id), byParcel);
  }

  return (parcel, preferredUl) => {
    for (const ulNumber of [preferredUl, ...lists.keys()]) {
      const row = lists.get(ulNumber)?.get(parcel);
      if (!row) continue;
      const { qty = '', weight = '', cost = '' } = row;
      const texts = { rowNum: asText(row.rowNum), cargoPlace: asText(row.cargoPlace), name: asText(row.name) };
      return { ulNumber, ...texts, qty, weight, cost };
    }
    return null;
  };
}

export function findParcelInUlSheets(
  workbook: ReturnsWorkbook,
  parcel: string,
  preferredUl: string,
): FoundParcel | null {
  return parcelFinder(workbook)(parcel.trim(), preferredUl);
}

/** Finds the packing list and the line of every parcel of KGD! anew. */
export function relinkKgdRows(workbook: ReturnsWorkbook, find = parcelFinder(workbook)): ReturnsWorkbook {
  const rows = dataRows(workbook, 'kgd').map((row) => {
    if (!hasParcel(row)) return row;
    const found = find(asText(row.parcel), asText(row.ul));
    return withCells(row, { ul: found?.ulNumber ?? '', line: found?.rowNum ?? '' });
  });
  return withRows(workbook, 'kgd', countParcelRepeats(rows));
}

/** The first row of each key. */
function firstBy(rows: readonly ReturnsRow[], keyOf: (row: ReturnsRow) => string): Map<string, ReturnsRow> {
  return new Map(rows.map((row) => [keyOf(row), row] as const).reverse());
}

/**
 * Makes itog anew, one row for every parcel of KGD!. What the packing lists do not tell is taken over from the old rows.
 * All packing lists have to be loaded.
 */
export function rebuildItogFromKgd(workbook: ReturnsWorkbook): ReturnsWorkbook {
  if (!findSheet(workbook, 'kgd')) return workbook;
  const find = parcelFinder(workbook);
  const relinked = relinkKgdRows(workbook, find);
  const seals = new Map(
    dataRows(normalizePlombySheet(workbook), 'plomby').map((row) => [asText(row.parcel), asText(row.cargoPlace)]),
  );
  const oldRows = dataRows(workbook, 'itog');
  const byControl = firstBy(oldRows, itogControlNumber);
  const byParcel = firstBy(oldRows, (row) => asText(row.parcel));

  const rows = dataRows(relinked, 'kgd')
    .filter(hasParcel)
    .map((row) => {
      const parcel = asText(row.parcel);
      const ul = asText(row.ul);
      const line = asText(row.line);
      const control = ul + line + parcel;
      const found = find(parcel, ul);
      const old = byControl.get(control) ?? byParcel.get(parcel);
      const goods = found ?? old;
      return {
        _rowId: `itog:${control}`,
        ul,
        line,
        id: found?.cargoPlace || asText(old?.id),
        parcel,
        ulData: found?.name || (old?.ulData ?? ''),
        translate: old?.translate ?? '',
        qty: goods?.qty ?? '',
        weight: goods?.weight ?? '',
        cost: goods?.cost ?? '',
        seal: seals.get(parcel) || (old?.seal ?? ''),
        control,
        ...(old?.markColor && { markColor: old.markColor }),
      };
    });
  return recomputeItogAndFix(withRows(relinked, 'itog', rows));
}
