/*
 * Draws the buttons above the Wildberries table, choosing them by the tab, the right to upload and
 * the service mode of the list context. Reloading, exporting and clearing work on the section that
 * is passed in. The merge switch is held by the parent: a press reports the opposite of isMerged,
 * and the button changes once the new value comes back as a prop.
 */
import { Button } from '@mantine/core';
import { IconDownload, IconRefresh, IconTrash } from '@tabler/icons-react';
import { useListContext } from '@/lib/shell/listContext';
import { IconButton } from '@/ui/IconButton';
import { CellSpinner } from '@/ui/Spinner';
import { useWbSummaryClearing } from './changes/wbDeletions';
import { exportWbBlock } from './changes/wbExport';
import styles from './marketplace.module.css';
import type { WbSection } from './useWbSection';

interface WbActionRowProps {
  section: WbSection;
  /** The rows of a shipment are one. */
  isMerged: boolean;
  onMerge: (isMerged: boolean) => void;
}

/**
 * The export gets the section and a format but not isMerged, so the merge switch is not passed on
 * to it.
 */
export function WbActionRow({ section, isMerged, onMerge }: WbActionRowProps) {
  const { view, loading, canUpload, reloadWbSection } = section;
  // In service mode the reload button is left out; the other buttons do not depend on it.
  const inServiceMode = useListContext().useServiceRequest;
  const { clearWbSummary, clearing } = useWbSummaryClearing(section);
  // Merging and clearing exist on the summary alone, and clearing needs canUpload as well. The
  // clear button is also disabled during a load.
  const isSummary = view.tab === 'summary';
  return (
    <div className={styles.actions}>
      {!inServiceMode && (
        <Button
          variant="default"
          leftSection={loading ? <CellSpinner /> : <IconRefresh size={18} />}
          disabled={loading}
          onClick={() => void reloadWbSection()}
        >
          {loading ? 'Загрузка...' : 'Обновить'}
        </Button>
      )}
      {isSummary && (
        <Button
          variant={isMerged ? 'light' : 'default'}
          aria-pressed={isMerged}
          title="Склеить строки текущей страницы до уровня перевозок QUARN"
          onClick={() => onMerge(!isMerged)}
        >
          {isMerged ? 'По перевозкам: ВКЛ' : 'По перевозкам'}
        </Button>
      )}
      {(['csv', 'xlsx'] as const).map((format) => (
        <Button
          key={format}
          variant="default"
          leftSection={<IconDownload size={18} />}
          onClick={() => void exportWbBlock(section, format)}
        >
          {format.toUpperCase()}
        </Button>
      ))}
      {isSummary && canUpload && (
        <IconButton
          title="Очистить сводную таблицу"
          disabled={clearing || loading}
          data-one-press
          onClick={clearWbSummary}
        >
          {clearing ? <CellSpinner /> : <IconTrash size={20} stroke={1.75} />}
        </IconButton>
      )}
    </div>
  );
}
