/*
 * Carries out what the user does to the open returns workbook: deleting and marking rows,
 * rebuilding the itog, preparing customs data, translating, exporting. Quick edits mainly go
 * through `edit`, which takes the newest workbook from the store, lets a function make a changed
 * one and hands it to `apply`; null stands for "nothing to change", and then nothing is saved.
 * Work that has to wait, for packing list rows or for a translation, reads the workbook again
 * afterwards and drops its result if another session has been opened by then.
 */
import { useState } from 'react';
import { askUser } from '@/lib/browser/ask';
import { downloadBlobInBrowser } from '@/lib/download/saveFile';
import { isUlSheet, RETURNS_META_SHEET_ID } from '@/lib/returns/columns';
import { mergeTdDrafts } from '@/lib/returns/customsMerge';
import { dropKgdDuplicates, parcelsAdded, rebuildItogFromKgd, relinkKgdRows } from '@/lib/returns/editKgd';
import { deleteItogRows, deleteUlRow, markItogRows, markSheetRows } from '@/lib/returns/editRows';
import { excludeUlFromWorkbook } from '@/lib/returns/editUlSheets';
import { normalizeUlSheets } from '@/lib/returns/normalize';
import { earlierWriteoffRows, withUlNumber } from '@/lib/returns/preparedWriteoffs';
import { buildFixSheet, recomputeItogSheet } from '@/lib/returns/recompute';
import { dataRows, findSheet } from '@/lib/returns/sheets';
import type { ReturnsSheet, ReturnsWorkbook, TdDraft } from '@/lib/returns/types';
import { ulNumberOfId, ulNumbersInUse, ulSheetNeedsRows } from '@/lib/returns/ulNumbers';
import { prepareCustomsData } from './customs/prepareCustoms';
import { exportSheetToExcel } from './exportSheet';
import { translateItogDescriptions, withTranslations } from './translateItog';
import { collectTranslationItems } from './translation';
import type { ReturnsHydration } from './useReturnsSheetHydration';
import type { ReturnsStore } from './useReturnsStore';
import { useStopWordActions } from './useStopWordActions';

const CUSTOMS_PAUSE_MS = 450;
const NO_SESSION_TEXT = 'Сначала сохраните сессию (обработайте файлы)';

const MOST_NAMED = 10;

/**
 * Names ten parcels at the most and counts the rest: for 13 parcels the text gives the total of
 * 13, ten names and «и ещё 3». For exactly ten there is no such tail.
 */
function comingBackQuestion(parcels: readonly string[]): string {
  const named = parcels.slice(0, MOST_NAMED).join(', ');
  const others = parcels.length > MOST_NAMED ? ` и ещё ${parcels.length - MOST_NAMED}` : '';
  return `В итог вернутся посылки, которых в нём сейчас нет (${parcels.length}): ${named}${others}. Продолжить?`;
}

interface ActionsInputs {
  store: ReturnsStore;
  hydration: ReturnsHydration;
}

export type ReturnsWorkbookActions = ReturnType<typeof useReturnsWorkbookActions>;

/**
 * The changed sheet takes the place of the one with the same id, so the order of the tabs stays.
 * An unknown id adds nothing: the copy then holds the same sheets as before.
 */
function withSheet(workbook: ReturnsWorkbook, changed: ReturnsSheet): ReturnsWorkbook {
  return { ...workbook, sheets: workbook.sheets.map((sheet) => (sheet.id === changed.id ? changed : sheet)) };
}

