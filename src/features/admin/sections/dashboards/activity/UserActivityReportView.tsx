/*
 * Lets an administrator choose a range of days and loads the activity report for it on request.
 * Two states keep this apart: the draft in the date fields, and the range last asked for, which
 * alone drives the load. Submitting copies the draft into the second, so typing a date sends
 * nothing. The report below still belongs to the range asked for, even while the fields already
 * show other days.
 */
import { TextInput } from '@mantine/core';
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { type DateRange, getDateRange } from '@/lib/dates/periods';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BusyButton } from '../../../controls/BusyButton';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { ActivityReport } from './ActivityReport';
import styles from './activity.module.css';
import { fetchUserActivityReport } from './userActivity';

interface UserActivityReportViewProps {
  adminToken: string;
}

/** Who has used the portal in some days, and for what. */
export function UserActivityReportView({ adminToken }: UserActivityReportViewProps) {
  // The initializer runs once, on mounting, so a re-render does not move the dates the user has
  // typed.
  const [range, setRange] = useState(() => getDateRange('неделя'));
  // A new object at each press: also the same days are asked for anew.
  const [asked, setAsked] = useState<DateRange | null>(null);
  // Null until the first press, which means no load. Each press is a new dependency, even for the
  // same days, so a failure leaves no earlier report on the page.
  const { data, error, loading } = useLatestLoad(asked && (() => fetchUserActivityReport(adminToken, asked)), [asked]);
  return (
    <>
      <ConsoleCard
        title="Активность пользователей"
        note={
          <>
            Входы в приложение, открытие разделов (после обновления клиента), заявки на расходы, претензии и заявки
            «Новая заявка» за период. События журнала накапливаются с момента применения миграции{' '}
            <code>064_user_app_events.sql</code>.
          </>
        }
      >
        <form
          className={styles.controls}
          onSubmit={(event) => {
            // Otherwise the browser would submit the form itself and leave the page.
            event.preventDefault();
            // Passing the draft itself would not do: with unchanged dates React would see the same
            // reference and skip the update, and the button would do nothing.
            setAsked({ ...range });
          }}
        >
          <span>
            С{'\u00a0'}
            <TextInput
              type="date"
              aria-label="С даты"
              value={range.dateFrom}
              onChange={(event) => setRange({ ...range, dateFrom: event.currentTarget.value })}
            />
          </span>
          <span>
            По{'\u00a0'}
            <TextInput
              type="date"
              aria-label="По дату"
              value={range.dateTo}
              onChange={(event) => setRange({ ...range, dateTo: event.currentTarget.value })}
            />
          </span>
          <BusyButton type="submit" busy={loading} busyText="Загрузка…">
            Показать отчёт
          </BusyButton>
        </form>
        {error && <InlineErrorAlert message={error} />}
      </ConsoleCard>
      {data && <ActivityReport report={data} />}
    </>
  );
}
