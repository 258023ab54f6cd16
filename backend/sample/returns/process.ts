import { buildReturnsWorkbook, type ReturnsSources } from '@/lib/returns/build';
import { normalizeReturnsWorkbook } from '@/lib/returns/normalize';
import { recomputeItogSheet } from '@/lib/returns/recompute';
import { parsePackingListFile, parseShipmentFile } from '@/lib/returns/sourceFiles';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import type { FileRole, GlobalStopWord, ReturnsFile } from './records';

/** The result of a shipment, judged by the built-in stop words and by those of its owner. */
export function processSources(sources: ReturnsSources, stopWords: readonly GlobalStopWord[]): ReturnsWorkbook {
  const workbook = buildReturnsWorkbook(sources);
  const ownRows = stopWords.map(({ id, word, result, matchMode }) => ({
    _rowId: `stop-global-${id}`,
    word,
    result,
    matchMode,
  }));
  const sheets = workbook.sheets.map((sheet) =>
    sheet.id === 'stop' ? { ...sheet, rows: [...sheet.rows, ...ownRows] } : sheet,
  );
  return recomputeItogSheet(normalizeReturnsWorkbook({ ...workbook, sheets }));
}

/** Fails with a text for the user when a file is missing or cannot be read. */
export async function readSources(files: readonly ReturnsFile[]): Promise<ReturnsSources> {
  const shipment = files.findLast(({ role }) => role === 'otpravka');
  if (!shipment) throw new Error('Нет файла отправки');
  const lists = (wanted: FileRole) =>
    Promise.all(
      files
        .filter(({ role }) => role === wanted)
        .map(async (file) => parsePackingListFile(await file.bytes(), file.name)),
    );
  const { pairs: otpravka } = await parseShipmentFile(await shipment.bytes(), shipment.name);
  return {
    otpravka,
    ulPrio1: await lists('ul_prio1'),
    ulPrio2: await lists('ul_prio2'),
  };
}
