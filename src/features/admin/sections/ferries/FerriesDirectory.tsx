/*
 * Puts together the card of the ferry directory: the buttons in its head, a status line, the table
 * and, while it is open, the dialog for a new ferry. One call of useFerriesDirectory holds the
 * state for all of them, so a button in the head and a cell in the table act on the same list. A
 * second call would load and keep a list of its own.
 */
import { Button } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { StatusLine } from '../../controls/StatusLine';
import type { ReportError } from '../../sectionTypes';
import { AddFerryDialog } from './AddFerryDialog';
import { FerriesTable } from './FerriesTable';
import { type FerriesDirectoryState, useFerriesDirectory } from './useFerriesDirectory';

interface FerriesDirectoryProps {
  adminToken: string;
  onError: ReportError;
}

export function FerriesDirectory({ adminToken, onError }: FerriesDirectoryProps) {
  const directory = useFerriesDirectory(adminToken, onError);
  return (
    <ConsoleCard
      title="Справочник паромов"
      note="Наименование, MMSI. Кнопка «Запросить у Marinesia» обновит IMO и тип судна для паромов в зоне Балтики."
      actions={<FerriesToolbar {...directory} />}
    >
      {directory.ferryAddModalOpen && <AddFerryDialog directory={directory} />}
      <StatusLine>{directory.ferriesEnrichMessage}</StatusLine>
      <FerriesTable directory={directory} />
    </ConsoleCard>
  );
}

/**
 * Takes the whole state spread out as its props. Enriching needs at least one ferry in the list,
 * and adding waits until a load has ended.
 */
function FerriesToolbar(directory: FerriesDirectoryState) {
  const { ferriesList, ferriesLoading, ferriesEnrichLoading } = directory;
  return (
    <>
      <BusyButton variant="default" busy={ferriesLoading} onClick={directory.refreshList}>
        Обновить
      </BusyButton>
      <BusyButton
        variant="default"
        busy={ferriesEnrichLoading}
        disabled={ferriesList.length === 0}
        onClick={() => void directory.enrichFromMarinesia()}
      >
        Запросить у Marinesia
      </BusyButton>
      <Button
        leftSection={<IconPlus size={16} stroke={2} aria-hidden="true" />}
        disabled={ferriesLoading}
        onClick={directory.openAddModal}
      >
        Добавить паром
      </Button>
    </>
  );
}
