import { useRef, useState } from 'react';
import { isUlSheet } from '@/lib/returns/columns';
import { rebuildUlSheetFromFile } from '@/lib/returns/editUlSheets';
import { findSheet } from '@/lib/returns/sheets';
import { parsePackingListFile } from '@/lib/returns/sourceFiles';
import type { ParsedPackingList, ReturnsSheet, ReturnsWorkbook } from '@/lib/returns/types';
import { ulNumberOfId } from '@/lib/returns/ulNumbers';
import { fetchReturnsSourceFile, type ReturnsSourceFile } from './returnsClient';
import type { OpenSession, ReturnsStore } from './useReturnsStore';

/** The rows are still to be read from the stored file. What the user has emptied counts as read. */
function isUnread(sheet: ReturnsSheet, workbook: ReturnsWorkbook): boolean {
  const { id, rows, ulDeferred, ulLocallyEdited } = sheet;
  const isList = isUlSheet(sheet) && !workbook.excludedUlNumbers.has(ulNumberOfId(id));
  return isList && !ulLocallyEdited && (ulDeferred === true || rows.length === 0);
}

export type ReturnsHydration = ReturnType<typeof useReturnsSheetHydration>;

/** Packing lists are stored without their rows; those come out of the source files when somebody needs them. */
export function useReturnsSheetHydration(store: ReturnsStore) {
  const { auth, session, current, currentJobId, show } = store;
  const [loadingUlTab, setLoadingUlTab] = useState<string | null>(null);

  /** Of the open session. */
  const readLists = useRef(new WeakMap<ReturnsSourceFile, ParsedPackingList>());
  const readList = async (jobId: string, file: ReturnsSourceFile): Promise<ParsedPackingList> => {
    const known = readLists.current.get(file);
    if (known) return known;
    const bytes = await fetchReturnsSourceFile(auth, jobId, file.id);
    const list = await parsePackingListFile(bytes, file.original_filename);
    readLists.current.set(file, list);
    return list;
  };

  /** The packing list of this number out of the stored files; null when none of them holds it. */
  const findList = async ({ jobId, files }: OpenSession, ulNumber: string): Promise<ParsedPackingList | null> => {
    const failures: unknown[] = [];
    // Of two with this number the one that counts stands first. The server knows a number from the file's name only:
    // others have it in their heading.
    for (const file of files) {
      if (file.file_role !== 'ul_prio1' && file.file_role !== 'ul_prio2') continue;
      if (file.ul_number === ulNumber) return readList(jobId, file);
      if (file.ul_number) continue;
      try {
        const list = await readList(jobId, file);
        if (list.ulNumber === ulNumber) return list;
      } catch (failure) {
        failures.push(failure);
      }
    }
    if (failures.length > 0) throw failures[0];
    return null;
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
   * read, unless it can be done without.
   */
  const hydrateUlSheets = async (
    isWanted: (sheet: ReturnsSheet) => boolean = () => true,
    isDispensable: (sheet: ReturnsSheet) => boolean = () => false,
  ): Promise<void> => {
    for (const sheet of current()?.sheets.filter(isWanted) ?? []) {
      try {
        if (!(await ensureUlSheetLoaded(sheet.id))) {
          throw new Error(`Не удалось загрузить УЛ ${ulNumberOfId(sheet.id)}`);
        }
      } catch (failure) {
        if (!isDispensable(sheet)) throw failure;
      }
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
