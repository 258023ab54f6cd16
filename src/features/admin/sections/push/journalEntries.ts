import { asText, isRecord, type WireRecord } from '@/lib/wire/record';

/** What happened to a subscription, or to the choices of its owner. */
export interface PushControlJournalEntry {
  id: string;
  createdAt: string;
  login: string;
  inn: string;
  action: string;
  /** The end of the phone's token. */
  deviceTokenSuffix: string;
  platform: string;
  eventId: string;
  /** What became of the event; null where the entry does not say. */
  enabled: boolean | null;
  /** All events that were on afterwards; null where the entry does not say. */
  enabledEvents: string[] | null;
}

export function readJournalEntry(row: WireRecord): PushControlJournalEntry {
  const events = isRecord(row.meta) ? row.meta.enabled_events : null;
  return {
    id: asText(row.id),
    createdAt: asText(row.createdAt),
    login: asText(row.login),
    inn: asText(row.inn),
    action: asText(row.action),
    deviceTokenSuffix: asText(row.deviceTokenSuffix),
    platform: asText(row.platform),
    eventId: asText(row.eventId),
    enabled: typeof row.enabled === 'boolean' ? row.enabled : null,
    enabledEvents: Array.isArray(events) ? events.map(asText) : null,
  };
}

const ACTIONS = new Map([
  ['fcm_subscribe', 'Подписка FCM'],
  ['fcm_unsubscribe', 'Отписка FCM'],
  ['prefs_save', 'Настройки'],
  ['activation_sync', 'Синхронизация реестра'],
]);

export function pushJournalActionLabel(action: string): string {
  return ACTIONS.get(action) ?? action;
}

/** The events that an entry is about. */
export function journalDetails({ enabledEvents, eventId, enabled }: PushControlJournalEntry): string {
  if (enabledEvents) return enabledEvents.join(', ') || '—';
  if (!eventId) return '—';
  return eventId + (enabled === null ? '' : enabled ? ' ✓' : ' ✕');
}
