/*
 * Checks how loosely shaped answers become a health report: numeric texts are read as numbers,
 * missing counts become 0, and averages keep the difference between 0 and null. Answers that
 * aren't a report give null, even when an `error` stands beside a known section.
 */
import { expect, test } from 'vitest';
import { normalizeIntegrationHealth } from './integrationHealth';

test('what is missing counts as 0, but is no average of 0', () => {
  const health = normalizeIntegrationHealth({
    telegram: { linked_total: '12', pending: false, avg_pending_hours: 0, avg_lifetime_hours_active: null },
    email_delivery: { registration: null, daily: { day: '2027-01-01' } },
  });
  expect(health?.telegram).toMatchObject({
    linked_total: 12,
    pending: 0,
    active: 0,
    avg_pending_hours: 0,
    avg_lifetime_hours_active: null,
  });
  expect(health?.email_delivery).toMatchObject({
    registration: { sent: 0, failed: 0 },
    sendlk: { skipped: 0 },
    daily: [],
  });
  expect(health?.voice_assistant.linked_logins).toBe(0);
});

test.each([null, [], 'text', { error: 'Redis', telegram: {} }])('%j is no report', (answer) => {
  expect(normalizeIntegrationHealth(answer)).toBeNull();
});
