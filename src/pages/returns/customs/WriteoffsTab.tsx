import { useState } from 'react';
import type { WriteoffSheet } from '@/lib/returns/types';
import { SectionTabs } from '@/ui/SectionTabs';
import { CustomsTableView } from './CustomsTableView';
import styles from './customs.module.css';
import { WRITEOFF_TABLE_COLUMNS } from './customsTables';

export function WriteoffsTab({ writeoffs }: { writeoffs: readonly WriteoffSheet[] }) {
  const [ulNumber, setUlNumber] = useState<string | null>(null);
  const shown = writeoffs.find((writeoff) => writeoff.ulNumber === ulNumber) ?? writeoffs[0];
  if (!shown) return <p className={styles.note}>Нет строк с «В итоге» = 1</p>;
  return (
    <>
      <SectionTabs label="Упаковочные листы" tabs={ulTabs(writeoffs)} value={shown.ulNumber} onChoose={setUlNumber} />
      <CustomsTableView
        tableId={`writeoff-${shown.ulNumber}`}
        label={`Лист списания УЛ ${shown.ulNumber}`}
        columns={WRITEOFF_TABLE_COLUMNS}
        rows={shown.rows}
      />
    </>
  );
}

export const ulTabs = (papers: readonly { ulNumber: string }[]) =>
  papers.map(({ ulNumber }) => ({ key: ulNumber, text: ulNumber }));
