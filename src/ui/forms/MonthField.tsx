import { NativeSelect } from '@mantine/core';
import { useMemo } from 'react';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { getCurrentMonthYm, yearMonthKey } from '@/lib/dates/periods';

interface MonthFieldProps {
  label: string;
  /** "YYYY-MM", or "" for none. */
  value: string;
  onChange: (month: string) => void;
}

const TWO_YEARS = 24;

/** A month and its year in one choice, the newest first. */
export function MonthField({ label, value, onChange }: MonthFieldProps) {
  const months = useMemo(() => monthsOnOffer(value), [value]);
  return (
    <NativeSelect
      label={label}
      value={value}
      data={[{ value: '', label: '—' }, ...months.map((month) => ({ value: month, label: monthName(month) }))]}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}

/** From next month two years back, and as far to both sides of the chosen month: step by step every month can be reached. */
function monthsOnOffer(chosen: string): string[] {
  const present = getCurrentMonthYm();
  const recent = monthsAround(present, -TWO_YEARS, 1);
  const near = isMonth(chosen) ? monthsAround(chosen, -TWO_YEARS, TWO_YEARS) : [chosen].filter(Boolean);
  return [...new Set([...recent, ...near])].sort().reverse();
}

const isMonth = (text: string): boolean => /^\d{4}-(0[1-9]|1[0-2])$/.test(text);

function monthsAround(month: string, from: number, to: number): string[] {
  const [year = 0, number = 0] = month.split('-').map(Number);
  return Array.from({ length: to - from + 1 }, (_, place) => {
    const date = new Date(year, number - 1 + from + place);
    return yearMonthKey(date.getFullYear(), date.getMonth() + 1);
  });
}

/** "Март 2026" of "2026-03"; any other text stays as it is. */
export function monthName(month: string): string {
  const [year, number] = month.split('-');
  const name = MONTH_NAMES[Number(number) - 1];
  return name ? `${name} ${year}` : month;
}
