import { useRef, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import { sortBy } from '@/lib/lists/sorting';
import { rebuildUlSheetFromFile } from '@/lib/returns/editUlSheets';
import { findSheet } from '@/lib/returns/sheets';
import { parsePackingListFile } from '@/lib/returns/sourceFiles';
import type { PackingListFile, ParsedPackingList, ReturnsSheet, ReturnsWorkbook } from '@/lib/returns/types';
import { isUnreadUl, ulNumberOfId } from '@/lib/returns/ulNumbers';
import { fetchReturnsSourceFile, type ReturnsSourceFile } from './returnsClient';
import type { OpenSession, ReturnsStore } from './useReturnsStore';

const isUnread = (sheet: ReturnsSheet, { excludedUlNumbers }: ReturnsWorkbook): boolean =>
  isUnreadUl(sheet) && !excludedUlNumbers.has(ulNumberOfId(sheet.id));

export type ReturnsHydration = ReturnType<typeof useReturnsSheetHydration>;

/** Packing lists are stored without their rows; those come out of the source files when somebody needs them. */
export function useReturnsSheetHydration(store: ReturnsStore) {
  const { auth, session, current, currentJobId, show } = store;
  const [loadingUlTab, setLoadingUlTab] = useState<string | null>(null);

  /** Of the open session. */
  const readLists = useRef(new WeakMap<ReturnsSourceFile, PackingListFile>());
  /** What a stored file holds: a packing list, or something else, with what is wrong about it. */
  const readList = async (jobId: string, file: ReturnsSourceFile): Promise<PackingListFile | Error> => {
    const known = readLists.current.get(file);
    if (known) return known;
    const bytes = await fetchReturnsSourceFile(auth, jobId, file.id);
    const list = await parsePackingListFile(bytes, file.original_filename).catch((fault: Error) => fault);
    if (!(list instanceof Error)) readLists.current.set(file, list);
    return list;
  };

  /** The packing list of this number out of the stored files; null when none of them holds it. */
  const findList = async ({ jobId, files }: OpenSession, ulNumber: string): Promise<ParsedPackingList | null> => {
    const lists = files.filter((file) => file.file_role !== 'otpravka');
    const isNamed = (file: ReturnsSourceFile) => file.ul_number === ulNumber;
    let fault: Error | null = null;
    let former: ParsedPackingList | null = null;
    // Of two with this number the one that counts stands first. The server knows a number from the file's name only, where
    // it may be another one: those that it calls otherwise come last.
    for (const file of sortBy(lists, (each) => Number(Boolean(each.ul_number) && !isNamed(each)))) {
      // One that does not arrive may be the one that counts.
      const list = await readList(jobId, file);
      if (list instanceof Error) fault = list;
      else if (list.ulNumber === ulNumber) return list;
      else if (isNamed(file) || list.formerUlNumber === ulNumber) former ??= list;
    }
    if (fault && !former) throw fault;
    return former;
  };

  /** Fills the sheet in whatever workbook is on the screen by then. Tells whether there was a file to read. */
  const ensureUlSheetLoaded = async (sheetId: string): Promise<boolean> => {
    const workbook = current();
    const sheet = workbook && findSheet(workbook, sheetId);
    if (!session || !workbook || !sheet || !isUnread(sheet, workbook)) return true;
    // Another session has been opened since the run began.
    if (currentJobId() !== session.jobId) return true;
    setLoadingUlTab(sheetId);
    try {
      const list = await findList(session, ulNumberOfId(sheetId));
      if (!list) return false;
      const now = current();
      if (now && currentJobId() === session.jobId) {
        const fill = (old: ReturnsSheet) =>
          old.id === sheetId && isUnread(old, now) ? rebuildUlSheetFromFile(old, list, now.itogControlKeys) : old;
        show({ ...now, sheets: now.sheets.map(fill) });
      }
      return true;
    } finally {
      setLoadingUlTab((old) => (old === sheetId ? null : old));
    }
  };

  /**
   * Reads every packing list that is wanted and not read yet, one after another. Fails with the first that cannot be
   * read; without a file only for one that cannot be done without.
   */
  const hydrateUlSheets = async (
    isWanted: (sheet: ReturnsSheet) => boolean = () => true,
    isDispensable: (sheet: ReturnsSheet) => boolean = () => false,
  ): Promise<void> => {
    for (const sheet of current()?.sheets.filter(isWanted) ?? []) {
      const failed = `Не удалось загрузить УЛ ${ulNumberOfId(sheet.id)}`;
      const hasFile = await ensureUlSheetLoaded(sheet.id).catch((failure) => {
        throw new Error(`${failed}. ${failureText(failure)}`);
      });
      if (!hasFile && !isDispensable(sheet)) throw new Error(failed);
    }
  };

  const handleTabSelect = async (sheetId: string) => {
    store.setActiveTab(sheetId);
    const workbook = current();
    const sheet = workbook && findSheet(workbook, sheetId);
    // Why the last attempt failed; what was said of other lists is still being read.
    if (session && sheet && isUnread(sheet, workbook)) store.setPageError(null);
    try {
      await ensureUlSheetLoaded(sheetId);
    } catch (failure) {
      if (currentJobId() === session?.jobId) store.fail(failure, `Не удалось загрузить УЛ ${ulNumberOfId(sheetId)}`);
    }
  };

  return { loadingUlTab, hydrateUlSheets, handleTabSelect };
}
