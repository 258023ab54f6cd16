/*
 * Joins a period menu with a dialog for custom dates and keeps only whether each of them is open.
 * The period itself belongs to the caller: its values and setters come in as props, are gathered
 * into `period` and go to the menu as its state. The menu's custom entry opens the dialog, which
 * starts from the custom dates held there.
 */
import { useState } from 'react';
import type { DateRange } from '@/lib/dates/periods';
import type { DateFilter } from '@/lib/filters/dateFilter';
import { DateRangeDialog } from './DateRangeDialog';
import styles from './ListDateFilterControl.module.css';
import { PeriodMenu } from './PeriodMenu';
import { ResetAllFiltersButton } from './ResetAllFiltersButton';

interface ListDateFilterControlProps extends DateFilter {
  apiDateRange: DateRange;
  className?: string;
  onResetFilters?: () => void;
  showReset?: boolean;
  /** Offers only weeks. */
  weekOnly?: boolean;
}

/** The period of a screen that has no filter bar of its own: reset button, menu and custom range. */
export function ListDateFilterControl({
  apiDateRange,
  className = '',
  onResetFilters,
  showReset = true,
  weekOnly = false,
  ...period
}: ListDateFilterControlProps) {
  const [menuOpen, setMenuOpen] = useState(false);
  const [dialogOpen, setDialogOpen] = useState(false);
  return (
    <div className={`${styles.control} ${className}`}>
      {showReset && <ResetAllFiltersButton onReset={onResetFilters} />}
      <PeriodMenu
        state={period}
        range={apiDateRange}
        weekOnly={weekOnly}
        open={menuOpen}
        onOpenChange={setMenuOpen}
        onCustom={() => setDialogOpen(true)}
      />
      <DateRangeDialog
        isOpen={dialogOpen}
        onClose={() => setDialogOpen(false)}
        dateFrom={period.customDateFrom}
        dateTo={period.customDateTo}
        onApply={(dateFrom, dateTo) => {
          // Both ends are written through the caller's setters, and the dialog then closes by
          // itself. Closing it without applying leaves the period as it was.
          period.setCustomDateFrom(dateFrom);
          period.setCustomDateTo(dateTo);
        }}
      />
    </div>
  );
}
