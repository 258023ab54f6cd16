/*
 * Checks how invoices are sorted into age buckets and which of them count as debt at all. Both
 * tests pass a fixed time, so the ages do not depend on the day they run.
 */
import { expect, test } from 'vitest';
import { invoiceAging } from './invoiceAging';

/**
 * Months count from 0, so this is 31 March at 13:00 local time, just late enough for an invoice of
 * the same day to round up to one day.
 */
const NOON = new Date(2026, 2, 31, 13).getTime();
/**
 * The date doubles as the number, and 100 is due unless a test overrides it.
 */
const invoice = (DateDoc: string, more = {}) => ({ Number: DateDoc, DateDoc, SumDoc: 100, ...more });

test('unpaid invoices go by their age, whose day turns at noon', () => {
  const { buckets, total } = invoiceAging(
    [
      invoice('2026-03-31'),
      invoice('2026-04-05'),
      invoice('2026-03-25'),
      invoice('2026-03-24', { SumDoc: '12 500,00' }),
      invoice('2026-03-01'),
      invoice('2026-03-30', { StateBill: 'Оплачен частично', SumPaid: 40 }),
    ],
    [],
    NOON,
  );
  // Within a bucket the order follows the amount, not the age: the 8-day invoice of 12 500
  // precedes the 7-day one of 100. The invoice dated 5 April lies ahead and counts as 0 days.
  expect(buckets.map(({ items }) => items.map(({ days }) => days))).toEqual([[1, 0, 2], [8, 7], [], [31]]);
  // Four invoices of 100, one of 12 500 and the 60 left of the partly paid one.
  expect(total).toBe(12_960);
});

test('paid and cancelled invoices are no debt, also when only their shipment says so', () => {
  const bills = (number: string) => ({ List: [{ Operation: `Перевозка 0000-${number}` }] });
  const cargo = [
    { Number: '000118001', StateBill: 'Оплачен', State: 'В пути' },
    { Number: '000118002', StateBill: 'Не оплачен', State: 'В пути' },
    { Number: '000118003', Sum_paid: 60 },
    { Number: '000118004', Sum_paid: 40 },
  ];
  const { buckets } = invoiceAging(
    [
      invoice('2026-03-30', { ...bills('118001'), State: 'Доставлена' }),
      invoice('2026-03-30', bills('118003, 118004')),
      invoice('2026-03-30', { Balance: 0, StateBill: 'Не оплачен' }),
      invoice('2026-03-30', { ...bills('118002'), Direction: 'MSK_TO_KGD' }),
      invoice('2026-03-30', { StateBill: 'Отменен' }),
      invoice('2026-03-30', { SumDoc: 0 }),
      invoice('по факту'),
    ],
    cargo,
    NOON,
  );
  // One invoice is left, the one whose shipment 118002 is unpaid. Shipments 118003 and 118004 were
  // paid 60 and 40, which together cover their invoice of 100.
  expect(buckets.flatMap(({ items }) => items)).toMatchObject([
    { status: 'Не оплачен', shipmentStatus: 'В пути', route: 'MSK – KGD' },
  ]);
});
