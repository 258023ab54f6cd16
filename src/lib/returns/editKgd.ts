import { asText } from '@/lib/wire/record';
import {
  buildItogRowsFromShipment,
  countParcelRepeats,
  type FoundParcel,
  type LinkedParcel,
  linesByParcel,
  linkParcels,
} from './build';
import { isUlSheet } from './columns';
import { normalizePlombySheet } from './normalize';
import { recomputeItogAndFix } from './recompute';
import { itogControlNumber, withCells } from './rowKeys';
import { dataRows, findSheet, withRows } from './sheets';
import { dropSummaryRows, hasParcel } from './summaryRows';
import type { ReturnsRow, ReturnsWorkbook } from './types';
import { ulNumberOfId } from './ulNumbers';

/** Leaves every parcel once, and each of its goods where it has several. */
export function dropKgdDuplicates(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const seen = new Set<string>();
  const kept = dataRows(workbook, 'kgd').filter((row) => {
    const line = itogControlNumber(row);
    const isRepeat = seen.has(line);
    if (line) seen.add(line);
    return !isRepeat;
  });
  const rows = countParcelRepeats(kept).map((row, index) => withCells(row, { _rowId: `kgd-${index}`, num: index + 1 }));
  return withRows(workbook, 'kgd', rows);
}

/** Finds the lines of a parcel in the loaded packing lists: in the preferred one, else in the first that has it. */
function parcelFinder(workbook: ReturnsWorkbook): (parcel: string, preferredUl: string) => readonly FoundParcel[] {
  const lists = new Map(
    workbook.sheets
      .filter((sheet) => isUlSheet(sheet) && !sheet.ulDeferred)
      .map(({ id, rows }) => {
        const ulNumber = ulNumberOfId(id);
        return [ulNumber, linesByParcel([{ ulNumber, rows: dropSummaryRows(rows) }])];
      }),
  );
  return (parcel, preferredUl) => {
    for (const ulNumber of [preferredUl, ...lists.keys()]) {
      const lines = lists.get(ulNumber)?.get(parcel);
      if (lines) return lines;
    }
    return [];
  };
}

export function findParcelInUlSheets(
  workbook: ReturnsWorkbook,
  parcel: string,
  preferredUl: string,
): FoundParcel | null {
  return parcelFinder(workbook)(parcel.trim(), preferredUl)[0] ?? null;
}

/** The rows of KGD! with their lines and seals. */
function linkKgdRows(workbook: ReturnsWorkbook): LinkedParcel[] {
  const find = parcelFinder(workbook);
  const seals = new Map<string, string[]>();
  for (const row of dataRows(normalizePlombySheet(workbook), 'plomby')) {
    const parcel = asText(row.parcel);
    seals.set(parcel, [...(seals.get(parcel) ?? []), asText(row.cargoPlace)]);
  }
  const pairs = dataRows(workbook, 'kgd').map((row) => {
    const parcel = asText(row.parcel);
    return { parcel, cargoPlace: seals.get(parcel)?.shift() ?? '', ul: asText(row.ul) };
  });
  return linkParcels(pairs, ({ parcel, ul }) => find(parcel, ul));
}

/** Finds the packing list and the line of every parcel of KGD! anew. */
export function relinkKgdRows(workbook: ReturnsWorkbook, parcels = linkKgdRows(workbook)): ReturnsWorkbook {
  const rows = dataRows(workbook, 'kgd').map((row, index) => {
    const line = parcels[index]?.line;
    return hasParcel(row) ? withCells(row, { ul: line?.ulNumber ?? '', line: line?.rowNum ?? '' }) : row;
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
  const linked = linkKgdRows(workbook);
  const parcels = linked.filter(({ parcel }) => parcel);
  const oldRows = dataRows(workbook, 'itog');
  const byControl = firstBy(oldRows, itogControlNumber);
  const byParcel = firstBy(oldRows, (row) => asText(row.parcel));
  const translated = oldRows.filter((row) => asText(row.ulData) && asText(row.translate));
  const translations = new Map(translated.map((row) => [asText(row.ulData), row.translate]));

  const rows = buildItogRowsFromShipment(parcels).map((row, index) => {
    const old = byControl.get(itogControlNumber(row)) ?? byParcel.get(asText(row.parcel));
    const { qty = '', weight = '', cost = '' } = (parcels[index]?.line ? row : old) ?? {};
    const ulData = row.ulData || (old?.ulData ?? '');
    return {
      ...row,
      id: row.id || asText(old?.id),
      ulData,
      translate: translations.get(asText(ulData)) ?? '',
      qty,
      weight,
      cost,
      seal: row.seal || (old?.seal ?? ''),
      ...(old?.markColor && { markColor: old.markColor }),
    };
  });
  return recomputeItogAndFix(withRows(relinkKgdRows(workbook, linked), 'itog', rows));
}

/** The parcels that have more rows in the later itog, one for each such row. */
export function parcelsAdded(before: ReturnsWorkbook, after: ReturnsWorkbook): string[] {
  const parcelsOf = (workbook: ReturnsWorkbook) => dataRows(workbook, 'itog').map((row) => asText(row.parcel));
  const known = new Map<string, number>();
  for (const parcel of parcelsOf(before)) known.set(parcel, (known.get(parcel) ?? 0) + 1);
  return parcelsOf(after).filter((parcel) => {
    const left = known.get(parcel) ?? 0;
    known.set(parcel, left - 1);
    return left <= 0;
  });
}
