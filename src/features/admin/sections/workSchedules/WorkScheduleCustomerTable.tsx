/*
 * Lets an admin edit the working days and hours of the found customers, one row at a time. The
 * rows arrive from `useWorkSchedule` with schedule, `saving` and `isKnown` already merged in, so
 * the table holds no state of its own. An edit goes through `saveOne` under the customer's `inn`,
 * and the new value comes back as a changed row. Until `isKnown` is true no controls are drawn,
 * since the row would show the usual schedule as if it were the customer's.
 */
import { useMemo } from 'react';
import { USUAL_SCHEDULE } from '@/lib/cargo/workSchedules';
import type { Column } from '@/ui/tables/columns';
import { customerLabel, FoundCustomers } from '../../customerSettings/CustomerTable';
import { RowControls } from '../../customerSettings/RowControls';
import { WeekdayChecks } from '../../customerSettings/WeekdayChecks';
import { WEEKDAYS, withWeekday } from '../../customerSettings/weekdays';
import { SavedTimeField } from './SavedTimeField';
import type { WorkSchedule } from './useWorkSchedule';

type CustomerRow = WorkSchedule['customerListSorted'][number];

/**
 * `key` is at once the column key, the row field that is read and the field that is saved; `as
 * const` keeps it narrow enough for `row[key]`.
 */
const TIMES = [
  { key: 'work_start', title: 'С', name: 'Начало работы' },
  { key: 'work_end', title: 'До', name: 'Конец работы' },
] as const;

/** The customers that were found; what is changed in a row is saved by itself. */
export function WorkScheduleCustomerTable({ choice, schedules, customerListSorted }: WorkSchedule) {
  const { saveOne } = schedules;
  // The cells take what varies from `row`, so the columns are rebuilt only when `saveOne` changes.
  const columns = useMemo<readonly Column<CustomerRow>[]>(
    () => [
      {
        key: 'days_of_week',
        title: 'Рабочие дни',
        width: 24,
        grow: 0,
        // The new days are worked out from the schedule present at the save, not from the row as
        // drawn, so a second tick builds on the first.
        cell: (row) =>
          row.isKnown ? (
            <RowControls saving={row.saving}>
              <WeekdayChecks
                label={`Рабочие дни: ${customerLabel(row)}`}
                weekdays={WEEKDAYS}
                days={row.days_of_week}
                onToggle={(day, isOn) =>
                  saveOne(row.inn, (present) => ({
                    days_of_week: withWeekday((present ?? USUAL_SCHEDULE).days_of_week, day, isOn),
                  }))
                }
              />
            </RowControls>
          ) : (
            '…'
          ),
      },
      ...TIMES.map(
        ({ key, title, name }): Column<CustomerRow> => ({
          key,
          title,
          width: 9.125,
          grow: 0,
          // Only the edited hour is sent; the days and the other hour are left out and stay as
          // they are.
          cell: (row) =>
            row.isKnown && (
              <SavedTimeField
                label={`${name}: ${customerLabel(row)}`}
                time={row[key]}
                saving={row.saving}
                onSave={(time) => saveOne(row.inn, { [key]: time })}
              />
            ),
        }),
      ),
    ],
    [saveOne],
  );
  return <FoundCustomers choice={choice} rows={customerListSorted} columns={columns} />;
}
