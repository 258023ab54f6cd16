/*
 * Checks which acts are chosen by customer, state and period, and which of them name a file. The
 * acts pass through readSverki first, so its tidying is covered as well: ' Бриз ' is found as
 * 'Бриз'.
 */
import { expect, test } from 'vitest';
import { readSverki } from '@/lib/documents/papers';
import { selectSverki, sverkaFile } from './sverkaRows';

const acts = readSverki({
  sverki: [
    { id: 1, docNumber: 'АС-1', docDate: '2026-12-31T23:59:59', customerName: 'Янтарь', edoStatus: 'Signed?' },
    { id: 2, docNumber: 'АС-2', docDate: '2027-01-01T00:00:00', customerName: 'Янтарь' },
    { id: 3, docNumber: ' ', customerName: ' Бриз ' },
    { id: 4, docNumber: 'АС-4', docDate: 'по факту', customerName: 'Бриз' },
    { id: 5, docNumber: 'АС-5', docDate: '2026-12-01', data: { EdoStatus: 'RecipientResponseStatusSigned' } },
  ],
});
const DECEMBER = { dateFrom: '2026-12-01', dateTo: '2026-12-31' };

// Act 2 starts one second after act 1 and is already outside December. Act 4 has text for a date,
// which is not the same as having none, so it is left out. Act 1 has a state that is not
// recognized, and that does not count as no state.
test.each([
  ['the last moment of the period and acts without a date', '', [], [1, 3, 5]],
  ['one customer', 'Бриз', [], [3]],
  ['a state of the exchange', '', ['Подписан получателем'], [5]],
  ['no state', '', ['Нет статуса'], [3]],
])('acts of a period: %s', (_, customer, edoStatuses, ids) => {
  const chosen = selectSverki(acts, { customer, edoStatuses: new Set(edoStatuses), period: DECEMBER });
  expect(chosen.map(({ id }) => id)).toEqual(ids);
});

test('an act names its file when it has a number and a date', () => {
  expect(acts.map((act) => sverkaFile(act)?.dateDoc)).toEqual([
    '2026-12-31T00:00:00',
    '2027-01-01T00:00:00',
    undefined,
    undefined,
    '2026-12-01T00:00:00',
  ]);
});

test('a moment that names its zone counts as the day that it is here', () => {
  // The date is midnight local time, and month 11 is December. Two hours east of UTC the string
  // reads 2026-12-30T22:00:00.000Z, yet the day must come back as the 31st.
  const midnight = new Date(2026, 11, 31).toISOString();
  expect(readSverki({ sverki: [{ docDate: midnight }] })[0]?.docDate).toBe('2026-12-31T00:00:00');
});
