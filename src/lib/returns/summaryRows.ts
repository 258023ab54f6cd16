import { fixedRu } from '@/lib/format/numbers';
import { parseAmount } from '@/lib/payments/amounts';
import { asText } from '@/lib/wire/record';
import { isUlSheet } from './columns';
import type { ReturnsRow, ReturnsSheet } from './types';

const ITOG_SUMMARY_ID = '__itog_summary__';
const KGD_SUMMARY_ID = '__kgd_summary__';
const UL_SUMMARY_ID = '__ul_summary__';

const PLACES = 'Количество мест';
const GROSS_WEIGHT = 'Вес брутто';

const contains = (value: unknown, text: string) => typeof value === 'string' && value.includes(text);

/** Also for a summary row that lost its marker on the way. */
export function isSummaryRow(row: ReturnsRow): boolean {
  const id = row._rowId;
  return (
    row._isSummary === true ||
    id === ITOG_SUMMARY_ID ||
    id === KGD_SUMMARY_ID ||
    (typeof id === 'string' && id.startsWith('__ul_summary')) ||
    (contains(row.line, PLACES) && contains(row.weight, GROSS_WEIGHT)) ||
    (contains(row.parcel, PLACES) && !asText(row.ulData) && !asText(row.line))
  );
}

export const dropSummaryRows = (rows: readonly ReturnsRow[]): ReturnsRow[] => rows.filter((row) => !isSummaryRow(row));

export const hasParcel = (row: ReturnsRow): boolean => asText(row.parcel) !== '';

const hasParcelOrPlace = (row: ReturnsRow): boolean => hasParcel(row) || asText(row.cargoPlace) !== '';

function total(rows: readonly ReturnsRow[], key: string): number {
  return rows.reduce((sum, row) => sum + parseAmount(row[key]), 0);
}

const placesText = (rows: readonly ReturnsRow[]) => `${PLACES} ${rows.length}`;
const weightText = (rows: readonly ReturnsRow[]) => `${GROSS_WEIGHT} ${fixedRu(total(rows, 'weight'), 1)} кг`;
const costText = (rows: readonly ReturnsRow[]) => `Сумма ${fixedRu(total(rows, 'cost'), 2)}`;

/** The rows under a fresh summary row; an old one goes. So do the next two. */
export function withItogSummary(rows: readonly ReturnsRow[]): ReturnsRow[] {
  const data = dropSummaryRows(rows);
  const parcels = data.filter(hasParcel);
  const summary = { line: placesText(parcels), weight: weightText(parcels), cost: costText(parcels) };
  return [{ _rowId: ITOG_SUMMARY_ID, _isSummary: true, ...summary }, ...data];
}

export function withKgdSummary(rows: readonly ReturnsRow[]): ReturnsRow[] {
  const data = dropSummaryRows(rows);
  return [{ _rowId: KGD_SUMMARY_ID, _isSummary: true, parcel: placesText(data.filter(hasParcel)) }, ...data];
}

export function withUlSummary(rows: readonly ReturnsRow[]): ReturnsRow[] {
  const data = dropSummaryRows(rows);
  // A line of totals at the end of the file has neither parcel nor place, and would count everything twice.
  const places = data.filter(hasParcelOrPlace);
  const summary = {
    weight: weightText(places),
    volume: `Объём ${fixedRu(total(places, 'volume'), 0)}м³`,
    name: placesText(places),
    cost: costText(places),
  };
  return [{ _rowId: UL_SUMMARY_ID, _isSummary: true, ...summary }, ...data];
}

/** The count beside the tab. */
export function sheetDataRowCount(sheet: ReturnsSheet): number {
  const rows = dropSummaryRows(sheet.rows);
  if (sheet.id === 'itog' || sheet.id === 'kgd') return rows.filter(hasParcel).length;
  return (isUlSheet(sheet) ? rows.filter(hasParcelOrPlace) : rows).length;
}

/** Gives the sheet new rows, under a summary row where it has one. */
export function withSheetRows(sheet: ReturnsSheet, rows: readonly ReturnsRow[]): ReturnsSheet {
  if (sheet.id === 'itog') return { ...sheet, rows: withItogSummary(rows) };
  if (sheet.id === 'kgd') return { ...sheet, rows: withKgdSummary(rows) };
  return { ...sheet, rows: isUlSheet(sheet) ? withUlSummary(rows) : rows };
}
