import { useState } from 'react';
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

/** The list of what must not travel: kept in the workbook and, for the next sessions, on the server. */
export function useStopWordActions(store: ReturnsStore) {
  const { auth, current, currentJobId, setPageError, fail } = store;
  const [newStopWord, setNewStopWord] = useState('');
  const [newStopMatchMode, setNewStopMatchMode] = useState<StopMatchMode>('exact');

  /** The server first, then the workbook as it is by then. Nothing more when another session has been opened meanwhile. */
  const change = async (onServer: () => Promise<void>, edit: (workbook: ReturnsWorkbook) => void, fallback: string) => {
    const jobId = currentJobId();
    const isOpen = () => currentJobId() === jobId;
    try {
      await onServer();
      const workbook = current();
      if (workbook && isOpen()) edit(workbook);
    } catch (failure) {
      if (isOpen()) fail(failure, fallback);
    }
  };

  const handleAddStopWord = async () => {
    const word = newStopWord.trim();
    if (!word) return setPageError('Введите наименование для STOP');
    await change(
      () => addGlobalStopWord(auth, word, newStopMatchMode),
      (workbook) => {
        const { workbook: changed, added } = addStopWordToSheet(workbook, word, 'STOP', newStopMatchMode);
        if (!added) return setPageError(`«${word}» уже есть в справочнике STOP`);
        setNewStopWord('');
        setNewStopMatchMode('exact');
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
    const globalId = globalStopWordId(rowId);
    await change(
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
      async () => {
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
    if (removed > 0) store.apply(changed);
    setPageError(removed > 0 ? null : 'STOP строки не найдены — в колонке STOP должно быть значение STOP');
  };

  return {
    newStopWord,
    setNewStopWord,
    newStopMatchMode,
    setNewStopMatchMode,
    handleAddStopWord,
    handleStopMatchModeChange,
    deleteStopRows,
    handleDeleteStopRow: (rowId: string) => deleteStopRows([rowId]),
    handleRemoveItogStopRows,
  };
}