/** Everything that is done to the workbook on the screen. Each edit is shown at once and, in a session, saved. */
export function useReturnsWorkbookActions({ store, hydration }: ActionsInputs) {
  const { auth, current, currentJobId, apply, setPageError, fail, setActiveTab } = store;
  const [exporting, setExporting] = useState(false);
  // The job id goes with the numbers, so that the progress of one session is not shown in another.
  const [translation, setTranslation] = useState<{ jobId: string; done: number; total: number } | null>(null);
  const stopWords = useStopWordActions(store);

  const tabs = (store.workbook?.sheets ?? []).filter(({ id }) => id !== RETURNS_META_SHEET_ID);
  // An `activeTab` that no sheet answers to falls back to the first tab. Without a workbook there
  // are no tabs, and `activeSheet` is null.
  const activeSheet = tabs.find(({ id }) => id === store.activeTab) ?? tabs[0] ?? null;

  /** Changes the workbook as it is now, or says why there is nothing to change. */
  const edit = (change: (workbook: ReturnsWorkbook) => ReturnsWorkbook | null, nothingText?: string) => {
    // Read at the moment of the edit, not taken from the render: an earlier edit may not have been
    // drawn yet, and starting from the drawn workbook would undo it.
    const workbook = current();
    if (!workbook) return;
    const changed = change(workbook);
    if (changed) apply(changed);
    // A successful edit also clears the message of an earlier failure. So does a null without
    // `nothingText`, which passes silently.
    setPageError(changed ? null : (nothingText ?? null));
  };
  const editSheet = (sheetId: string, change: (sheet: ReturnsSheet) => ReturnsSheet) =>
    edit((workbook) => {
      const sheet = findSheet(workbook, sheetId);
      return sheet ? withSheet(workbook, change(sheet)) : null;
    });

  const deleteItog = (keys: readonly string[]) =>
    edit((workbook) => {
      const { workbook: changed, removed } = deleteItogRows(workbook, keys);
      return removed > 0 ? changed : null;
    });

  const handleBulkDeleteRows = (rowIds: readonly string[]) => {
    const sheetId = activeSheet?.id ?? '';
    if (rowIds.length === 0) return;
    if (sheetId === 'itog' || sheetId === 'fix') deleteItog(rowIds);
    else if (sheetId === 'stop') void stopWords.deleteStopRows(rowIds, { ignoresServer: true });
    else if (isUlSheet({ id: sheetId })) {
      edit((workbook) => {
        const sheet = findSheet(workbook, sheetId);
        // Recomputing comes last, so that the itog is worked out from a workbook that already
        // lacks the deleted rows.
        return sheet ? recomputeItogSheet(withSheet(workbook, deleteUlRow(sheet, rowIds))) : null;
      });
    }
  };

  const handleBulkMarkRows = (rowIds: readonly string[], colour: string | null) => {
    const sheetId = activeSheet?.id ?? '';
    edit((workbook) => {
      if (sheetId === 'itog' || sheetId === 'fix') return markItogRows(workbook, rowIds, colour);
      const sheet = findSheet(workbook, sheetId);
      if (!sheet) return null;
      const marked = withSheet(workbook, markSheetRows(sheet, rowIds, colour));
      // Of the sheets that get this far only a packing list has the itog recomputed after marking;
      // the others are just marked.
      return isUlSheet(sheet) ? recomputeItogSheet(marked) : marked;
    });
  };

  const handleRecalcItogFromKgd = async () => {
    if (currentJobId() === null) return;
    const { activeTab } = store;
    await store.runBusy(async (isOpen) => {
      await hydration.hydrateUlSheets();
      const workbook = current();
      // Loading took time, so the workbook is read only now, with whatever was edited meanwhile.
      // Once another session is open, the rebuilt itog must not land in its workbook.
      if (!workbook || !isOpen()) return;
      const rebuilt = rebuildItogFromKgd(workbook);
      const added = parcelsAdded(workbook, rebuilt);
      // Nothing has been applied yet, so a "no" leaves the workbook as it was. When no parcel
      // would come back, the question is not asked.
      if (added.length > 0 && !askUser(comingBackQuestion(added))) return;
      apply(rebuilt);
      // Whoever has gone on to another sheet stays there.
      setActiveTab((tab) => (tab === activeTab ? 'itog' : tab));
    }, 'Ошибка пересчёта итога');
  };

  const handlePrepareTd = async () => {
    if (currentJobId() === null) return setPageError(NO_SESSION_TEXT);
    await store.runBusy(async (isOpen) => {
      const before = current();
      if (!before) return;
      // These numbers and the earlier rows only help to choose which lists to load. The normalized
      // copy is not kept, which is why the workbook is normalized anew after the wait.
      const inUse = ulNumbersInUse(normalizeUlSheets(before));
      const earlier = earlierWriteoffRows(before);
      await hydration.hydrateUlSheets(
        (sheet) => ulSheetNeedsRows(sheet, inUse),
        // The rows of an earlier preparation will do for a list that the session has no file of.
        (sheet) => earlier(sheet.id).isWhole,
      );
      const newest = current();
      if (!newest || !isOpen()) return;
      const workbook = normalizeUlSheets(newest);
      const tdPrepared = prepareCustomsData(workbook);
      // The draft is stored in two places, beside the prepared data and inside it.
      // `handleTdDraftChange` writes both as well, so neither falls behind.
      apply({ ...workbook, tdDraft: tdPrepared.draft, tdPrepared });
      store.setCustomsOpen(true);
    }, 'Ошибка подготовки ТД');
  };

  const handleTranslateItog = async () => {
    const workbook = current();
    const jobId = currentJobId();
    if (!workbook) return;
    if (jobId === null) return setPageError(NO_SESSION_TEXT);
    // Counted before any request: the total is needed for the progress, and with zero items the
    // server is not asked at all.
    const total = collectTranslationItems(dataRows(workbook, 'itog')).length;
    if (total === 0) return setPageError('Нет строк с английским текстом для перевода');
    setPageError(null);
    const isOpen = () => currentJobId() === jobId;
    setTranslation({ jobId, done: 0, total });
    try {
      // Translates the rows as they were at the press. The page is not marked busy meanwhile, so
      // edits go on, and the translations are put into the newest workbook afterwards.
      const translations = await translateItogDescriptions(auth, workbook, (done) => {
        if (isOpen()) setTranslation({ jobId, done, total });
      });
      const newest = current();
      // Rows may have been edited meanwhile, or another session opened.
      if (newest && isOpen()) apply(withTranslations(newest, translations));
    } catch (failure) {
      if (isOpen()) fail(failure, 'Ошибка перевода');
    }
    // Clears only its own progress. If session A is left while it is being translated and a
    // translation is begun in B, the end of A's finds B's job id here and lets it stand.
    setTranslation((old) => (old?.jobId === jobId ? null : old));
  };

  const handleExport = async () => {
    if (!activeSheet) return;
    const jobId = currentJobId();
    setExporting(true);
    setPageError(null);
    try {
      // The rows of a packing list may still be on their way.
      await hydration.hydrateUlSheets(({ id }) => id === activeSheet.id);
      // The sheet is looked up again, because `activeSheet` dates from before the loading. If the
      // session has changed, there is no file and no message.
      const workbook = currentJobId() === jobId ? current() : null;
      const sheet = workbook && findSheet(workbook, activeSheet.id);
      if (sheet) downloadBlobInBrowser(await exportSheetToExcel(sheet), `${sheet.name}.xlsx`);
    } catch (failure) {
      if (currentJobId() === jobId) fail(failure, 'Ошибка экспорта');
    }
    // Reached after a failure too, since the `catch` above does not throw again.
    setExporting(false);
  };

  return {
    ...stopWords,
    tabs,
    activeSheet,
    exporting,
    /** Of the open session. */
    translateProgress: translation?.jobId === store.session?.jobId ? translation : null,
    handleBulkDeleteRows,
    handleBulkMarkRows,
    handleRecalcItogFromKgd,
    handlePrepareTd,
    handleTranslateItog,
    handleExport,
    handleDeleteItogRow: (key: string) => deleteItog([key]),
    handleDeleteUlRow: (rowId: string) =>
      activeSheet && editSheet(activeSheet.id, (sheet) => deleteUlRow(sheet, rowId)),
    handleUlCarrierChange: (sheetId: string, carrierId: string | null) =>
      editSheet(sheetId, (sheet) => ({ ...sheet, carrierId })),
    handleUlTdMetaChange: (sheetId: string, meta: { ulNumber: string; tdNumber: string; tdDate: string }) =>
      edit((workbook) => {
        const sheet = findSheet(workbook, sheetId);
        if (!sheet) return null;
        // Blank fields are told apart by trimming: a TD number of two spaces becomes '' and is
        // stored as null, while a blank UL number leaves the present one alone.
        const [ulNumber, tdNumber, tdDate] = [meta.ulNumber.trim(), meta.tdNumber.trim(), meta.tdDate.trim()];
        const changed = withSheet(workbook, { ...sheet, tdNumber: tdNumber || null, tdDate: tdDate || null });
        // Renumbering starts from `changed`, so the new TD number and date survive it.
        return ulNumber && ulNumber !== sheet.name ? withUlNumber(changed, sheetId, ulNumber) : changed;
      }),
    /** Typed letter by letter: saved when nobody has typed for a moment. */
    handleTdDraftChange: (draft: TdDraft) => {
      const workbook = current();
      if (!workbook) return;
      const { tdPrepared } = workbook;
      const tdDraft = mergeTdDrafts(workbook.tdDraft, tdPrepared?.draft, draft) ?? draft;
      // Without prepared data the spread adds nothing, and `tdPrepared` does not come into being
      // just because somebody typed.
      const changed = { ...workbook, tdDraft, ...(tdPrepared && { tdPrepared: { ...tdPrepared, draft: tdDraft } }) };
      apply(changed, CUSTOMS_PAUSE_MS);
      setPageError(null);
    },
    handleRemoveKgdDuplicates: () =>
      store.runBusy(async (isOpen) => {
        // A parcel with two goods is no duplicate: the packing lists know.
        await hydration.hydrateUlSheets();
        if (!isOpen()) return;
        edit((workbook) => {
          const changed = dropKgdDuplicates(relinkKgdRows(workbook));
          // Only the number of kgd rows decides. With 40 rows before and 38 after, the change is
          // applied; with 40 and 40 it is dropped, relinked rows included, and the message
          // appears. Without a kgd sheet both counts are undefined, which also means "none found".
          const countOf = (each: ReturnsWorkbook) => findSheet(each, 'kgd')?.rows.length;
          return countOf(changed) === countOf(workbook) ? null : changed;
        }, 'Дубликаты посылок не найдены');
      }, 'Ошибка удаления дублей'),
    handleCreateFix: () => {
      edit((workbook) => {
        const itog = findSheet(workbook, 'itog');
        // A fix sheet made earlier is left out first, so there is one at most, and it stands last.
        const others = workbook.sheets.filter(({ id }) => id !== 'fix');
        return itog ? { ...workbook, sheets: [...others, buildFixSheet(itog)] } : null;
      });
      setActiveTab('fix');
    },
    handleDeleteUlSheet: () => {
      if (!activeSheet || !isUlSheet(activeSheet)) return;
      const name = activeSheet.name || ulNumberOfId(activeSheet.id);
      if (!askUser(`Удалить упаковочный лист «${name}» и строки итога по этому УЛ?`)) return;
      edit((workbook) => {
        const changed = excludeUlFromWorkbook(workbook, activeSheet.id);
        // The number of sheets shows whether the list was there to be removed; if it is unchanged,
        // nothing is saved and the message appears.
        return changed.sheets.length === workbook.sheets.length ? null : changed;
      }, 'Лист УЛ не найден');
      setActiveTab('itog');
    },
  };
}
