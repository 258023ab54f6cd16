/*
 * Checks how two rows of one shipment are merged and how two lists of rows are united by number.
 * Each table entry gives the main row, the other row and the expected result, in that order.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '../perevozka';
import { mergeCargoRows, unionRowsByNumber } from './mergeRows';

// "Калининград" has 11 characters, so another text replaces it only from 18 on: "Калининград,
// обл." has 17 and loses, the full address has 23 and wins.
test.each<[string, Perevozka, Perevozka, Perevozka]>([
  [
    'an address replaces a city',
    { CityReceiver: 'Калининград' },
    { CityReceiver: 'Калининград, Портовая 5' },
    { CityReceiver: 'Калининград, Портовая 5' },
  ],
  [
    'six more characters are a spelling',
    { CityReceiver: 'Калининград' },
    { CityReceiver: 'Калининград, обл.' },
    { CityReceiver: 'Калининград' },
  ],
  [
    'any field named after a destination',
    { АдресДоставкиГруза: ' ' },
    { АдресДоставкиГруза: 'Портовая 5' },
    { АдресДоставкиГруза: 'Портовая 5' },
  ],
  [
    'other fields come from the main row',
    { State: 'В пути', Sum: 0 },
    { State: 'Доставлена вчера', Sum: 900, W: 5 },
    { State: 'В пути', Sum: 0, W: 5 },
  ],
  [
    'an absent amount wipes nothing',
    { Sum: undefined, PickupCost: null },
    { Sum: 900, PickupCost: 5 },
    { Sum: 900, PickupCost: 5 },
  ],
])('%s', (_rule, main, other, merged) => {
  expect(mergeCargoRows(main, other)).toEqual(merged);
});

test('roles are united and the strongest leads', () => {
  expect(mergeCargoRows({ _role: 'Receiver' }, { _role: 'Customer' })).toEqual({
    _role: 'Customer',
    _roles: ['Receiver', 'Customer'],
  });
});

test('rows of another period come after the loaded ones and replace none of them', () => {
  // Number 1 comes twice: the later row wins but keeps the first one's place. Rows with a blank
  // number drop out.
  const rows: Perevozka[] = [{ Number: '1', W: 1 }, { Number: ' ' }, { Number: '2' }, { Number: '1', W: 2 }];
  const extra: Perevozka[] = [{ Number: '2', W: 9 }, { Number: '' }, { Number: '3' }];
  expect(unionRowsByNumber(rows, extra)).toEqual([{ Number: '1', W: 2 }, { Number: '2' }, { Number: '3' }]);
  // Without extra rows the same array comes back, duplicates and blank numbers included.
  expect(unionRowsByNumber(rows, [])).toBe(rows);
});
