/*
 * Pins down the pure rules of the summaries: progress of a job, limits of the days, the previous
 * week and the choice of companies. No request is made; the one test that depends on today sets
 * the clock itself.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { companiesOfUser } from './summaryDirectory';
import { previousWeekRange } from './summaryLetters';
import { normalizeSendJob } from './summaryModel';
import { limitDays } from './summaryRules';

afterEach(() => void vi.useRealTimers());

// 5 of 40 is 12.5, hence 13; 3 of 2 is capped at 100; a percentage that was told beats the counted
// one.
test.each([
  [{ cursor: 5, total: 40 }, 40, 13],
  [{ cursor: 3, recipients: [1, 2] }, 2, 100],
  [{ cursor: 5, total: 40, progressPct: 12 }, 40, 12],
  [{ cursor: -5, total: 40 }, 40, 0],
  [{}, 0, 0],
])('progress of %j', (job, total, progressPct) => {
  expect(normalizeSendJob(job)).toMatchObject({ total, progressPct, skippedUnsubscribed: 0 });
});

test('days are limited, and a week without any', () => {
  expect(['150', '14', '-3', '0', '', 'неделя'].map(limitDays)).toEqual([90, 14, 1, 7, 7, 7]);
});

test.each([
  ['Monday', 16],
  ['Sunday', 22],
])('on a %s the previous week is the one before this', (_name, day) => {
  // Month 2 is March. From Monday 16 the range goes back 7 and 1 days, from Sunday 22 it goes back
  // 13 and 7: both give 9 to 15.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, day, 0, 30) });
  expect(previousWeekRange()).toEqual({ dateFrom: '2026-03-09', dateTo: '2026-03-15' });
});

test('somebody who sees every company can choose from all that are known', () => {
  const own = { inn: '1', name: '' };
  const user = { id: '7', login: 'a@b.example', company_name: '', access_all_inns: false, companies: [own] };
  const customers = [
    { inn: '1', name: 'ООО «Один»' },
    { inn: '2', name: '' },
  ];
  expect(companiesOfUser(user, customers)).toEqual([{ inn: '1', name: 'ООО «Один»' }]);
  const staff = { ...user, access_all_inns: true };
  expect(companiesOfUser(staff, customers)).toEqual([customers[0], { inn: '2', name: '2' }]);
  // An empty directory falls back to the user's own companies.
  expect(companiesOfUser(staff, [])).toEqual([{ inn: '1', name: '1' }]);
});
