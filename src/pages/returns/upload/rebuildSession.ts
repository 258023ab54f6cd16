import type { AuthRecord } from '@/lib/accounts/types';
import { isLostAnswer } from '@/lib/http/lostAnswer';
import { sortBy } from '@/lib/lists/sorting';
import { globalStopWordId } from '@/lib/returns/editStopWords';
import { recomputeItogAndFix } from '@/lib/returns/recompute';
import { dataRows, withRows } from '@/lib/returns/sheets';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import {
  fetchReturnsSourceFile,
  loadReturnsJob,
  processReturnsJob,
  type ReturnsFileRole,
  type ReturnsJobReply,
} from '../returnsClient';
import { buildLocalWorkbook, type ChosenFiles } from './chosenFiles';

/** Judges itog by the STOP words of another workbook, and by people's own words that only this one has. */
export function withStopWordsOf(other: ReturnsWorkbook, workbook: ReturnsWorkbook): ReturnsWorkbook {
  const words = dataRows(other, 'stop');
  const known = new Set(words.map(({ _rowId }) => _rowId));
  const further = dataRows(workbook, 'stop').filter(
    ({ _rowId: id = '' }) => globalStopWordId(id) !== null && !known.has(id),
  );
  return recomputeItogAndFix(withRows(workbook, 'stop', [...words, ...further]));
}

/**
 * The session with a table made anew of all its files. The page makes it: the server, whose STOP words count, reads fewer
 * kinds of lists and calls some by other numbers.
 */
export async function rebuildSession(auth: AuthRecord, jobId: string): Promise<ReturnsJobReply> {
  await processReturnsJob(auth, jobId).catch((failure) => {
    // What it refuses to read, the page may read all the same.
    if (isLostAnswer(failure)) throw failure;
  });
  const reply = await loadReturnsJob(auth, jobId);
  const built = await buildLocalWorkbook(await fetchFiles(auth, jobId, reply));
  return { ...reply, workbook: built && withStopWordsOf(reply.workbook ?? built, built) };
}

async function fetchFiles(auth: AuthRecord, jobId: string, { files }: ReturnsJobReply): Promise<ChosenFiles> {
  const asSent = sortBy(files, ({ id }) => id, 'asc', { numericRuns: true });
  const fetchAll = (role: ReturnsFileRole) =>
    Promise.all(
      asSent
        .filter(({ file_role }) => file_role === role)
        .map(async ({ id, original_filename }) => ({
          id,
          file: new File([await fetchReturnsSourceFile(auth, jobId, id)], original_filename),
        })),
    );
  const [shipments, ulPrio1, ulPrio2] = await Promise.all([
    fetchAll('otpravka'),
    fetchAll('ul_prio1'),
    fetchAll('ul_prio2'),
  ]);
  return { otpravkaFile: shipments.at(-1)?.file ?? null, ulPrio1, ulPrio2 };
}
