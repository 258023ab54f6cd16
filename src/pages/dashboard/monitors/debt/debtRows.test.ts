/*
 * Checks how debts are built, ordered and grouped, on plain rows and a fixed clock. The first two
 * tests turn invoices and shipments into unpaid rows, checking urgency, order and keys. The last
 * adds shipments not yet billed, and groups both lists by customer. Order matters throughout, as
 * grouping takes a customer's arrival from the first row that has one.
 */
import { expect, test } from 'vitest';
import { buildUnbilledCargoRows, buildUnpaidInvoiceRows, groupDebtByCustomer, sortDebt } from './debtRows';

/**
 * Days count from the start of this day, not from 09:00, so the 17th is 7 days off and still
 * urgent, while the 20th is 10 days off and is not.
 */
const NOW = new Date(2026, 2, 10, 9);
const cargo = (number: string, DateArrival: string, row = {}) => ({
  Number: number,
  DateArrival,
  State: 'В пути',
  ...row,
});
const invoice = (number: string, numbers: string, row = {}) => ({
  Number: number,
  Customer: 'ООО «Альфа»',
  SumDoc: 100,
  StateBill: 'Не оплачен',
  List: [{ Operation: `Перевозки ${numbers}` }],
  ...row,
});

const CARGO = [
  cargo('000118001', '2026-03-20'),
  cargo('000118002', '2026-03-08'),
  cargo('000118003', '2026-03-17'),
  cargo('000118004', '2026-03-18', { StateBill: 'Отменен' }),
];

test('an invoice is as urgent as the first of its shipments to arrive', () => {
  // The cancelled one states no payment itself and is dropped through the status of its shipment
  // 118004.
  const rows = buildUnpaidInvoiceRows(
    [
      invoice('десять дней', '118001'),
      invoice('семь дней', '0000-118003'),
      invoice('два груза', '118001, 118002'),
      invoice('без груза', '999999', { SumDoc: 500 }),
      invoice('отменён', '118004', { StateBill: undefined }),
      invoice('частично', '118001', { StateBill: 'Оплачен частично', SumPaid: 40 }),
    ],
    CARGO,
    NOW,
  );
  // Amount decides only between rows without an arrival, so the 500 without a shipment stands
  // last. Two rows due on the 20th keep their input order.
  expect(rows.map((row) => [row.invoiceNumber, row.priority, row.cargoNumber])).toEqual([
    ['два груза', 'high', '000118002'],
    ['семь дней', 'high', '000118003'],
    ['десять дней', 'low', '000118001'],
    ['частично', 'low', '000118001'],
    ['без груза', 'low', ''],
  ]);
  expect(rows.find((row) => row.invoiceNumber === 'частично')?.balance).toBe(60);
  const byNumber = sortDebt(rows, { column: 'invoice', order: 'asc' }, true);
  expect(byNumber.map((row) => row.invoiceNumber)).toEqual([
    'без груза',
    'два груза',
    'десять дней',
    'семь дней',
    'частично',
  ]);
});

test('an invoice keeps its key when another answer brings it in another place', () => {
  const [first, second, namesake] = [invoice('1', '118001'), invoice('2', '118002'), invoice('1', '118003')];
  // Keyed by the invoice object, so the comparison ignores the order of rows.
  const keyed = (invoices: ReturnType<typeof invoice>[]) =>
    new Map(buildUnpaidInvoiceRows(invoices, CARGO, NOW).map((row) => [row.invoice, row.key]));
  const before = keyed([first, second, namesake]);
  expect(new Set(before.values()).size).toBe(3);
  expect(keyed([namesake, second, first])).toEqual(before);
});

test('staff see one line for each customer, with what is still to be billed', () => {
  // Only the first two shipments count. The others fall out for a sum not above 0.005, a bill
  // already paid, a role other than customer, and a receipt on 9 December, one day before the
  // three months begin.
  const unbilled = buildUnbilledCargoRows(
    [
      cargo('1', '2026-03-30', { Customer: 'Альфа', Sum: '40,5', _role: 'Customer' }),
      cargo('2', '2026-03-08', { Customer: 'Бета', Sum: 7, _role: 'Customer' }),
      cargo('3', '2026-03-08', { Customer: 'Бета', Sum: 0.005, _role: 'Customer' }),
      cargo('4', '2026-03-08', { Customer: 'Бета', Sum: 7, _role: 'Customer', StateBill: 'Оплачен' }),
      cargo('5', '2026-03-08', { Customer: 'Бета', Sum: 7, _role: 'Sender' }),
      cargo('6', '2026-03-08', { Customer: 'Бета', Sum: 7, _role: 'Customer', DatePrih: '2025-12-09' }),
    ],
    NOW,
  );
  // These name the customer with a company form, which grouping strips, so both join the unbilled
  // 40.5 in one group.
  const unpaid = buildUnpaidInvoiceRows([invoice('1', '118001'), invoice('2', '118001')], CARGO, NOW);
  const groups = groupDebtByCustomer(unpaid, unbilled);
  expect(groups).toMatchObject([
    { customer: 'Бета', priority: 'high', balance: 0, unbilledSum: 7 },
    { customer: 'Альфа', priority: 'low', balance: 200, unbilledSum: 40.5 },
  ]);
  expect(sortDebt(groups, { column: 'unbilled', order: 'desc' }, true)[0]?.customer).toBe('Альфа');
  // Equal arrivals leave these rows in input order, so the larger sum can come first only through
  // the grouping.
  const sameDay = buildUnbilledCargoRows(
    ['Мало', 'Много'].map((Customer, index) =>
      cargo(Customer, '2026-03-08', { Customer, Sum: index + 1, _role: 'Customer' }),
    ),
    NOW,
  );
  expect(groupDebtByCustomer([], sameDay).map(({ customer }) => customer)).toEqual(['Много', 'Мало']);
});
