import {
  buildPushPreferences,
  isPushEventEnabled,
  type NotificationPreferences,
  PUSH_OTHER_LABELS,
  PUSH_STATUS_EVENT_IDS,
  PUSH_STATUS_EVENTS,
  type PushEventId,
  type PushOtherEventId,
  type PushPreferences,
} from '@/lib/push/pushEvents';

export type Channel = keyof NotificationPreferences;

/** Sent by e-mail only, and not one of the events that a phone knows. */
const WEEKLY_SUMMARY = 'weekly_summary';

export type NotificationId = PushEventId | typeof WEEKLY_SUMMARY;

interface NotificationGroup {
  title: string;
  events: readonly { id: NotificationId; label: string; emailOnly?: boolean }[];
}

type OtherId = PushOtherEventId | typeof WEEKLY_SUMMARY;

const { bill_created, bill_paid, planned_delivery_date, daily_summary, app_update } = PUSH_OTHER_LABELS;
/** Whatever else can be switched, in the order of the screen. */
const OTHERS: Readonly<Record<OtherId, string>> = {
  bill_created,
  bill_paid,
  planned_delivery_date,
  daily_summary,
  [WEEKLY_SUMMARY]: 'Еженедельная сводка',
  app_update,
};

export const NOTIFICATION_GROUPS: readonly NotificationGroup[] = [
  { title: 'Статусы перевозки', events: PUSH_STATUS_EVENTS },
  {
    title: 'Счета и сводки',
    events: (Object.keys(OTHERS) as OtherId[]).map((id) => ({
      id,
      label: OTHERS[id],
      emailOnly: id === WEEKLY_SUMMARY,
    })),
  },
];

export function isNotificationOn(choices: PushPreferences, id: NotificationId): boolean {
  return id === WEEKLY_SUMMARY ? choices[id] !== false : isPushEventEnabled(choices, id);
}

/** The choices of one channel to save, with one of them changed. */
export function changeNotification(choices: PushPreferences, id: NotificationId, on: boolean): PushPreferences {
  const weekly = id === WEEKLY_SUMMARY ? on : choices[WEEKLY_SUMMARY];
  const changed: PushPreferences = {
    ...buildPushPreferences(choices, id === WEEKLY_SUMMARY ? undefined : { id, value: on }),
    ...(weekly !== undefined && { [WEEKLY_SUMMARY]: weekly }),
  };
  // Without any status event this would read as a record from before there were any, and in those the daily summary is
  // always on: it could never be switched off alone.
  const hasStatus = PUSH_STATUS_EVENT_IDS.some((status) => changed[status] !== undefined);
  return hasStatus ? changed : { ...changed, info_received: false };
}
