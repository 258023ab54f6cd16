import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { isUlSheet, RETURNS_META_SHEET_ID } from './columns';
import { mergeTdDrafts } from './customsMerge';
import type { ReturnsSheet, ReturnsWorkbook, TdDraft, TdPrepared } from './types';

/** The workbook as it is saved. Numbers of removed packing lists travel with the control numbers. */
export interface SavedWorkbook {
  sheets: ReturnsSheet[];
  itogControlKeys: string[] | { keys: string[]; excludedUl: string[] };
}

/** The customs data travel in a sheet of their own; none without any. */
function metaSheets({ tdDraft, tdPrepared }: ReturnsWorkbook): ReturnsSheet[] {
  const documents = mergeTdDrafts(tdPrepared?.draft, tdDraft);
  if (!documents && !tdPrepared) return [];
  const draft = documents ?? tdDraft ?? tdPrepared?.draft;
  const sheet = { id: RETURNS_META_SHEET_ID, name: RETURNS_META_SHEET_ID, columns: [], rows: [], tdDraft: draft };
  return [tdPrepared ? { ...sheet, tdPrepared: { ...tdPrepared, draft: draft ?? {} } } : sheet];
}

export function serializeReturnsWorkbook(workbook: ReturnsWorkbook): SavedWorkbook {
  const keys = [...workbook.itogControlKeys];
  const excludedUl = [...workbook.excludedUlNumbers];
  // A packing list is read from its file again, unless the user has changed it.
  const sheets = workbook.sheets.map((sheet) =>
    isUlSheet(sheet) && !sheet.ulLocallyEdited ? { ...sheet, rows: [] } : sheet,
  );
  return {
    sheets: [...sheets, ...metaSheets(workbook)],
    itogControlKeys: excludedUl.length ? { keys, excludedUl } : keys,
  };
}

const textSet = (list: unknown): Set<string> => new Set(Array.isArray(list) ? list.map(String) : []);

/** A sheet as the server hands it out. */
export function readStoredSheet(sheet: WireRecord): ReturnsSheet {
  return {
    ...sheet,
    id: String(sheet.id),
    name: String(sheet.name ?? sheet.id),
    columns: rowsOf(sheet, ['columns']) as unknown as ReturnsSheet['columns'],
    rows: rowsOf(sheet, ['rows']),
  };
}

/** The workbook of a session as the server hands it out, with the customs data at its top. */
export function readStoredWorkbook(stored: WireRecord): ReturnsWorkbook {
  const { itogControlKeys: keys, excludedUlNumbers, tdDraft, tdPrepared } = stored;
  const keyRecord: WireRecord = isRecord(keys) ? keys : { keys };
  return {
    sheets: rowsOf(stored, ['sheets'])
      .map(readStoredSheet)
      .filter(({ id }) => id !== RETURNS_META_SHEET_ID),
    itogControlKeys: textSet(keyRecord.keys),
    excludedUlNumbers: textSet(Array.isArray(excludedUlNumbers) ? excludedUlNumbers : keyRecord.excludedUl),
    tdDraft: isRecord(tdDraft) ? (tdDraft as TdDraft) : undefined,
    tdPrepared: isRecord(tdPrepared) ? (tdPrepared as unknown as TdPrepared) : undefined,
  };
}
