/*
 * Checks the wording of an attempt's cost, the conditions for a retry and the expiry of facts. The
 * cases are variations of one attempt and one job, each changing only what it is about.
 */
import { expect, test } from 'vitest';
import type { ContentJob, ContentJobAttempt } from './contentFactoryApi';
import { attemptText, canRetryJob, isFactConfirmed } from './contentFactoryRules';

const ATTEMPT: ContentJobAttempt = {
  id: 4,
  job_id: 9,
  state: 'прервана',
  provider_started: true,
  input_tokens: null,
  output_tokens: null,
  estimated_usd: null,
  reserved_usd: 0.4,
};

test('an attempt says what it cost, as far as that is known', () => {
  expect(attemptText(ATTEMPT)).toBe(
    'Попытка 4: прервана; токены неизвестно / неизвестно; оценка по настроенному тарифу: неизвестна; резерв $0.4.',
  );
  // Zero must survive as a number: a check for falsy values instead of null would report these 0
  // tokens and $0 as unknown.
  expect(attemptText({ ...ATTEMPT, input_tokens: 0, output_tokens: 12, estimated_usd: 0 })).toContain(
    'токены 0 / 12; оценка по настроенному тарифу: $0;',
  );
  expect(attemptText({ ...ATTEMPT, provider_started: false })).toBe(
    'Попытка 4: прервана; модель не вызывалась, расход $0.',
  );
});

test('only a held job of this very text that never reached the model is tried again', () => {
  const job: ContentJob = {
    id: 9,
    kind: 'check',
    revision: 2,
    state: 'held',
    reasons: [],
    result_revision: '',
    sources: [],
  };
  const free = { ...ATTEMPT, provider_started: false };
  // The attempt that reached the model belongs to job 8 here, so it must not block job 9.
  expect(canRetryJob(job, [free, { ...ATTEMPT, job_id: 8 }], 2)).toBe(true);
  expect(canRetryJob(job, [free, ATTEMPT], 2)).toBe(false);
  expect(canRetryJob(job, [free], 3)).toBe(false);
  expect(canRetryJob({ ...job, state: 'done' }, [free], 2)).toBe(false);
});

test.each([
  ['owner_confirmed', '2027-01-02', true],
  ['code_verified', '2027-01-02T10:00:00Z', true],
  ['owner_confirmed', '2027-01-01', false],
  ['owner_confirmed', '', false],
  ['needs_review', '2027-01-02', false],
])('a fact that is %s until "%s": %s', (status, valid_until, expected) => {
  // A fixed noon keeps the table independent of the clock. A bare date of the same day is expected
  // to have run out by then, so it does not last until its evening.
  const now = Date.parse('2027-01-01T12:00:00Z');
  expect(isFactConfirmed({ id: 'f', claim: '', status, valid_until }, now)).toBe(expected);
});
