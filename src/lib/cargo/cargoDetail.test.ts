import { expect, test } from 'vitest';
import { normalizeCargoFromDetail } from './cargoDetail';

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

test('a refusal gives no row', () => {
  expect(normalizeCargoFromDetail([{ error: 'Не найдено', Number: '5' }], '777')).toBeNull();
});
