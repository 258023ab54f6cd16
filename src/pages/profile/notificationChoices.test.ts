/*
 * Switches one notification off in several stored records, checks which of the watched ones stay
 * on, and then checks that switching it on again from the saved result works.
 */
import { expect, test } from 'vitest';
import type { PushPreferences } from '@/lib/push/pushEvents';
import { changeNotification, isNotificationOn, type NotificationId } from './notificationChoices';

/**
 * The expected lists must follow this order, because filter keeps it and toEqual compares arrays
 * by position.
 */
const WATCHED: readonly NotificationId[] = ['sent', 'bill_paid', 'daily_summary', 'weekly_summary'];

test.each<[PushPreferences, NotificationId, NotificationId[]]>([
  [{}, 'daily_summary', ['bill_paid', 'weekly_summary']],
  [{ sent: true }, 'daily_summary', ['sent', 'bill_paid', 'weekly_summary']],
  [{ sent: true, daily_summary: false }, 'sent', ['bill_paid', 'weekly_summary']],
  [{ sent: true }, 'weekly_summary', ['sent', 'bill_paid', 'daily_summary']],
  [{ weekly_summary: false }, 'bill_paid', ['daily_summary']],
])('of %j, switching %s off leaves %j', (before, id, left) => {
  const saved = changeNotification(before, id, false);
  expect(WATCHED.filter((event) => isNotificationOn(saved, event))).toEqual(left);
  expect(isNotificationOn(changeNotification(saved, id, true), id)).toBe(true);
});
