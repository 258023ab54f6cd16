/*
 * Shows the ferries with an MMSI field and a delete button in each row. The rows come from the
 * directory state, and so do the drafts of the numbers, which lie in a map by ferry id and not in
 * the cells. A cell reports typing, saving and deleting back to that state, and the next render
 * brings the result.
 */
import { TextInput } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { formatWhole } from '@/lib/format/numbers';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { DirectoryTable } from '../../controls/DirectoryTable';
import { ActionsInSight } from '../../controls/RowActions';
import { useFocusAfter } from '../../controls/useFocusAfter';
import styles from './ferries.module.css';
import { type Ferry, isMmsi } from './ferriesApi';
import type { FerriesDirectoryState } from './useFerriesDirectory';

/**
 * An id may be a number or a string, while the key of a row is text.
 */
const keyOf = ({ id }: Ferry) => String(id);
/** A ferry may have no room for containers at all: 0 is no missing value. */
const capacityText = (capacity: number | null) => (capacity === null ? '—' : formatWhole(capacity));

export function FerriesTable({ directory }: { directory: FerriesDirectoryState }) {
  const { ferriesList, ferriesLoading, ferriesError, refreshList } = directory;
  // Told when a row is being saved or deleted and when the list loads. The box with this ref has
  // tabIndex -1, so it can take the focus from code without being a stop for the Tab key.
  const list = useFocusAfter<HTMLDivElement>(directory.busyFerries.size > 0, ferriesLoading);
  // Made anew with every letter that is typed into a row: there are few ferries.
  const columns: readonly Column<Ferry>[] = [
    { key: 'name', title: 'Наименование', width: 11, cell: ({ name }) => name },
    { key: 'mmsi', title: 'MMSI', width: 16, grow: 0, cell: (ferry) => <MmsiCell ferry={ferry} {...directory} /> },
    { key: 'imo', title: 'IMO', width: 6, cell: ({ imo }) => imo || '—' },
    { key: 'type', title: 'Тип судна', width: 9, cell: ({ vessel_type }) => vessel_type || '—' },
    { key: 'teu', title: 'TEU', width: 5, figures: true, cell: ({ teu_capacity }) => capacityText(teu_capacity) },
    {
      key: 'trailers',
      title: 'Трейлеров',
      width: 6,
      figures: true,
      cell: ({ trailer_capacity }) => capacityText(trailer_capacity),
    },
    { key: 'operator', title: 'Оператор', width: 13, cell: ({ operator }) => operator || '—' },
    { key: 'delete', title: '', width: 3.5, grow: 0, cell: (ferry) => <DeleteCell ferry={ferry} {...directory} /> },
  ];
  return (
    <DirectoryTable
      // Whoever types a number keeps the field, and the keyboard its place.
      loading={ferriesLoading && ferriesList.length === 0}
      error={ferriesError}
      onRetry={refreshList}
      empty="Справочник пуст"
      shown={ferriesList.length}
    >
      <div ref={list} tabIndex={-1}>
        <ActionsInSight>
          <DataTable label="Паромы" columns={columns} rows={ferriesList} keyOf={keyOf} box="60vh" />
        </ActionsInSight>
      </div>
    </DirectoryTable>
  );
}

type CellProps = FerriesDirectoryState & { ferry: Ferry };

/**
 * Offers to save only a complete number that differs from the one in the list: for 273900101,
 * neither 27390010 nor 273900101 itself brings the button, but 273900102 does. Once a save is
 * accepted, the list holds that number too and the button goes. The field stays open during a
 * save, so typing can go on.
 */
function MmsiCell({ ferry, ferryEditMmsi, editMmsi, busyFerries, saveMmsi }: CellProps) {
  // The draft comes first. An emptied field is a draft as well: with || in place of ?? the old
  // number would jump back.
  const mmsi = ferryEditMmsi.get(ferry.id) ?? ferry.mmsi;
  return (
    <span className={styles.mmsi}>
      <TextInput
        aria-label={`MMSI парома ${ferry.name}`}
        placeholder="9 цифр"
        inputMode="numeric"
        autoComplete="off"
        value={mmsi}
        onChange={(event) => editMmsi(ferry.id, event.currentTarget.value)}
      />
      {mmsi !== ferry.mmsi && isMmsi(mmsi) && (
        <BusyButton size="xs" busy={busyFerries.has(ferry.id)} onClick={() => void saveMmsi(ferry, mmsi)}>
          Сохранить
        </BusyButton>
      )}
    </span>
  );
}

/**
 * The question to the user is asked in deleteFerry, not here. The busy ids are shared with saving,
 * so this button is also busy while the number of its row is being saved.
 */
function DeleteCell({ ferry, busyFerries, deleteFerry }: CellProps) {
  return (
    <BusyButton
      size="xs"
      variant="subtle"
      color="red"
      className={styles.delete}
      title="Удалить"
      aria-label={`Удалить паром ${ferry.name}`}
      busy={busyFerries.has(ferry.id)}
      onClick={() => void deleteFerry(ferry)}
    >
      <IconTrash size={18} stroke={1.75} aria-hidden="true" />
    </BusyButton>
  );
}
