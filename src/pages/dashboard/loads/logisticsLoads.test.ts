/*
 * Checks how shipments are split into buckets and how customers are ranked, using small rows that
 * differ only in what each case needs.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { loadCustomers, logisticsLoads } from './logisticsLoads';

const [MOSCOW, KALININGRAD] = ['Терминал Москва', 'Терминал Калининград'];
/**
 * `row` is spread last, so a case can override any default, the cities included.
 */
const cargo = (PZV_Sender: string, PZV_Receiver: string, row: Perevozka = {}): Perevozka => ({
  CitySender: 'Москва',
  CityReceiver: 'Калининград',
  PZV_Sender,
  PZV_Receiver,
  Sum: 10,
  ...row,
});

// The first four rows cover the four ways once each. The fifth names both terminals but goes to
// another city, so it counts as PickUP with delivery, which makes that way 2.
test('each shipment is in one bucket of every load', () => {
  const loads = logisticsLoads([
    cargo(MOSCOW, KALININGRAD),
    cargo(MOSCOW, 'Склад'),
    cargo('Склад', KALININGRAD),
    cargo('Склад', 'Склад'),
    // Neither direction of the line: its terminals have no part in it.
    cargo(MOSCOW, KALININGRAD, { CityReceiver: 'Химки' }),
  ]);
  // One line for each load: its buckets, then the total count and sum. Five shipments of 10 must
  // give 5 and 50 every time.
  const counts = Object.values(loads).map(({ rows, totals }) => [
    ...rows.map(({ label, count }) => `${label} ${count}`),
    totals.count,
    totals.sum,
  ]);
  expect(counts).toEqual([
    ['Самовывоз 2', 'Доставка 3', 5, 50],
    ['PickUP 3', 'terminal-to 2', 5, 50],
    ['terminal-to - самовывоз 1', 'terminal-to - доставка 1', 'PickUP - самовывоз 1', 'PickUP - доставка 2', 5, 50],
  ]);
});

test('of customers with as many shipments the one that pays more comes first, then by name', () => {
  // Гамма leads with two shipments. The others have one each: Вега pays 11 and comes next, while
  // Альфа and Бета tie at 10 and fall back to their names.
  const rows = ['Бета', 'Альфа', 'Гамма', 'Гамма', 'Вега'].map((Customer) =>
    cargo(MOSCOW, KALININGRAD, { Customer, Sum: Customer === 'Вега' ? 11 : 10 }),
  );
  expect(loadCustomers(rows).map(({ customer }) => customer)).toEqual(['Гамма', 'Вега', 'Альфа', 'Бета']);
});
