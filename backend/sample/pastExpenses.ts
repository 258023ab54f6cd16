/*
 * Builds the paid expenses of the last 24 months from one fixed monthly pattern. The months run
 * from the oldest to the current one, those that have not begun or are meant to be quiet drop out,
 * and each remaining month is crossed with MONTHLY. A row's place in MONTHLY decides its id and
 * which fields stay empty.
 */
import { isoDate } from '@/lib/dates/calendar';
import { BLANK_EXPENSE } from '@/lib/expenses/expenseRequest';
import type { StoredExpense } from './expenses';
import { monthBefore, monthText, ODD_MONTHS, passedShare } from './pnl/months';

/** In each month three of one kind and one alone: the day, the amount, and what it was for. */
const MONTHLY = [
  [4, 12_400, 'fuel', 'Топливо', 'Последняя миля Калининград', 'О107ММ 39'],
  [12, 9850.5, 'fuel', 'Топливо', 'Последняя миля Калининград', 'Е421КА 39'],
  [21, 14_120, 'fuel', 'Топливо', 'Последняя миля Калининград', 'О107ММ 39'],
  [17, 38_600, 'tyres', 'Шины и ремонт', 'Магистраль', 'Р553ТВ 77'],
] as const;

/** Requests of drivers, paid long since, back to the beginning of the last year. */
export function buildPastExpenses(now: Date): StoredExpense[] {
  // Place 23 is the current month and place 0 the one 23 months before it.
  const months = Array.from({ length: 24 }, (_, place) => monthBefore(monthText(now), 23 - place));
  // ODD_MONTHS counts months back from now, so 23 - ago turns it into a place in the list.
  const quiet = new Set([ODD_MONTHS.withoutRequests, ODD_MONTHS.withoutAnything].map((ago) => months[23 - ago]));
  return months
    .filter((month) => passedShare(month, now) > 0 && !quiet.has(month))
    .flatMap((month) =>
      MONTHLY.flatMap(([day, amount, categoryId, categoryName, department, vehicle], place): StoredExpense[] => {
        // The day is padded because the next line compares dates as text.
        const docDate = `${month}-${String(day).padStart(2, '0')}`;
        // In the current month later days have not come yet: on the 15th the rows of the 4th and
        // 12th stay, those of the 21st and 17th do not.
        if (docDate > isoDate(now)) return [];
        return [
          {
            ...BLANK_EXPENSE,
            id: `expense-${month}-${place + 1}`,
            login: 'driver@quarn.example',
            createdAt: `${docDate}T09:30:00.000Z`,
            docNumber: place === 1 ? '' : `${month.slice(5)}-${210 + place}`,
            docDate,
            period: month,
            department,
            categoryId,
            categoryName,
            amount,
            vatRate: place === 3 ? '' : '20',
            comment: place === 3 ? 'Замена сцепления' : '',
            vehicleOrEmployee: vehicle,
            employeeName: place === 0 ? 'Белов Кирилл Олегович' : '',
            supplierName: place === 3 ? 'ООО «Автосервис Тракт»' : '',
            status: 'paid',
            files: {},
          },
        ];
      }),
    );
}
