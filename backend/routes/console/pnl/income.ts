/*
 * Gives out a month's sales by customer, saves sales rows into the month's book, and lists and
 * records payments on credits. Saved sales replace those of the month as a whole, while credits
 * are added one at a time to a store of their own and picked by month when read.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { DAY } from '../../../access';
import { ApiError, readBody } from '../../../request';
import type { Sample } from '../../../sample/sample';
import { readPnlPeriod } from './figures';
import { type AddPnlRoute, readChoice, readMonth, refuseMarked } from './request';

/** What was sold, and what is paid on credits. */
export function addIncomeRoutes(add: AddPnlRoute, { pnl }: Sample): void {
  add('GET', 'sales-auto', (c) => c.json({ rows: pnl.customerSales(readMonth(c.req.query())) }));

  add('POST', 'sales-manual', async (c) => {
    const body = await readBody(c);
    const rows = rowsOf(body, ['rows']);
    // An empty list would wipe out the sales already saved for the month.
    if (rows.length === 0) throw new ApiError(400, 'Нет продаж для сохранения');
    // A figure that cannot be read counts as zero and does not stop the other rows.
    const figure = (value: unknown) => readNumber(value) ?? 0;
    pnl.book(readMonth(body)).sales = rows.map((row) => ({
      direction: asText(row.direction),
      transportType: asText(row.transportType),
      weightKg: figure(row.weightKg),
      volume: figure(row.volume),
      paidWeightKg: figure(row.paidWeightKg),
      revenue: figure(row.revenue),
    }));
    return c.json({ ok: true });
  });

  add('GET', 'credits', (c) => {
    const { from, to } = readPnlPeriod(c);
    const type = c.req.query('type');
    const rows = pnl.credits.newestFirst().filter((row) => {
      // The period holds months, so the date is cut to its month as well; both ends are included.
      const month = row.date.slice(0, 7);
      return month >= from && month <= to && (!type || row.type === type);
    });
    return c.json(rows.sort((one, other) => other.date.localeCompare(one.date)));
  });

  add('POST', 'credits', async (c) => {
    const body = await readBody(c);
    const amount = readNumber(body.amount);
    const date = asText(body.date);
    const counterparty = asText(body.counterparty);
    // `!amount` catches zero as well as an unreadable number.
    if (!amount || !counterparty || !DAY.test(date)) throw new ApiError(400, 'Укажите дату, контрагента и сумму');
    refuseMarked(counterparty, body.purpose);
    // Kept as money going out, whatever sign was sent: 1500 and -1500 both become -1500.
    const payment = {
      id: pnl.credits.nextId(),
      date,
      type: readChoice(body.type, ['CREDIT', 'LEASING'], 'Неизвестный вид платежа'),
      counterparty,
      purpose: asText(body.purpose) || null,
      amount: -Math.abs(amount),
    };
    return c.json(pnl.credits.save(payment));
  });
}
