/*
 * Holds the two date-range dialogs of the dashboard, both steered by the one `openDialog` field,
 * so they cannot be open together.
 */
import { DateRangeDialog } from '@/ui/filters/DateRangeDialog';
import type { DashboardPageState } from '../useDashboardPage';

/** The periods that are typed: the page's own, and the one to compare with. */
export function DashboardDialogs({ page }: { page: DashboardPageState }) {
  const { period, openDialog, setOpenDialog, comparePeriodOverride, prevRange } = page;
  // With neither a picked range nor a previous one to compare with, the dialog starts from the
  // page's own dates.
  const compared = page.comparePeriodRange ?? page.apiDateRange;
  return (
    <>
      <DateRangeDialog
        isOpen={openDialog === 'period'}
        onClose={() => setOpenDialog(null)}
        dateFrom={period.customDateFrom}
        dateTo={period.customDateTo}
        onApply={(dateFrom, dateTo) => {
          // Changing the typed dates also drops a compare period picked by hand, because
          // `useComparePeriod` keeps it only for the dates it was picked under.
          period.setCustomDateFrom(dateFrom);
          period.setCustomDateTo(dateTo);
        }}
      />
      <DateRangeDialog
        isOpen={openDialog === 'comparePeriod'}
        title="Период сравнения для динамики"
        onClose={() => setOpenDialog(null)}
        dateFrom={compared.dateFrom}
        dateTo={compared.dateTo}
        onApply={(dateFrom, dateTo) => page.setComparePeriodOverride({ dateFrom, dateTo })}
        onReset={comparePeriodOverride && prevRange ? () => page.setComparePeriodOverride(null) : undefined}
        resetLabel="Период по умолчанию"
      />
    </>
  );
}
