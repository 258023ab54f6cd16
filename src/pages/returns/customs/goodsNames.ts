import { itogControlNumber } from '@/lib/returns/rowKeys';
import { dataRows } from '@/lib/returns/sheets';
import type { ReturnsRow, ReturnsWorkbook } from '@/lib/returns/types';
import { bareUlNumber } from '@/lib/returns/ulNumbers';
import { asText } from '@/lib/wire/record';

/** What a row's goods are called in the customs papers: the translation, else the words of the packing list. */
export const goodsName = (row: ReturnsRow): string => asText(row.translate) || asText(row.ulData);

/** As written and without leading zeros. */
export const ulNumberForms = (ulNumber: string): string[] =>
  [...new Set([ulNumber, bareUlNumber(ulNumber)])].filter(Boolean);

// A row of a packing list and its row in itog have several things in common, each of which may be missing.
const byPlaceAndParcel = (ul: string, line: string, parcel: string) => `ulpc:${ul}:${line}:${parcel}`;
const byPlace = (ul: string, line: string) => `ul:${ul}:${line}`;
const byControl = (control: string) => `ctrl:${control}`;
const byParcel = (parcel: string) => `parcel:${parcel}`;

/** The names in FIX and itog, for `findGoodsName`. */
export function buildGoodsNameIndex(workbook: ReturnsWorkbook): ReadonlyMap<string, string> {
  const index = new Map<string, string>();
  for (const row of [...dataRows(workbook, 'fix'), ...dataRows(workbook, 'itog')]) {
    const name = goodsName(row);
    if (!name) continue;
    const [control, parcel, line] = [itogControlNumber(row), asText(row.parcel), asText(row.line)];
    if (control) index.set(byControl(control), name);
    if (parcel) index.set(byParcel(parcel), name);
    if (!line) continue;
    for (const ul of ulNumberForms(asText(row.ul))) {
      index.set(byPlace(ul, line), name);
      if (parcel) index.set(byPlaceAndParcel(ul, line, parcel), name);
    }
  }
  return index;
}

/** The name of a packing list's row in FIX and itog; "" when it is in neither. */
export function findGoodsName(
  index: ReadonlyMap<string, string>,
  ulNumber: string,
  rowNumber: string,
  parcelNumber: string,
): string {
  const [line, parcel] = [rowNumber.trim(), parcelNumber.trim()];
  const keys = ulNumberForms(ulNumber).flatMap((ul) => [
    ...(line && parcel ? [byPlaceAndParcel(ul, line, parcel)] : []),
    ...(line ? [byPlace(ul, line)] : []),
    ...(parcel ? [byControl(ul + line + parcel)] : []),
  ]);
  if (parcel) keys.push(byParcel(parcel));
  for (const key of keys) {
    const name = index.get(key);
    if (name) return name;
  }
  return '';
}
