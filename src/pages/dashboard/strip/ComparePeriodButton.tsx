/*
 * Shows a period as two dates with a dash between them, and builds on that a button that names the
 * comparison range held in the page state. The button keeps no state: a click only asks `page` to
 * open the `comparePeriod` dialog.
 */
import type { DateRange } from '@/lib/dates/periods';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { DashboardPageState } from '../useDashboardPage';
import styles from './DashboardStripPanel.module.css';

export function PeriodText({ dateFrom, dateTo }: DateRange) {
  return (
    <>
      <DateWithWeekday value={dateFrom} /> – <DateWithWeekday value={dateTo} />
    </>
  );
}

/** Names the period to compare with and opens the dialog that changes it. */
export function ComparePeriodButton({ page }: { page: DashboardPageState }) {
  // A known range wins over `prevPeriodLoading`, so the dates stay readable while rows load; the
  // waiting text needs a missing range.
  const { comparePeriodRange: range, comparePeriodOverride, prevPeriodLoading } = page;
  const picked = comparePeriodOverride !== null;
  const hint = `Период сравнения для динамики %${picked ? ' (выбран вручную)' : ''}. Нажмите, чтобы изменить.`;
  return (
    <button
      type="button"
      className={styles.compare}
      data-picked={picked}
      title={range ? hint : 'Выберите период для сравнения динамики'}
      onClick={() => page.setOpenDialog('comparePeriod')}
    >
      {range ? (
        <>
          в сравнении с <PeriodText {...range} />
          {picked && ' ✎'}
        </>
      ) : prevPeriodLoading ? (
        'в сравнении с предыдущим периодом…'
      ) : (
        'в сравнении с… (выберите период)'
      )}
    </button>
  );
}
