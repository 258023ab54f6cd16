/*
 * Deletes an inventory, a returned group or a claims revision, and clears the summary. One
 * function turns a row into the request, the question and the button texts, so the button and the
 * deletion itself rest on the same reading of the row. Each action asks first, then clears the old
 * report, posts, and reloads only after the post has succeeded. Deleting a group also refreshes
 * the summary and drops the kept lines of that row before the reload.
 */
import { useCallback, useRef } from 'react';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { asText, type WireRecord } from '@/lib/wire/record';
import { normalizeWbReturnedGroup, wbRowKey } from '../lines/lineRules';
import type { WbSection } from '../useWbSection';
import { postWbJson, refreshWbSummary } from '../wbClient';
import type { WbTab } from '../wbRecords';

interface WbDeletion {
  path: string;
  body: WireRecord;
  question: string;
  hint: string;
  /** Accessible name of the button. */
  label: string;
  /**
   * False when the row carries no usable identifier to delete by.
   */
  isPossible: boolean;
}

function deletionOf(tab: Exclude<WbTab, 'summary'>, row: WireRecord): WbDeletion {
  if (tab === 'inbound') {
    const inventoryNumber = asText(row.inventoryNumber);
    return {
      path: 'inbound/delete-inventory',
      body: { inventoryNumber },
      question: `Удалить ведомость «${inventoryNumber}» и все строки ввозной описи? Действие необратимо.`,
      hint: 'Удалить ведомость',
      label: `Удалить ведомость ${inventoryNumber}`,
      isPossible: inventoryNumber !== '',
    };
  }
  if (tab === 'returned') {
    // The same normalizing as in wbRowKey, so the group sent is the group the table knows: a batch
    // of '12.7' goes out as 12. A missing document is sent as an empty text and a missing batch as
    // null.
    const { documentNumber, batchId } = normalizeWbReturnedGroup(row);
    return {
      path: 'returned/delete-group',
      body: { documentNumber: documentNumber ?? '', batchId },
      question: `Удалить группу возврата (документ «${documentNumber ?? 'без номера'}», партия ${batchId ?? '—'}) и все коробки в ней?`,
      hint: 'Удалить группу',
      label: 'Удалить группу возврата',
      isPossible: true,
    };
  }
  // Null unless the id is a number above zero: '5' gives the key '5' and the body number 5, while
  // '5-А' gives null and isPossible false.
  const revisionId = wbRowKey('claims', row);
  // Without a revision number the question names the revision by its id.
  const version = asText(row.revisionNumber) || revisionId;
  return {
    path: 'claims/delete-revision',
    body: { revisionId: Number(revisionId) },
    question: `Удалить ревизию претензий v${version} («${asText(row.sourceFilename) || 'файл'}») и все строки? Действие необратимо.`,
    hint: 'Удалить ревизию',
    label: `Удалить ревизию претензий ${revisionId ?? ''}`,
    isPossible: revisionId !== null,
  };
}

/** Deletes whole groups, each after a question. The functions stay the same, and the table's columns with them. */
export function useWbDeletions(section: WbSection, tab: Exclude<WbTab, 'summary'>) {
  const { busyKey, run } = useAction(section.report);
  // Lets remove read the newest section without depending on it; with section among its
  // dependencies the callback would change whenever that object does.
  const latest = useRef(section);
  latest.current = section;
  const deletion = useCallback((row: WireRecord) => deletionOf(tab, row), [tab]);
  const remove = useCallback(
    async (row: WireRecord) => {
      const { path, body, question } = deletionOf(tab, row);
      if (!askUser(question)) return;
      // Read after the question is answered, so a refusal leaves the shown report alone.
      const { auth, report, lines, reload } = latest.current;
      report(null);
      // Serves twice: as the busy key while the deletion runs, and as the key under which the
      // row's lines are kept.
      const key = wbRowKey(tab, row) ?? '';
      await run(key, async () => {
        // Everything below waits for this: if the post rejects, the summary, the kept lines and
        // the table stay as they are.
        await postWbJson(auth, path, body, 'Ошибка удаления');
        await refreshWbSummary(auth);
        lines.forgetRow(key);
        reload();
      });
    },
    [tab, run],
  );
  return { deletion, busyKey, remove };
}

/** Empties the summary; "Обновить" puts it together again. */
export function useWbSummaryClearing({ auth, report, reload }: WbSection) {
  const { busyKey, run } = useAction(report);
  const clearWbSummary = () => {
    const question =
      'Очистить сводную таблицу? Данные можно восстановить кнопкой «Обновить» (пересчёт по претензиям и описям).';
    if (!askUser(question)) return;
    report(null);
    void run('clear', async () => {
      await postWbJson(auth, 'summary/clear', {}, 'Ошибка очистки');
      reload();
    });
  };
  // Clearing is the only action run here, so any busy key means it is under way.
  return { clearWbSummary, clearing: busyKey !== null };
}
