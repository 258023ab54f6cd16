/** How a day stands in the timesheet, in the order of the picker. The colours belong to the codes, whatever the theme. */
export const TIMESHEET_DAY_CODES = [
  { code: 'Я', label: 'Явка', bg: '#35c46a', color: '#ffffff', border: '#1f8f45' },
  { code: 'ПР', label: 'Прогул', bg: '#ef4444', color: '#ffffff', border: '#dc2626' },
  { code: 'Б', label: 'Болезнь', bg: '#f59e0b', color: '#111827', border: '#d97706' },
  { code: 'В', label: 'Выходной', bg: '#94a3b8', color: '#ffffff', border: '#64748b' },
  { code: 'ОГ', label: 'Отгул', bg: '#8b5cf6', color: '#ffffff', border: '#7c3aed' },
  { code: 'ОТ', label: 'Отпуск', bg: '#3b82f6', color: '#ffffff', border: '#2563eb' },
  { code: 'УВ', label: 'Уволен', bg: '#6b7280', color: '#ffffff', border: '#4b5563' },
] as const;

export type TimesheetDayCode = (typeof TIMESHEET_DAY_CODES)[number]['code'];

/** Older ways to write that somebody was there; the second "C" is a Latin one. */
const PRESENT = new Set(['С', 'C', '1', 'TRUE']);

/** "" for anything that is no code. */
export function normalizeTimesheetCode(text: string): TimesheetDayCode | '' {
  const code = text.trim().toUpperCase();
  return TIMESHEET_DAY_CODES.find((known) => known.code === code)?.code ?? (PRESENT.has(code) ? 'Я' : '');
}

/** "7.5": hours of a day, to the nearest half. */
export function roundHoursToHalf(text: string): string {
  const hours = Number(text.replace(',', '.'));
  return (Number.isFinite(hours) ? Math.round(Math.min(24, Math.max(0, hours)) * 2) / 2 : 0).toFixed(1);
}
