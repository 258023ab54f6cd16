/*
 * Checks how single-cargo answers of differing shapes become one row, and which role the login
 * gets when the answer names none.
 */
import { expect, test } from 'vitest';
import { normalizeCargoFromDetail } from './cargoDetail';

// Covers wrapped and listed answers, both spellings of field names, the requested number as a
// substitute, and values of a wrong type, which turn into undefined.
test.each([
  [
    { data: { number: 123, state: 'В пути', Sum: '12,5', W: {} } },
    { Number: '123', State: 'В пути', Sum: '12,5', W: undefined },
  ],
  [
    [{ Mest: 2, Statuses: [{ Status: 'Принята' }, { Status: 'Улетела' }] }],
    { Number: '777', State: 'Улетела', _role: 'Customer' },
  ],
  [
    { Number: '5', customer: 'Берег', Sender: ['x'] },
    { Number: '5', State: '', Customer: 'Берег', Sender: undefined },
  ],
])('the answer %j gives a row', (answer, row) => {
  expect(normalizeCargoFromDetail(answer, '777')).toMatchObject(row);
});

// A login may own several companies; one that matches nothing still yields 'Customer'.
test.each([
  [['1', '9'], 'Customer'],
  [['2'], 'Sender'],
  [['3'], 'Receiver'],
  [['9'], 'Customer'],
  [[''], 'Customer'],
])('for the companies %j an answer without a role is that of the %s', (ownInns, role) => {
  const answer = { Number: '5', INN: '1', SenderINN: '2', ReceiverINN: '3' };
  expect(normalizeCargoFromDetail(answer, '5', ownInns)?._role).toBe(role);
});

test('a refusal gives no row', () => {
  expect(normalizeCargoFromDetail([{ error: 'Не найдено', Number: '5' }], '777')).toBeNull();
});
