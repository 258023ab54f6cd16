/*
 * Pins how a stored map of choices is read and written back, whether it holds the older group keys
 * or status ids. The save cases compare the map itself or read it again.
 */
import { expect, test } from 'vitest';
import {
  buildPushPreferences,
  isPushEventEnabled,
  isPushEventEnabledByGroups,
  normalizePushPreferences,
  PUSH_EVENT_IDS,
  type PushPreferences,
  type PushStatusEventId,
} from './pushEvents';

// An event's own id wins over its group. `delivered` alone is just that one status; beside
// `accepted` it stands for the group, until another status id such as `sent` appears.
test.each<[PushPreferences | undefined, PushStatusEventId, boolean]>([
  [undefined, 'measured', false],
  [{ accepted: true }, 'measured', true],
  [{ accepted: true }, 'loaded', false],
  [{ accepted: true, measured: false }, 'measured', false],
  [{ in_transit: true }, 'arrived', true],
  [{ delivered: true }, 'delivery_scheduled', false],
  [{ delivered: true, accepted: true }, 'delivery_scheduled', true],
  [{ delivered: true, accepted: true, sent: false }, 'delivery_scheduled', false],
])('an older record %j has %s as %s', (prefs, id, on) => {
  expect(isPushEventEnabledByGroups(prefs, id)).toBe(on);
});

// The first record gives 9 status events and 5 others by default, 14; the second 3 and 5, since
// its summary is switched back on. The saved map must keep that true, or one press would change
// two events.
test.each([
  [{ accepted: true, in_transit: true, delivered: true }, 14],
  [{ in_transit: true, daily_summary: false }, 8],
])('one press in the older record %j changes one event', (older, count) => {
  const eventsOf = (prefs: PushPreferences) => PUSH_EVENT_IDS.filter((id) => isPushEventEnabled(prefs, id));
  expect(eventsOf(older)).toHaveLength(count);
  const saved = buildPushPreferences(older, { id: 'sent', value: false });
  expect(eventsOf(saved)).toEqual(eventsOf(older).filter((id) => id !== 'sent'));
});

test('the defaults give every event a choice, and an older record does not switch the summary off', () => {
  expect(isPushEventEnabled({}, 'measured')).toBe(false);
  expect(isPushEventEnabled(undefined, 'bill_paid')).toBe(true);
  expect(normalizePushPreferences({ daily_summary: false }).daily_summary).toBe(true);
  expect(normalizePushPreferences({ daily_summary: false, sent: true }).daily_summary).toBe(false);
});

test('what is saved holds the status events that are on, the other choices and the change', () => {
  const prefs = { loaded: true, sent: false, bill_paid: false };
  // `sent: false` is dropped because a missing status reads as off; `bill_paid: false` must stay
  // because a missing one reads as on.
  expect(buildPushPreferences(prefs, { id: 'arrived', value: false })).toEqual({
    loaded: true,
    arrived: false,
    bill_paid: false,
  });
  expect(buildPushPreferences(prefs, { id: 'app_update', value: false })).toEqual({
    loaded: true,
    bill_paid: false,
    app_update: false,
  });
});
