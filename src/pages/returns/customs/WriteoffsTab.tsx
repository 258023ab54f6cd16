/*
 * Shows one write-off list at a time, with tabs to choose among them. The choice is kept as a
 * sheet id and looked up on every render, so it survives when the lists are built anew. `ulTabs`
 * makes the tabs and serves the instructions as well.
 */
import { useState } from 'react';
import { SectionTabs } from '@/ui/SectionTabs';
import { CustomsTableView } from './CustomsTableView';
import styles from './customs.module.css';
import { WRITEOFF_TABLE_COLUMNS } from './customsTables';
import type { ListWriteoff } from './prepareCustoms';

export function WriteoffsTab({ writeoffs }: { writeoffs: readonly ListWriteoff[] }) {
  const [sheetId, setSheetId] = useState<string | null>(null);
  // The first list stands in before anything is chosen and when the chosen sheet is gone. It is
  // undefined only for an empty array.
  const shown = writeoffs.find((writeoff) => writeoff.sheetId === sheetId) ?? writeoffs[0];
  if (!shown) return <p className={styles.note}>Нет строк с «В итоге» = 1</p>;
  return (
    <>
      <SectionTabs label="Упаковочные листы" tabs={ulTabs(writeoffs)} value={shown.sheetId} onChoose={setSheetId} />
      <CustomsTableView
        tableId={`writeoff-${shown.sheetId}`}
        label={`Лист списания УЛ ${shown.ulNumber}`}
        columns={WRITEOFF_TABLE_COLUMNS}
        rows={shown.rows}
      />
    </>
  );
}

/** Two lists may have the same number for a moment. */
export const ulTabs = (papers: readonly Pick<ListWriteoff, 'sheetId' | 'ulNumber'>[]) =>
  papers.map(({ sheetId, ulNumber }) => ({ key: sheetId, text: ulNumber }));
