import { NativeSelect } from '@mantine/core';
import { useMemo } from 'react';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { yearMonthKey } from '@/lib/dates/periods';

interface MonthFieldProps {
  label: string;
  /** "YYYY-MM", or "" for none. */
  value: string;
  onChange: (month: string) => void;
}

const MONTHS_BACK = 24;

/** A month and its year in one choice: from the next one back, and whatever was chosen before. */
export function MonthField({ label, value, onChange }: MonthFieldProps) {
  const months = useMemo(() => {
    const now = new Date();
    const recent = Array.from({ length: MONTHS_BACK + 2 }, (_, place) => {
      const month = new Date(now.getFullYear(), now.getMonth() + 1 - place);
      return yearMonthKey(month.getFullYear(), month.getMonth() + 1);
    });
    return value && !recent.includes(value) ? [...recent, value] : recent;
  }, [value]);
  return (
    <NativeSelect
      label={label}
      value={value}
      data={[{ value: '', label: '—' }, ...months.map((month) => ({ value: month, label: monthName(month) }))]}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}

/** "Март 2026" of "2026-03"; any other text stays as it is. */
export function monthName(month: string): string {
  const [year, number] = month.split('-');
  const name = MONTH_NAMES[Number(number) - 1];
  return name ? `${name} ${year}` : month;
}
