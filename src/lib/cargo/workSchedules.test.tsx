/*
 * Runs the schedule hook in a browser through three renders: switched off, with one customer, then
 * with another. The answers come through the hook's own request, so the test polls until each one
 * lands in the map.
 */
import { COMPANIES } from '@backend/sample/companies';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { sampleAuth } from '@/testing/render';
import type { Perevozka } from './perevozka';
import { useWorkSchedules } from './workSchedules';

const { yantar, apteka } = COMPANIES;
const NOBODY: Perevozka[] = [];

test('the hours of the rows’ customers are learned and kept; what the answer leaves open is office time', async () => {
  const auth = sampleAuth('staff');
  const { result, rerender } = await renderHook(
    ({ rows, enabled }: { rows: Perevozka[]; enabled: boolean } = { rows: NOBODY, enabled: false }) =>
      useWorkSchedules(auth, rows, enabled),
    { initialProps: { rows: NOBODY, enabled: false } },
  );
  expect(result.current.size).toBe(0);

  // The two rows spell the key as INN and Inn, and both must lead to a customer.
  await rerender({ rows: [{ INN: yantar.inn }], enabled: true });
  await expect.poll(() => result.current.get(yantar.inn)).toMatchObject({ work_start: '10:00', work_end: '19:00' });

  await rerender({ rows: [{ Inn: apteka.inn }], enabled: true });
  await expect
    .poll(() => result.current.get(apteka.inn))
    .toMatchObject({ days_of_week: [1, 2, 3, 4, 5], work_start: '09:00', work_end: '17:00' });
  // The second request asks for the new row's customer alone; the first stays because answers are
  // merged into the old map.
  expect(result.current.has(yantar.inn)).toBe(true);
});
