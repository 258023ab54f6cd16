import { asText } from '@/lib/wire/record';
import { isSummaryRow } from './summaryRows';
import type { ReturnsRow } from './types';

/** The row with these cells; the same object when it has them already, so that tables need not draw it anew. */
export function withCells(row: ReturnsRow, cells: ReturnsRow): ReturnsRow {
  for (const key in cells) {
    if (row[key] !== cells[key]) return { ...row, ...cells };
  }
  return row;
}

// ---------- Rows of itog ----------

/** Packing list, line and parcel in one text. Once a row has its number, it keeps it. */
export function itogControlNumber(row: ReturnsRow): string {
  const parcel = asText(row.parcel);
  return asText(row.control) || (parcel && asText(row.ul) + asText(row.line) + parcel);
}

export function itogContentKey(row: ReturnsRow): string {
  const control = itogControlNumber(row);
  return control && `itog:${control}`;
}

/** The id that the row had in older workbooks. */
export function legacyItogRowKey(row: ReturnsRow): string {
  const num = asText(row.num);
  const parcel = asText(row.parcel);
  return num && parcel && `itog-${num}-${parcel}`;
}

export const isLegacyItogId = (id: string): boolean => /^itog-\d+-/.test(id);

/** Names the row in requests. */
export function returnsRowKey(row: ReturnsRow): string {
  return asText(row._rowId) || itogContentKey(row) || legacyItogRowKey(row);
}

/** Every key under which an answer may name the row, the surest first. */
export function itogRowKeyCandidates(row: ReturnsRow): string[] {
  const keys = [asText(row._rowId), itogContentKey(row), itogControlNumber(row), legacyItogRowKey(row)];
  return [...new Set(keys)].filter(Boolean);
}

/** Gives the rows of itog, without its summary row, unique ids and their control numbers. */
export function assignItogRowIds(rows: readonly ReturnsRow[]): ReturnsRow[] {
  const taken = new Set<string>();
  const repeats = new Map<string, number>();

  return rows.map((row, index) => {
    const control = itogControlNumber(row);
    const repeat = repeats.get(control) ?? 0;
    repeats.set(control, repeat + 1);
    const key = control ? `itog:${control}` : `itog:idx:${index}`;
    const oldId = asText(row._rowId);
    const keepsId = oldId && !(control && isLegacyItogId(oldId));
    let id = keepsId ? oldId : numbered(key, control ? repeat : 0);
    for (let count = repeat; taken.has(id); count += 1) id = numbered(key, count);
    taken.add(id);
    return withCells(row, control ? { _rowId: id, control } : { _rowId: id });
  });
}

/** "key", "key#1", "key#2" … */
export const numbered = (key: string, repeat: number): string => (repeat ? `${key}#${repeat}` : key);

// ---------- Rows of packing lists ----------

/** Equals the control number of the itog row that was made of this row. */
export function ulRowControlKey(row: ReturnsRow, ulNumber: string): string {
  return (asText(row.mark) || ulNumber) + asText(row.rowNum) + asText(row.parcel);
}

/** By the mark that the row carries. */
export function isUlRowInItog(row: ReturnsRow): boolean {
  const { inItog } = row;
  return (inItog === true || inItog === 1 || inItog === '1') && !isSummaryRow(row);
}

export function ulRowInItog(row: ReturnsRow, ulNumber: string, itogControlKeys: ReadonlySet<string>): boolean {
  return isUlRowInItog(row) || (!isSummaryRow(row) && itogControlKeys.has(ulRowControlKey(row, ulNumber)));
}
