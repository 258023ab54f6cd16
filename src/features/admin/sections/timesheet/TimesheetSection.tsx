/*
 * Puts the timesheet page together from the single state object that useTimesheet returns. The
 * toolbar changes the month and the filters in it, the notice line tells of the month's status and
 * of refused or slow saves, and the body shows the tables or the reason why there are none. Staff
 * and timesheet entries load separately and can fail separately, so the status and the body look
 * at both. Only the saving note reads the save queue directly.
 */
import { Button } from '@mantine/core';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { monthName } from '@/ui/forms/MonthField';
import { ListStateView } from '@/ui/lists/ListStateView';
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { useIsSaving } from './saveQueue';
import { TimesheetGroups } from './TimesheetGroups';
import { TimesheetToolbar } from './TimesheetToolbar';
import styles from './timesheet.module.css';
import { monthPaymentStatus } from './timesheetMath';
import type { DayEdit } from './timesheetMonth';
import { type Timesheet, type TimesheetOptions, useTimesheet } from './useTimesheet';

/**
 * A save that ends within half a second leaves no visible note.
 */
const SLOW_SAVE_MS = 500;

/** A month of the company's own people: their days, their hours and what they are paid for them. */
export function TimesheetSection(props: TimesheetOptions) {
  // Called once and handed down, so the toolbar, the status and the tables work on the same month
  // and filters.
  const ts = useTimesheet(props);
  const { refusedEdits } = ts;
  return (
    <>
      <ConsoleCard title="Табель учета рабочего времени">
        <TimesheetToolbar {...ts} />
        <div className={styles.notice}>
          <MonthStatus {...ts} />
          {/* Where the hint stands: nothing moves when a save fails. */}
          {refusedEdits.length > 0 ? (
            <>
              <span role="alert">{refusalText(refusedEdits, ts.timesheetMonth)}</span>
              <Button size="xs" variant="default" data-one-press onClick={ts.saveRefused}>
                Сохранить снова
              </Button>
            </>
          ) : (
            <span>Нажмите на сотрудника, чтобы открыть таблицу выплат и отметить дни к оплате.</span>
          )}
          <SavingNote />
        </div>
      </ConsoleCard>
      <TimesheetBody {...ts} />
    </>
  );
}

/** Values of other months wait, too: the text says where they are to be found. */
function refusalText(edits: readonly DayEdit[], shownMonth: string): string {
  // Dates begin with the year and month, so "2026-03-01" gives "2026-03", and sorting the texts
  // sorts by time. If one refused value lies outside the shown month, all the months concerned are
  // named, the shown one included.
  const months = [...new Set(edits.map(({ date }) => date.slice(0, 7)))].sort();
  const isHere = months.every((month) => month === shownMonth);
  const place = isHere ? 'в таблице' : `в табеле (${months.map(monthName).join(', ')})`;
  return `Не сохранено значений: ${edits.length}. Они отмечены ${place} красным.`;
}

/** Only a slow save is seen: with each key the page would be painted twice more. */
function SavingNote() {
  const isSaving = useIsSaving();
  // Turns true only after saving has lasted SLOW_SAVE_MS, and turns false just as late. The note
  // therefore asks for isSaving as well, so that it goes as soon as the save ends.
  const isSlow = useDebouncedValue(isSaving, SLOW_SAVE_MS);
  return (
    <span role="status" aria-busy={isSaving}>
      {isSaving && isSlow && 'Сохранение…'}
    </span>
  );
}

function MonthStatus({ timesheetCompanySummary: company, isStaffLoading, staffError }: Timesheet) {
  // A summary made without the complete staff could call a month paid while people are missing
  // from it. Until the list is there, a dash is shown.
  const isKnown = company && !isStaffLoading && staffError === null;
  const status = isKnown ? monthPaymentStatus(company) : null;
  return (
    <p className={styles.status}>
      Статус месяца: <b data-tone={status?.tone}>{status?.label ?? '—'}</b>
    </p>
  );
}

function TimesheetBody(ts: Timesheet) {
  const { isStaffLoading, staffError, recordsError, sheets, timesheetVisibleGroups, timesheetCompanySummary } = ts;
  if (ts.timesheetDays.length === 0) return <p className={styles.empty}>Выберите месяц для отображения табеля.</p>;

  const error = staffError ?? recordsError;
  // Missing sheets mean loading only while there is no error; otherwise a failed load would spin
  // forever and never offer a retry.
  const isLoading = isStaffLoading || (!sheets && !error);
  // False for an empty list as well as for groups that are not there yet. Rows from an earlier
  // load keep it true, so the tables can stay below an error.
  const hasRows = Boolean(timesheetVisibleGroups?.length);
  return (
    <>
      {isLoading ? (
        <div className={styles.loading}>
          <Spinner label="Загрузка..." />
        </div>
      ) : (
        <div className={styles.state}>
          <ListStateView
            loading={false}
            error={error}
            onRetry={() => Promise.all([staffError && ts.reloadStaff(), recordsError && ts.fetchTimesheetEntries()])}
            emptyText={sheets ? 'За выбранный период сотрудники не найдены.' : ''}
            hasRows={hasRows}
          />
        </div>
      )}
      {sheets && timesheetVisibleGroups && timesheetCompanySummary && hasRows && (
        // While the staff loads anew the tables keep their place, and whoever works in them theirs.
        <div className={styles.groups} data-hidden={isLoading || undefined}>
          <TimesheetGroups
            ts={ts}
            sheets={sheets}
            visibleSheets={timesheetVisibleGroups}
            company={timesheetCompanySummary}
          />
        </div>
      )}
    </>
  );
}
