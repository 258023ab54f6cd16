/*
 * Checks the arithmetic behind the customer cards on small hand-made rows. Most tests first add
 * rows up with customerTotals, by customer, or dayTotals, by day, and pass the result to the
 * function they check; the funnel functions take the rows themselves. Expected values are written
 * out in full, so a change in rounding, order or the naming of customers shows up here.
 */
import { describe, expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { dayTotals } from '../charts/chartData';
import {
  avgCheckTrend,
  customerMargin,
  customerTotals,
  deliveryDay,
  deliveryPreferences,
  funnelCustomers,
  loadHeatmap,
  movingAverage7,
  paretoByCustomer,
  paymentDiscipline,
  repeatCustomers,
  statusFunnel,
  weekdayDistribution,
  withName,
} from './customerAnalytics';
import { rfmSegments } from './rfm';

/**
 * Each row starts as 100 in money and 10 in weight, received on Monday 2 March 2026. Fields in row
 * are spread last and so override these, and the totals below can be worked out from them.
 */
const cargo = (Customer: string, row: Perevozka = {}): Perevozka => ({
  Customer,
  State: 'В пути',
  DatePrih: '2026-03-02',
  Sum: 100,
  PW: 10,
  ...row,
});

test('what has no later stage counts as accepted, and every step adds up', () => {
  const rows = [
    cargo('А'),
    cargo('ООО «А»'),
    cargo('', { State: 'Консолидация' }),
    cargo('Б', { State: 'Доставлена' }),
  ];
  // The two spellings of А are both in transit, and the consolidated row falls back to the first
  // step. The counts 1, 2, 0, 0 and 1 add up to the four rows, so none is lost or counted twice.
  expect(statusFunnel(rows).map(({ label, count }) => `${label} ${count}`)).toEqual([
    'Принят 1',
    'В пути 2',
    'Готов к выдаче 0',
    'На доставке 0',
    'Доставлен 1',
  ]);
  // Here the two spellings merge under one label, which gives 2 shipments and 100 + 100 = 200.
  expect(funnelCustomers(rows, 'in_transit')).toMatchObject([{ customer: 'А', count: 2, sum: 200 }]);
  expect(funnelCustomers(rows, 'all')).toMatchObject([{ customer: '—' }]);
});

test('the concentration runs from the largest customer on, one company under one name', () => {
  const rows = [
    cargo('Б', { Sum: 150 }),
    cargo('ООО «А»', { Sum: 700 }),
    cargo('А', { Sum: 100 }),
    cargo('В', { Sum: 50 }),
  ];
  // А merges to 700 + 100 = 800 of 1000, or 80 %. Б brings the running sum to 950 and В to 1000,
  // hence 95 and 100.
  expect(paretoByCustomer(customerTotals(rows)).map(({ name, cumPercent }) => [name, cumPercent])).toEqual([
    ['А', 80],
    ['Б', 95],
    ['В', 100],
  ]);
  // A total of zero is divided by 1 instead, so the share is 0 and not NaN.
  expect(paretoByCustomer(customerTotals([cargo('А', { Sum: 0 })]))).toMatchObject([{ cumPercent: 0 }]);
});

test('the calendar has every day of its month', () => {
  // February 2028 has 29 days, and the time of day must not keep the row out of its cell. The
  // second row is from March 2026 and must be skipped.
  const days = dayTotals([cargo('А', { DatePrih: '2028-02-29T09:00:00' }), cargo('А')]);
  const { cells, maxCount } = loadHeatmap(days, { year: 2028, month: 2 });
  expect(cells).toHaveLength(29);
  expect(cells.at(-1)).toEqual({ key: '2028-02-29', day: 29, count: 1, pw: 10 });
  expect(maxCount).toBe(1);
});

test('the moving average looks back over days with receipts', () => {
  const on = (day: number, PW: number) => cargo('А', { DatePrih: `2026-03-${String(day).padStart(2, '0')}`, PW });
  // The gaps between the dates don't matter: 10 / 1, then 30 / 2 = 15, then 90 / 3 = 30.
  expect(movingAverage7(dayTotals([on(1, 10), on(9, 20), on(20, 60)]), 'paidWeight')).toEqual([10, 15, 30]);
  expect(movingAverage7(dayTotals([on(1, 10), on(9, 20)]), 'paidWeight')).toBeNull();
});

test('customers that shipped before come back, others are new', () => {
  const customers = customerTotals([cargo('Б'), cargo('А'), cargo('В'), cargo('')]);
  // Two of the three named customers shipped before, and 2 / 3 rounds to 67 %. The nameless row is
  // left out of the lists, and Г, seen only earlier, does not count.
  const result = repeatCustomers(customers, [cargo('А'), cargo('В'), cargo('Г')]);
  expect(result).toEqual({ repeatPercent: 67, allList: ['А', 'Б', 'В'], repeatList: ['А', 'В'], newList: ['Б'] });
  expect(repeatCustomers(customers, [])).toBeNull();
});

test('weekdays count receipts or deliveries, of the period only', () => {
  const period = { dateFrom: '2026-03-01', dateTo: '2026-03-08' };
  // By receipt, the third row falls before the period, which leaves a Monday and a ferry Sunday.
  // By delivery, the second row falls after it, and the other two meet on Wednesday 4 March, one
  // through DateVr and one through DeliveryDate.
  const rows = [
    cargo('А', { DateVr: '2026-03-04' }),
    cargo('А', { DatePrih: '2026-03-08', AK: true, DateVr: '2026-03-09' }),
    cargo('А', { DatePrih: '2026-02-27', DeliveryDate: '2026-03-04' }),
  ];
  const busy = (days: ReturnType<typeof dayTotals>) =>
    weekdayDistribution(days, period).flatMap(({ label, count, ferry }) => (count ? [[label, count, ferry]] : []));
  expect(busy(dayTotals(rows))).toEqual([
    ['Пн', 1, 0],
    ['Вс', 1, 1],
  ]);
  expect(busy(dayTotals(rows, deliveryDay))).toEqual([['Ср', 2, 0]]);
});

describe('by customer', () => {
  const rows = [
    cargo('А', { StateBill: 'Оплачен', AK: true }),
    cargo('А', { StateBill: 'Оплачен частично' }),
    cargo('А', { StateBill: 'Оплачен' }),
    cargo('Б', { PW: 0, Sum: 900 }),
    cargo(''),
  ];
  const customers = withName(customerTotals(rows));

  test('the worst payer stands first', () => {
    // A partly paid bill counts as unpaid, so А has 2 of 3, or 67 %. Б has no bill state at all
    // and counts as unpaid too.
    expect(paymentDiscipline(customers)).toEqual([
      { name: 'Б', count: 1, paid: 0, unpaid: 1, paidRate: 0 },
      { name: 'А', count: 3, paid: 2, unpaid: 1, paidRate: 67 },
    ]);
  });

  test('a kilogram brings nothing where nothing was weighed', () => {
    // Б leads because the order goes by sum, 900 against 300, and not by the rate per kilogram. А
    // brings 300 / 30 = 10.
    expect(customerMargin(customers).map(({ name, perKg }) => [name, perKg])).toEqual([
      ['Б', 0],
      ['А', 10],
    ]);
  });

  test('preferences count the types', () => {
    expect(deliveryPreferences(customers)[0]).toEqual({ name: 'А', ferry: 1, auto: 2, air: 0, total: 3 });
  });

  test('the average month counts also what has no customer', () => {
    // The nameless row counts here: (100 + 201) / 2 = 150.5 rounds to 151. The row without a date
    // belongs to no month and is dropped.
    expect(avgCheckTrend(dayTotals([cargo(''), cargo('А', { Sum: 201 }), cargo('А', { DatePrih: '' })]))).toEqual([
      { month: '2026-03', avgSum: 151, avgPw: 10 },
    ]);
  });
});

describe('segments', () => {
  // The clock is fixed at 13:00 on 10 March 2026 (months count from 0), so the result doesn't
  // depend on the day the tests run.
  const names = (rows: Perevozka[]) =>
    Object.fromEntries(
      rfmSegments(customerTotals(rows), new Date(2026, 2, 10, 13).getTime()).map(({ name, customers }) => [
        name,
        customers.map((customer) => customer.name).join(),
      ]),
    );

  test('a single customer is compared with itself', () => {
    expect(names([cargo('А')])).toEqual({ Чемпионы: 'А' });
  });

  test('customers are sorted by how lately, how often and for how much they ship', () => {
    const times = (name: string, count: number, row: Perevozka) =>
      Array.from({ length: count }, () => cargo(name, row));
    // The four differ in date, number and sum at once, so each lands in a segment of its own. Rows
    // without a readable date must still get a segment and not vanish.
    expect(
      names([
        ...times('частый', 4, { DatePrih: '2026-03-10', Sum: 1000 }),
        ...times('новый', 1, { DatePrih: '2026-03-09', Sum: 10 }),
        ...times('редкий', 2, { DatePrih: '2026-02-01', Sum: 100 }),
        ...times('без дат', 3, { DatePrih: '', Sum: 500 }),
      ]),
    ).toEqual({ Чемпионы: 'частый', Новички: 'новый', Лояльные: 'редкий', Перспективные: 'без дат' });
  });
});
