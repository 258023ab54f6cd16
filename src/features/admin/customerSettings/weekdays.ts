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

/** With the day on or off, whatever it was before; in the order of the week. */
export function withWeekday(days: readonly number[], day: number, isOn: boolean): number[] {
  const others = days.filter((other) => other !== day);
  return isOn ? [...others, day].sort((one, other) => one - other) : others;
}

/** "Вт, Чт" */
export function weekdaysText(days: readonly number[]): string {
  return (
    WEEKDAYS.filter(({ value }) => days.includes(value))
      .map(({ label }) => label)
      .join(', ') || '—'
  );
}
