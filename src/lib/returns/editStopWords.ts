import { randomId } from '@/lib/browser/randomId';
import { asText } from '@/lib/wire/record';
import { recomputeItogAndFix, recomputeItogSheet } from './recompute';
import { dataRows, findSheet, withRows } from './sheets';
import { normalizeMatchMode, type StopMatchMode, stopJudge } from './stopWords';
import { isSummaryRow } from './summaryRows';
import type { ReturnsRow, ReturnsWorkbook } from './types';

const isStop = (verdict: unknown): boolean => asText(verdict).toUpperCase() === 'STOP';

/** Made once for many rows. */
function stopRowTest(entries: readonly ReturnsRow[]): (row: ReturnsRow) => boolean {
  const judge = entries.length ? stopJudge(entries) : () => 'OK';
  return (row) => !isSummaryRow(row) && (isStop(row.stop) || isStop(judge(row.ulData)));
}

/** Whether the row must not travel, by its verdict or by the entries of the STOP sheet. */
export const isItogStopRow = (row: ReturnsRow, entries: readonly ReturnsRow[]): boolean => stopRowTest(entries)(row);

export function countItogStopRows(workbook: ReturnsWorkbook): number {
  return dataRows(workbook, 'itog').filter(stopRowTest(dataRows(workbook, 'stop'))).length;
}

export function removeItogStopRows(workbook: ReturnsWorkbook): { workbook: ReturnsWorkbook; removed: number } {
  const current = recomputeItogSheet(workbook);
  const isStopRow = stopRowTest(dataRows(current, 'stop'));
  const rows = dataRows(current, 'itog');
  const kept = rows.filter((row) => !isStopRow(row));
  const removed = rows.length - kept.length;
  return { workbook: removed ? recomputeItogAndFix(withRows(current, 'itog', kept)) : current, removed };
}

/** Adds an entry at the end: the ones before it decide first. By the server's id it can be deleted there, too. */
export function addStopWordToSheet(
  workbook: ReturnsWorkbook,
  newWord: string,
  result = 'STOP',
  matchMode: StopMatchMode = 'exact',
  globalId?: number,
): { workbook: ReturnsWorkbook; added: boolean } {
  const word = newWord.trim();
  const stop = findSheet(workbook, 'stop');
  if (!word || !stop || stop.rows.some((row) => asText(row.word) === word)) return { workbook, added: false };
  const entry = {
    _rowId: globalId ? `stop-global-${globalId}` : `stop-${Date.now()}-${randomId(4)}`,
    word,
    result: result.trim() || 'STOP',
    matchMode: normalizeMatchMode(matchMode),
  };
  return { workbook: recomputeItogAndFix(withRows(workbook, 'stop', [...stop.rows, entry])), added: true };
}

export function setStopRowMatchMode(workbook: ReturnsWorkbook, rowId: string, matchMode: StopMatchMode) {
  const rows = dataRows(workbook, 'stop').map((row) =>
    row._rowId === rowId ? { ...row, matchMode: normalizeMatchMode(matchMode) } : row,
  );
  return recomputeItogAndFix(withRows(workbook, 'stop', rows));
}

/** Deletes an entry, or several at once. */
export function deleteStopRow(workbook: ReturnsWorkbook, rowIds: string | readonly string[]): ReturnsWorkbook {
  const ids = new Set<unknown>([rowIds].flat());
  const rows = dataRows(workbook, 'stop').filter((row) => !ids.has(row._rowId));
  return recomputeItogAndFix(withRows(workbook, 'stop', rows));
}

/** The server's id of an entry that belongs to all sessions of the user. */
export function globalStopWordId(rowId: string): number | null {
  const id = Number(/^stop-global-(\d+)$/.exec(rowId.trim())?.[1]);
  return id > 0 ? id : null;
}
