import { askUser } from '@/lib/browser/ask';
import { getCurrentMonthYm } from '@/lib/dates/periods';
import { monthName } from '@/ui/forms/MonthField';

/** Asks about a month, "YYYY-MM", that hasn't begun: in January, "December" is quickly that of the wrong year. */
export function mayBookIn(month: string): boolean {
  return (
    month <= getCurrentMonthYm() || askUser(`${monthName(month)} ещё не начался. Всё равно записать в этот месяц?`)
  );
}
