/*
 * Two selects side by side that keep no state: a change in one is reported together with the
 * other's present value from the props, so the caller gets a whole pair each time.
 */
import { NativeSelect } from '@mantine/core';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import styles from './MonthYearSelect.module.css';

interface MonthYearSelectProps {
  /** 1 to 12. */
  month: number;
  /**
   * Has to be among `years`, or no option matches it.
   */
  year: number;
  /** On offer, in their order. */
  years: readonly number[];
  onChange: (chosen: { month: number; year: number }) => void;
  labels?: readonly [month: string, year: string];
}

/**
 * Options carry text, so the third name gets "3"; `Number` turns it back on change.
 */
const MONTHS = MONTH_NAMES.map((label, index) => ({ value: String(index + 1), label }));

export function MonthYearSelect({ month, year, years, onChange, labels = ['Месяц', 'Год'] }: MonthYearSelectProps) {
  return (
    <div className={styles.selects}>
      <NativeSelect
        aria-label={labels[0]}
        data={MONTHS}
        value={String(month)}
        onChange={(event) => onChange({ year, month: Number(event.currentTarget.value) })}
      />
      <NativeSelect
        aria-label={labels[1]}
        data={years.map(String)}
        value={String(year)}
        onChange={(event) => onChange({ month, year: Number(event.currentTarget.value) })}
      />
    </div>
  );
}
