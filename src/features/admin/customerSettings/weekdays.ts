import { toggled } from '@/lib/lists/toggled';

/** 1 is Monday. */
export const WEEKDAYS = [
  { value: 1, label: 'Пн' },
  { value: 2, label: 'Вт' },
  { value: 3, label: 'Ср' },
  { value: 4, label: 'Чт' },
  { value: 5, label: 'Пт' },
  { value: 6, label: 'Сб' },
  { value: 7, label: 'Вс' },
] as const;

/** With the day added, or taken away if it was there; in the order of the week. */
export function toggledWeekday(days: readonly number[], day: number): number[] {
  return [...toggled(days, day)].sort((one, other) => one - other);
}

/** "Вт, Чт" */
export function weekdaysText(days: readonly number[]): string {
  return (
    WEEKDAYS.filter(({ value }) => days.includes(value))
      .map(({ label }) => label)
      .join(', ') || '—'
  );
}
