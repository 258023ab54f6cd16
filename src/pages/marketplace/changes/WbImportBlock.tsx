/*
 * Two collapsible blocks that pass picked files on to the upload functions they get through props.
 * The first sends a batch together with the mode chosen in it, the second passes its pick to
 * importWbLogistics, which takes the first file only. Neither uploads or reports anything itself.
 * The importing flag covers both kinds of upload, so with one shared imports object a run started
 * in either block changes the label in both.
 */
import { useState } from 'react';
import { FilePick } from '@/ui/forms/FilePick';
import { ModeSwitch } from '@/ui/forms/ModeSwitch';
import { CollapsibleBlock } from '../CollapsibleBlock';
import styles from '../marketplace.module.css';
import type { useWbImports, WbImportMode } from './wbImports';

const MODES: readonly (readonly [WbImportMode, string])[] = [
  ['append', 'Добавить новые'],
  ['upsert', 'Обновить по ключу'],
];

interface WbImportBlockProps {
  imports: ReturnType<typeof useWbImports>;
}

/** Inventories, returned cargo or claims out of spreadsheets. */
export function WbImportBlock({ imports: { importing, importFiles } }: WbImportBlockProps) {
  // Read at the moment of picking: a batch that waits in the queue keeps the mode it was picked
  // with, even if the switch is moved meanwhile.
  const [mode, setMode] = useState<WbImportMode>('append');
  return (
    <CollapsibleBlock title="Импорт файлов">
      <div className={styles.actions}>
        <p>Режим импорта:</p>
        <ModeSwitch label="Режим импорта" modes={MODES} value={mode} onChoose={setMode} />
      </div>
      <FilePick
        label={importing ? 'Идет импорт...' : 'До 15 файлов, каждый отдельным запросом. Перетащите или выберите'}
        accept=".xlsx,.xls,.csv"
        multiple
        onPick={(files) => importFiles(files, mode)}
      />
    </CollapsibleBlock>
  );
}

interface WbLogisticsBlockProps extends WbImportBlockProps {
  /**
   * Counts as busy for the picker along with a running import.
   */
  loading: boolean;
}

/** The shipments of the summary's parcels, out of one workbook. */
export function WbLogisticsBlock({ imports: { importing, importWbLogistics }, loading }: WbLogisticsBlockProps) {
  return (
    <CollapsibleBlock title="Импорт логистики (сводная)">
      <p>Импорт логистики из возвратной описи (колонка «Посылка» должна совпадать с «ШК короба» в сводной):</p>
      <FilePick
        label={importing ? 'Идёт импорт...' : 'Выберите один .xlsx / .xls'}
        accept=".xlsx,.xls"
        busy={importing || loading}
        onPick={importWbLogistics}
      />
    </CollapsibleBlock>
  );
}
