import { Button, TextInput } from '@mantine/core';
import { IconPencil, IconTrash } from '@tabler/icons-react';
import { IconButton } from '@/ui/IconButton';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { useFocusKeptWhile } from '@/ui/useFocusKeptWhile';
import { BusyButton } from '../../controls/BusyButton';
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
  const { entries, error, editingId, editDate, editRate } = employeeDir.rateHistory;
  const { changeRateHistory, loadRateHistory } = employeeDir;
  const { historySaving } = mutations;
  useFocusKeptWhile(historySaving);
  if (error) return <InlineErrorAlert message={error} onRetry={() => void loadRateHistory(employeeId)} />;
  if (entries?.length === 0) return null;

  const columns: Column<RateHistoryEntry>[] = [
    {
      key: 'from',
      title: 'С даты',
      width: 10.5,
      grow: 0,
      cell: ({ id, effective_from }) =>
        id === editingId ? (
          <TextInput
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
      cell: ({ id, accrual_rate }) =>
        id === editingId ? (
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
      cell: (entry) =>
        entry.id === editingId ? (
          <span className={styles.buttons}>
            <BusyButton size="xs" type="submit" busy={historySaving} disabled={readRate(editRate) === null}>
              OK
            </BusyButton>
            <Button
              size="xs"
              variant="default"
              disabled={historySaving}
              onClick={() => changeRateHistory({ editingId: null })}
            >
              Отмена
            </Button>
          </span>
        ) : (
          <span className={styles.buttons}>
            <IconButton
              title="Изменить"
              aria-label="Изменить запись истории ставки"
              disabled={historySaving}
              onClick={() => mutations.beginRateHistoryEdit(entry)}
            >
              <IconPencil size={16} stroke={2} />
            </IconButton>
            <IconButton
              title="Удалить"
              aria-label="Удалить запись истории ставки"
              disabled={historySaving}
              onClick={() => void mutations.removeRateHistoryEntry(entry.id, employeeId)}
            >
              <IconTrash size={16} stroke={2} />
            </IconButton>
          </span>
        ),
    },
  ];
  return (
    <form
      className={styles.history}
      onSubmit={(event) => {
        event.preventDefault();
        const entry = entries?.find(({ id }) => id === editingId);
        if (entry) void mutations.saveRateHistoryEntry(entry.id, employeeId, entry.effective_from);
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
