import type { Perevozka } from '@/lib/cargo/perevozka';
import { firstFilledList } from '@/lib/cargo/statusChain';
import { FIRST_DAY_MS } from '@/lib/wire/instants';
import { asText, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

// The accounting system writes the local time of the place without a zone. Read as UTC it keeps the hour and the day that
// were written, wherever the report is opened.

/** Moments in milliseconds. */
export interface DeliveryTimes {
  /** The courier had it, or was to have it. */
  scheduledAt: number | null;
  deliveredAt: number | null;
}

const HISTORY_KEYS = 'Statuses statuses Статусы статусы Steps stages History history'.split(' ');
const STAGE_KEYS = 'Stage stage Status status Name'.split(' ');
const PLANNED_KEYS = ['DateArrival', 'DateDeliveryPlan', 'PlannedDeliveryDate'];

const ISO_MOMENT = /^\d{4}-\d{2}-\d{2}(T\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:?\d{2})?)?$/;

/** Null for anything but an ISO date, with or without a time. */
export function parseDateTimeUtc(value: unknown): number | null {
  const text = asText(value);
  const [isIso, time, , , zone] = ISO_MOMENT.exec(text) ?? [];
  const ms = isIso ? Date.parse(time && !zone ? `${text}Z` : text) : Number.NaN;
  return Number.isNaN(ms) ? null : ms;
}

export const utcDateKey = (ms: number): string => new Date(ms).toISOString().slice(0, 10);

const readStage = rememberTexts((stage) => {
  const text = stage.replace(/\s+/g, '').toLowerCase();
  const isDelivered = /доставлен|заверш/.test(text);
  const isPlanned = /запланирован|поставленанадоставку|вместеприбытия|квыдаче/.test(text);
  return { isDelivered, isScheduled: isPlanned || (!isDelivered && text.includes('доставке')) };
});

/** By the status history; what that leaves open is told by the shipment's own dates. */
export function resolveDeliveryTimes(shipment: Perevozka): DeliveryTimes {
  let scheduledAt: number | null = null;
  let deliveredAt: number | null = null;
  for (const entry of firstFilledList(shipment, HISTORY_KEYS) ?? []) {
    if (!isRecord(entry)) continue;
    const { isScheduled, isDelivered } = readStage(firstText(entry, STAGE_KEYS));
    if (!isScheduled && !isDelivered) continue;
    const at = firstMoment(entry, ['Date', 'date', 'DateVr']);
    if (at === null) continue;
    if (isScheduled) scheduledAt = Math.max(at, scheduledAt ?? at);
    if (isDelivered) deliveredAt = Math.max(at, deliveredAt ?? at);
  }
  deliveredAt ??= firstMoment(shipment, ['DateVr', 'dateVr']);
  if (scheduledAt === null) {
    const { isScheduled, isDelivered } = readStage(firstText(shipment, ['State', 'state']));
    if (isScheduled || isDelivered) scheduledAt = firstMoment(shipment, PLANNED_KEYS) ?? deliveredAt;
  }
  return { scheduledAt, deliveredAt };
}

/** Of the first field that holds one. The accounting system's empty dates, in the year 1, are none. */
function firstMoment(row: WireRecord, keys: readonly string[]): number | null {
  for (const key of keys) {
    const ms = parseDateTimeUtc(row[key]);
    if (ms !== null && ms >= FIRST_DAY_MS) return ms;
  }
  return null;
}
