/*
 * Brings a workbook into one form: columns by kind of sheet, ids for the rows of itog, marks on
 * the rows of packing lists, and a clean list of seals. The steps run in that order, because the
 * seals may have to be rebuilt from the finished itog. The marks come from the workbook's
 * itogControlKeys and not from the rows of itog, so whoever changes itog must renew these keys
 * first.
 */
import { asText, firstPresent } from '@/lib/wire/record';
import { columnsForSheet, isUlSheet, PLOMBY_COLUMNS } from './columns';
import { assignItogRowIds, isLegacyItogId, numbered, ulRowControlKey, withCells } from './rowKeys';
import { dataRows, findSheet } from './sheets';
import { dropSummaryRows, hasParcel, isSummaryRow, withSheetRows } from './summaryRows';
import { FLAG_KEYS } from './textFlags';
import type { ReturnsRow, ReturnsSheet, ReturnsWorkbook } from './types';
import { ulNumberOfId } from './ulNumbers';

/** Marks the rows of a loaded packing list that are in itog. */
export function refreshUlInItogMarks(sheet: ReturnsSheet, itogControlKeys: ReadonlySet<string>): ReturnsSheet {
  if (!isUlSheet(sheet) || sheet.ulDeferred) return sheet;
  const rows = dropSummaryRows(sheet.rows);
  if (!rows.length) return sheet;
  // A row's own mark wins over the list's number. In list 5, a row without a mark, with rowNum 1
  // and parcel A, gets the key "51A", which must equal the control number in itog.
  const ulNumber = ulNumberOfId(sheet.id);
  const marked = rows.map((row) =>
    withCells(row, {
      mark: asText(row.mark) || ulNumber,
      inItog: itogControlKeys.has(ulRowControlKey(row, ulNumber)) ? 1 : 0,
    }),
  );
  return withSheetRows(sheet, marked);
}

export function normalizeUlSheets(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const { sheets, itogControlKeys } = workbook;
  return { ...workbook, sheets: sheets.map((sheet) => refreshUlInItogMarks(sheet, itogControlKeys)) };
}

const ITOG_TEXTS = ['ulData', 'control', 'translate', 'stop', 'num', 'dupCount'];
const ITOG_MARKS = [...FLAG_KEYS, 'chars'];

/** Older workbooks have rows of itog among the seals. */
function looksLikeItogRow(row: ReturnsRow): boolean {
  const id = asText(row._rowId);
  return (
    isSummaryRow(row) ||
    id.startsWith('itog:') ||
    isLegacyItogId(id) ||
    ITOG_TEXTS.some((key) => asText(row[key])) ||
    firstPresent(row, ITOG_MARKS) !== undefined ||
    asText(row.parcel).includes('Количество мест')
  );
}

/** Parcels with their cargo places, under ids of their own. */
function sealRows(rows: readonly ReturnsRow[], placeKeys: readonly string[]): ReturnsRow[] {
  const repeats = new Map<string, number>();
  return rows.filter(hasParcel).map((row) => {
    const parcel = asText(row.parcel);
    const repeat = repeats.get(parcel) ?? 0;
    repeats.set(parcel, repeat + 1);
    const cargoPlace = placeKeys.map((key) => asText(row[key])).find(Boolean) ?? '';
    // Built from scratch, so other cells of the source row are lost; only markColor is carried
    // over below. A second row of parcel B gets the id "plomby:B#1".
    const seal: ReturnsRow = { _rowId: numbered(`plomby:${parcel}`, repeat), parcel, cargoPlace };
    return row.markColor ? { ...seal, markColor: row.markColor } : seal;
  });
}

/** Clears the seals of what is none; made anew from itog when nothing is left. */
export function normalizePlombySheet(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const plomby = findSheet(workbook, 'plomby');
  if (!plomby) return workbook;
  const seals = plomby.rows.filter((row) => !looksLikeItogRow(row));
  const kept = sealRows(seals, ['cargoPlace', 'id', 'seal']);
  // A sheet that was empty from the start is refilled from itog too. Rows of itog skip the filter
  // above, which would reject them, and their seal goes before id and cargoPlace.
  const rows = kept.length ? kept : sealRows(dataRows(workbook, 'itog'), ['seal', 'id', 'cargoPlace']);
  const cleaned = { ...plomby, columns: PLOMBY_COLUMNS, rows };
  return { ...workbook, sheets: workbook.sheets.map((sheet) => (sheet === plomby ? cleaned : sheet)) };
}

/** The form in which every workbook is shown, whether built here or loaded. */
export function normalizeReturnsWorkbook(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const sheets = workbook.sheets.map((sheet) => {
    const columns = columnsForSheet(sheet);
    const withColumns = columns.length ? { ...sheet, columns } : sheet;
    if (!sheet.rows.length || isUlSheet(sheet)) return withColumns;
    // Summary rows go first, since a row without a control number gets its index as its id.
    return withSheetRows(withColumns, sheet.id === 'itog' ? assignItogRowIds(dropSummaryRows(sheet.rows)) : sheet.rows);
  });
  return normalizePlombySheet(normalizeUlSheets({ ...workbook, sheets }));
}
