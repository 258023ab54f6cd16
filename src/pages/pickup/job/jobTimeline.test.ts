/*
 * Feeds buildJobTimeline small histories and compares only the labels, in the order in which they
 * come out.
 */
import { expect, test } from 'vitest';
import { buildJobTimeline } from './jobTimeline';

const event = (action: string, hour: number, data = {}) => ({
  id: `${action} ${hour}`,
  action,
  created_at: `2026-03-18T${String(hour).padStart(2, '0')}:00:00Z`,
  data,
});

const labels = (...events: ReturnType<typeof event>[]) => buildJobTimeline({ events }).map(({ label }) => label);

test('the timeline begins with the arrival and names what the dispatcher set by hand', () => {
  // The events are out of order on purpose. Sorted by hour, the cancellation at 8 falls before the
  // arrival at 10 and is cut off, and save_job is dropped because its status stays the same.
  const shown = labels(
    event('set_job_status', 15, { from: 'picked_up', to: 'deposited' }),
    event('assign', 7),
    event('Груз забран', 12),
    event('cancel', 8, { from: 'pending', to: 'cancelled' }),
    event('Прибыл на точку', 10, { from: 'pending', to: 'arrived' }),
    event('save_job', 13, { from: 'picked_up', to: 'picked_up' }),
  );
  expect(shown).toEqual(['На точке', 'Груз забран', 'Сдан на склад · изменено диспетчером']);
});

// Without an arrival nothing is cut off, so a lone cancellation still shows. The empty results
// come from a decision with another outcome and from a return to pending.
test.each([
  ['cancelled before any arrival', event('cancel', 8, { from: 'pending', to: 'cancelled' }), ['Отменён']],
  ['closed by a decision', event('resolve', 9, { from: 'problem', to: 'resolved' }), ['Закрыто диспетчером']],
  ['a decision that led elsewhere', event('resolve', 9, { from: 'problem', to: 'cancelled' }), []],
  ['put back into the plan', event('set_job_status', 9, { from: 'arrived', to: 'pending' }), []],
])('%s', (_case, only, shown) => {
  expect(labels(only)).toEqual(shown);
});
