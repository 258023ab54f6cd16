import { isRecord } from '@/lib/wire/record';

/** The steps of a shipment that a customer may be told about, in their order. */
export const PUSH_STATUS_EVENTS = [
  { id: 'info_received', label: 'Получена информация' },
  { id: 'received_at_warehouse', label: 'Получена на складе' },
  { id: 'measured', label: 'Измерена' },
  { id: 'consolidation', label: 'Консолидация' },
  { id: 'loaded', label: 'Загружена в ТС' },
  { id: 'sent', label: 'Отправлена' },
  { id: 'arrived', label: 'Прибыла в город назначения' },
  { id: 'delivery_scheduled', label: 'Запланирована доставка' },
  { id: 'delivered', label: 'Доставлена' },
] as const;

/** What else a customer may be told about. */
export const PUSH_OTHER_LABELS = {
  bill_created: 'Создан счёт',
  bill_paid: 'Счёт оплачен',
  daily_summary: 'Ежедневная сводка',
  planned_delivery_date: 'Плановая дата доставки',
  app_update: 'Новая версия приложения',
};

export type PushStatusEventId = (typeof PUSH_STATUS_EVENTS)[number]['id'];
export type PushOtherEventId = keyof typeof PUSH_OTHER_LABELS;
export type PushEventId = PushStatusEventId | PushOtherEventId;

export const PUSH_OTHER_EVENT_IDS = Object.keys(PUSH_OTHER_LABELS) as PushOtherEventId[];
export const PUSH_STATUS_EVENT_IDS: readonly PushStatusEventId[] = PUSH_STATUS_EVENTS.map(({ id }) => id);
export const PUSH_EVENT_IDS: readonly PushEventId[] = [...PUSH_STATUS_EVENT_IDS, ...PUSH_OTHER_EVENT_IDS];

/** Event id to choice. Older records hold the group keys `accepted`, `in_transit` and `delivered` instead of status ids. */
export type PushPreferences = Readonly<Record<string, boolean | undefined>>;

export function readPushPreferences(value: unknown): PushPreferences {
  const choices = Object.entries(isRecord(value) ? value : {});
  return Object.fromEntries(choices.filter((choice): choice is [string, boolean] => typeof choice[1] === 'boolean'));
}

export interface NotificationPreferences {
  push: PushPreferences;
  email: PushPreferences;
}

export const DEFAULT_PUSH_PREFERENCES: PushPreferences = {
  ...withValue(PUSH_STATUS_EVENT_IDS, false),
  ...withValue(PUSH_OTHER_EVENT_IDS, true),
};

const ACCEPTED_GROUP: readonly string[] = ['info_received', 'received_at_warehouse', 'measured', 'consolidation'];
const IN_TRANSIT_GROUP: readonly string[] = ['loaded', 'sent', 'arrived'];
const DELIVERED_GROUP: readonly string[] = ['delivery_scheduled', 'delivered'];

export function pushEventLabel(id: string): string {
  return PUSH_STATUS_EVENTS.find((event) => event.id === id)?.label ?? id;
}

const OTHER_LABELS = new Map(Object.entries(PUSH_OTHER_LABELS));

/** The name of an event or stage; of an unknown one its id. */
export function pushTemplateEventLabel(eventId: string): string {
  return OTHER_LABELS.get(eventId) ?? pushEventLabel(eventId);
}

/** The choice for a status event as the record itself holds it: under its id, else under its group's older key. */
export function isPushEventEnabledByGroups(prefs: PushPreferences | undefined, id: string): boolean {
  if (!prefs) return false;
  return (
    prefs[id] ??
    ((ACCEPTED_GROUP.includes(id) && prefs.accepted === true) ||
      (IN_TRANSIT_GROUP.includes(id) && prefs.in_transit === true) ||
      (DELIVERED_GROUP.includes(id) && isDeliveredGroupOn(prefs)))
  );
}

/** `delivered` is a status id too: it means the group only beside another group key and without status ids. */
function isDeliveredGroupOn(prefs: PushPreferences): boolean {
  return (
    prefs.delivered === true &&
    (prefs.accepted === true || prefs.in_transit === true) &&
    PUSH_STATUS_EVENT_IDS.every((id) => id === 'delivered' || prefs[id] === undefined)
  );
}

/** The choice that holds for an event, the defaults included. */
export function isPushEventEnabled(prefs: PushPreferences | undefined, id: PushEventId): boolean {
  return normalizePushPreferences(prefs)[id] === true;
}

/** A map with a choice for every event. */
export function normalizePushPreferences(prefs: PushPreferences = {}): PushPreferences {
  const statuses = PUSH_STATUS_EVENT_IDS.map((id) => [id, isPushEventEnabledByGroups(prefs, id)]);
  const full = { ...DEFAULT_PUSH_PREFERENCES, ...prefs, ...Object.fromEntries(statuses) };
  // Records from before the status events switched the summary off without the user's doing.
  const isOlderRecord = PUSH_STATUS_EVENT_IDS.every((id) => prefs[id] === undefined);
  return isOlderRecord && prefs.daily_summary === false ? { ...full, daily_summary: true } : full;
}

/** The map to save, with one choice changed: status events that are on, and every choice made for the others. */
export function buildPushPreferences(
  prefs: PushPreferences,
  toggle?: { id: PushEventId; value: boolean },
): PushPreferences {
  const full = normalizePushPreferences(prefs);
  const chosen = [
    ...PUSH_STATUS_EVENT_IDS.filter((id) => full[id]),
    ...PUSH_OTHER_EVENT_IDS.filter((id) => prefs[id] !== undefined),
  ].map((id) => [id, full[id]]);
  return { ...Object.fromEntries(chosen), ...(toggle && { [toggle.id]: toggle.value }) };
}

export function allPushEventsOn(): PushPreferences {
  return withValue(PUSH_EVENT_IDS, true);
}

function withValue(ids: readonly PushEventId[], value: boolean): PushPreferences {
  return Object.fromEntries(ids.map((id) => [id, value]));
}
