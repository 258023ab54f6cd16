/*
 * Lists an employee's rates by starting date and lets one entry be edited in place. Entries, the
 * edited entry and its typed values live in `employeeDir.rateHistory`, so the cells only choose
 * between text and input by comparing ids. Typing goes to `changeRateHistory`, while saving and
 * deleting go through `mutations`. The whole table sits in a form, which lets the OK button of the
 * edited row submit it.
 */
import { Button, TextInput } from '@mantine/core';
import { IconPencil, IconTrash } from '@tabler/icons-react';
import { IconButton } from '@/ui/IconButton';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { useFocusBack } from '../../controls/useFocusBack';
import type { RateHistoryEntry } from '../../staff/staffApi';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { formatRate, readRate } from './employeeDraft';
import { RateField } from './RateField';
import styles from './staff.module.css';
import type { EmployeeDirectoryMutations } from './useEmployeeDirectoryMutations';

interface RateHistoryTableProps {
  employeeId: number;
  employeeDir: EmployeeDirectory;
  mutations: EmployeeDirectoryMutations;
}

const TITLE = 'История ставок';

/** Which rate an employee has had since when. One entry at a time can be corrected. */
export function RateHistoryTable({ employeeId, employeeDir, mutations }: RateHistoryTableProps) {
  // `entries` is null until a load has delivered them, which is different from an empty list: null
  // shows the loading text, an empty list shows nothing at all.
  const { entries, error, editing, editDate, editRate } = employeeDir.rateHistory;
  const { changeRateHistory, loadRateHistory } = employeeDir;
  const { historySaving } = mutations;
  // Checked before the entries, because after a failed load these may still be null and the table
  // would go on saying that it is loading.
  if (error) return <InlineErrorAlert message={error} onRetry={() => void loadRateHistory(employeeId)} />;
  if (entries?.length === 0) return null;

  const columns: Column<RateHistoryEntry>[] = [
    {
      key: 'from',
      title: 'С даты',
      width: 10.5,
      grow: 0,
      // With no entry in editing, `editing?.id` is undefined and matches no row, so each cell
      // shows plain text.
      cell: ({ id, effective_from }) =>
        id === editing?.id ? (
          <TextInput
            autoFocus
            type="date"
            aria-label="Ставка действует с даты"
            value={editDate}
            onChange={(event) => changeRateHistory({ editDate: event.currentTarget.value })}
          />
        ) : (
          effective_from
        ),
    },
    {
      key: 'rate',
      title: 'Ставка',
      width: 8,
      grow: 0,
      figures: true,
      // The input holds the text as typed, not a number; a half-typed amount would be lost if it
      // were parsed and formatted at each key.
      cell: ({ id, accrual_rate }) =>
        id === editing?.id ? (
          <RateField
            inTable
            label="Ставка в истории"
            value={editRate}
            onChange={(typed) => changeRateHistory({ editRate: typed })}
          />
        ) : (
          formatRate(accrual_rate)
        ),
    },
    {
      key: 'actions',
      title: '',
      width: 10,
      // `canSave` is worked out for each row but matters only in the edited one. An empty rate
      // counts as 0 and can be saved; only text that is no amount disables OK. The date is not
      // checked here, since a cleared one falls back to the stored date on saving.
      cell: (entry) => (
        <EntryActions
          isEditing={entry.id === editing?.id}
          canSave={readRate(editRate) !== null}
          busy={historySaving}
          onEdit={() => mutations.beginRateHistoryEdit(entry)}
          onCancel={() => changeRateHistory({ editing: null })}
          onRemove={() => void mutations.removeRateHistoryEntry(entry.id, employeeId)}
        />
      ),
    },
  ];
  return (
    <form
      className={styles.history}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        // The entry's own date goes along as the fallback for a cleared date field.
        if (editing) void mutations.saveRateHistoryEntry(editing.id, employeeId, editing.effective_from);
      }}
    >
      <h3>{TITLE}</h3>
      <DataTable
        label={TITLE}
        columns={columns}
        rows={entries ?? []}
        keyOf={({ id }) => String(id)}
        emptyText="Загрузка..."
      />
    </form>
  );
}

interface EntryActionsProps {
  isEditing: boolean;
  canSave: boolean;
  busy: boolean;
  onEdit: () => void;
  onCancel: () => void;
  onRemove: () => void;
}

/**
 * The pencil is unmounted during editing and comes back afterwards, so `editRef` is empty in
 * between. `busy` locks the buttons in all rows while any history change is being saved.
 */
function EntryActions({ isEditing, canSave, busy, onEdit, onCancel, onRemove }: EntryActionsProps) {
  const editRef = useFocusBack<HTMLButtonElement>(isEditing, busy);
  if (isEditing) {
    return (
      <span className={styles.buttons}>
        <BusyButton size="xs" type="submit" busy={busy} disabled={!canSave}>
          OK
        </BusyButton>
        <Button size="xs" variant="default" disabled={busy} onClick={onCancel}>
          Отмена
        </Button>
      </span>
    );
  }
  return (
    <span className={styles.buttons}>
      <IconButton
        ref={editRef}
        title="Изменить"
        aria-label="Изменить запись истории ставки"
        disabled={busy}
        onClick={onEdit}
      >
        <IconPencil size={16} stroke={2} />
      </IconButton>
      <IconButton
        title="Удалить"
        aria-label="Удалить запись истории ставки"
        disabled={busy}
        data-one-press
        onClick={onRemove}
      >
        <IconTrash size={16} stroke={2} />
      </IconButton>
    </span>
  );
}
