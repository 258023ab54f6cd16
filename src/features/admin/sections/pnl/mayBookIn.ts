import { askUser } from '@/lib/browser/ask';
import { getCurrentMonthYm } from '@/lib/dates/periods';
import { monthName } from '@/ui/forms/MonthField';

/**
 * Asks about a month, "YYYY-MM", that hasn't begun or was a year ago: around New Year a month is quickly that of the wrong year.
 */
export function mayBookIn(month: string): boolean {
  const now = getCurrentMonthYm();
  const yearAgo = `${Number(now.slice(0, 4)) - 1}${now.slice(4)}`;
  if (yearAgo < month && month <= now) return true;
  const state = month > now ? 'ещё не начался' : 'давно прошёл';
  return askUser(`${monthName(month)} ${state}. Всё равно записать в этот месяц?`);
}
