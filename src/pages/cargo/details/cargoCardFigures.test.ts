/*
 * Checks the transit times, the money, the document numbers and the courier that are read from a
 * shipment's row. The transit cases share one receipt moment, 1 December 2026 at 10:00, and vary
 * the route, the ferry mark and the delivery.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import {
  cargoMoney,
  documentNumber,
  isBillField,
  isUpdField,
  lastMileCourier,
  slaFromStatusSteps,
} from './cargoCardFigures';

// One test below freezes the clock, which would otherwise stay frozen for the tests after it.
afterEach(() => vi.useRealTimers());

const TO_KALININGRAD = { CitySender: 'Москва', CityReceiver: 'Калининград' };
const TO_MOSCOW = { CitySender: 'Калининград', CityReceiver: 'Москва' };

/**
 * The receipt step is found by its label, so receivedIn has to fit the route of the cargo;
 * otherwise the shipment counts as not received.
 */
function figures(cargo: Perevozka, receivedIn: string, delivered: string) {
  const step = (label: string, date: string) => ({ label, date, completed: true });
  return slaFromStatusSteps(
    [step(`Получена в ${receivedIn}`, '2026-12-01T10:00:00'), step('Доставлена', delivered)],
    cargo,
  );
}

// Counted from the receipt, the deliveries come after 7, 8, 20 and 60 days. Only the second
// exceeds its plan.
test.each<[string, Perevozka, string, string, boolean]>([
  ['road, the last planned day', TO_KALININGRAD, 'MSK', '2026-12-08T10:00:00', true],
  ['road, one day later', TO_KALININGRAD, 'MSK', '2026-12-09T10:00:00', false],
  ['ferry', { ...TO_KALININGRAD, AK: true }, 'MSK', '2026-12-21T10:00:00', true],
  ['to Moscow, even by ferry', { ...TO_MOSCOW, AK: true }, 'KGD', '2027-01-30T10:00:00', true],
])('the plan is kept: %s', (_, cargo, receivedIn, delivered, onTime) => {
  expect(figures(cargo, receivedIn, delivered).onTime).toBe(onTime);
});

test('time runs on until delivery, and a step after the plan is late', () => {
  vi.useFakeTimers({ now: new Date('2026-12-09T12:29:00') });
  const onItsWay = figures(TO_KALININGRAD, 'MSK', '');
  // From 1 December 10:00 to 9 December 12:29 are 8 × 24 + 2 hours and 29 minutes, rounded to 194.
  expect(onItsWay).toMatchObject({ totalHours: 194, onTime: null });
  // The plan ends on 8 December at 10:00, between the two dated steps. A step without a date is
  // never late.
  expect(['', '2026-12-08T09:00:00', '2026-12-08T11:00:00'].map(onItsWay.isLate)).toEqual([false, false, true]);
  // A date in the year 1 counts as no delivery, just like an empty one.
  expect(figures(TO_KALININGRAD, 'MSK', '0001-01-01T00:00:00')).toMatchObject({ totalHours: 194, onTime: null });
  expect(figures(TO_KALININGRAD, 'KGD', '2026-12-08T10:00:00')).toMatchObject({ totalHours: null, onTime: null });
});

test('reads the row as the accounting system writes it', () => {
  const bill = { Sum: '1 234,50', sumPaid: '234,5' };
  expect(cargoMoney(bill)).toEqual({ paid: 234.5, balance: 1000 });
  expect(cargoMoney({ Sum: 5000, StateBill: 'Оплачен' })).toEqual({ paid: 5000, balance: 0 });
  // Cancelling clears the balance but keeps what was paid.
  expect(cargoMoney({ ...bill, StateBill: 'Отменён' })).toEqual({ paid: 234.5, balance: 0 });
  // The blank upd is passed over for Upd, while Bill_Number wins over billnum by standing earlier
  // in the row.
  const row = { upd: ' ', Upd: '0000-77', Bill_Number: ' 45 ', billnum: '46' };
  expect([documentNumber(row, isUpdField), documentNumber(row, isBillField)]).toEqual(['0000-77', '45']);
  expect(lastMileCourier({ LMAutoReg: 'А512ВК39/39', LMDriverTel: '', DriverTel: '+7 900' })).toEqual({
    plate: 'А512ВК39',
    make: '',
    driver: '',
    phone: '+7 900',
  });
  expect(lastMileCourier({ LMAutoReg: '/39' })).toBeNull();
});
