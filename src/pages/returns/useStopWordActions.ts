/*
 * Keeps the STOP list the same in two places, the server's global list and the stop sheet of the
 * open workbook. Adding, changing the match mode and deleting all pass through `change`, which
 * asks the server and then edits the newest workbook by way of `store.apply`. Removing STOP rows
 * from the itog concerns the workbook alone and needs no server. The word being typed is state of
 * this hook and is cleared after a successful addition.
 */
import { useState } from 'react';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import {
  addStopWordToSheet,
  deleteStopRow,
  globalStopWordId,
  removeItogStopRows,
  setStopRowMatchMode,
} from '@/lib/returns/editStopWords';
import type { StopMatchMode } from '@/lib/returns/stopWords';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { asText } from '@/lib/wire/record';
import { addGlobalStopWord, deleteGlobalStopWord, setGlobalStopWordMatchMode } from './returnsClient';
import type { ReturnsStore } from './useReturnsStore';

interface NewStopWord {
  word: string;
  matchMode: StopMatchMode;
}

const NO_WORD: NewStopWord = { word: '', matchMode: 'exact' };

/** The list of what must not travel: kept in the workbook and, for the next sessions, on the server. */
export function useStopWordActions(store: ReturnsStore) {
  const { auth, current, currentJobId, setPageError, fail } = store;
  const [newStopWord, setNewStopWord] = useState(NO_WORD);
  const { run } = useBusyKeys<string>();

  /**
   * The server first, then the workbook as it is by then. Nothing more when another session has been opened meanwhile. A
   * second press while the server thinks does nothing: it would be refused, after the first one has succeeded.
   */
  const change = <Answer>(
    what: string,
    onServer: () => Promise<Answer>,
    edit: (workbook: ReturnsWorkbook, answer: Answer) => void,
    fallback: string,
  ) => {
    const jobId = currentJobId();
    // The session is part of the key, so a request still running in one session does not block the
    // same action in another.
    return run(`${jobId} ${what}`, async () => {
      const isOpen = () => currentJobId() === jobId;
      try {
        // A refusal throws here and skips the edit, so the workbook does not get ahead of the
        // server.
        const answer = await onServer();
        const workbook = current();
        if (workbook && isOpen()) edit(workbook, answer);
      } catch (failure) {
        if (isOpen()) fail(failure, fallback);
      }
    });
  };

  const handleAddStopWord = async () => {
    const word = newStopWord.word.trim();
    const { matchMode } = newStopWord;
    if (!word) return setPageError('Введите наименование для STOP');
    await change(
      `add ${word}`,
      () => addGlobalStopWord(auth, word, matchMode),
      (workbook, globalId) => {
        const { workbook: changed, added } = addStopWordToSheet(workbook, word, 'STOP', matchMode, globalId);
        // Returning here leaves the typed word in its field, where it can be corrected.
        if (!added) return setPageError(`«${word}» уже есть в справочнике STOP`);
        // The next word may have been begun meanwhile.
        setNewStopWord((typed) => (typed === newStopWord ? NO_WORD : typed));
        setPageError(null);
        store.apply(changed);
      },
      'Не удалось сохранить STOP-слово',
    );
  };

  const handleStopMatchModeChange = async (rowId: string, mode: StopMatchMode) => {
    const row = current()
      ?.sheets.find(({ id }) => id === 'stop')
      ?.rows.find(({ _rowId }) => _rowId === rowId);
    const word = asText(row?.word);
    // Null means that the row's id holds no global id. Its word is then added to the server's list
    // with the new mode; if it has no word either, only the workbook changes.
    const globalId = globalStopWordId(rowId);
    await change(
      `${mode} ${rowId}`,
      async () => {
        if (globalId !== null) await setGlobalStopWordMatchMode(auth, globalId, mode);
        else if (word) await addGlobalStopWord(auth, word, mode, asText(row?.result) || 'STOP');
      },
      (workbook) => store.apply(setStopRowMatchMode(workbook, rowId, mode)),
      'Не удалось сохранить режим совпадения',
    );
  };

  /** Of many rows also those go that the server refuses to forget. */
  const deleteStopRows = async (rowIds: readonly string[], { ignoresServer = false } = {}) => {
    setPageError(null);
    await change(
      `delete ${rowIds.join(' ')}`,
      async () => {
        // One after another. Unless refusals are ignored, the first one ends the loop, and the
        // rows stay in the workbook.
        for (const id of rowIds.map(globalStopWordId)) {
          if (id === null) continue;
          const deletion = deleteGlobalStopWord(auth, { id });
          await (ignoresServer ? deletion.catch(() => undefined) : deletion);
        }
      },
      (workbook) => store.apply(deleteStopRow(workbook, rowIds)),
      'Не удалось удалить STOP-слово',
    );
  };

  const handleRemoveItogStopRows = () => {
    const workbook = current();
    if (!workbook) return;
    const { workbook: changed, removed } = removeItogStopRows(workbook);
    // With nothing removed no save is queued, and the message names the value that the column must
    // hold.
    if (removed > 0) store.apply(changed);
    setPageError(removed > 0 ? null : 'STOP строки не найдены — в колонке STOP должно быть значение STOP');
  };

  return {
    newStopWord: newStopWord.word,
    setNewStopWord: (word: string) => setNewStopWord((old) => ({ ...old, word })),
    newStopMatchMode: newStopWord.matchMode,
    setNewStopMatchMode: (matchMode: StopMatchMode) => setNewStopWord((old) => ({ ...old, matchMode })),
    handleAddStopWord,
    handleStopMatchModeChange,
    deleteStopRows,
    // Without `ignoresServer` a row that the server refuses to delete stays in the list, and the
    // failure is shown.
    handleDeleteStopRow: (rowId: string) => deleteStopRows([rowId]),
    handleRemoveItogStopRows,
  };
}
