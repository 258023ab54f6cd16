/*
 * Turns the values of mailings and letters into what the tables show: a label with a tone for each
 * status, a period as text, and a dash for what is empty.
 */
import { getDateInfo } from '@/lib/dates/format';
import type { DateRange } from '@/lib/dates/periods';
import type { BadgeTone } from '@/ui/AppBadge';

interface StatusLook {
  label: string;
  tone: BadgeTone;
}

/**
 * 'ok' and 'completed' look the same to the reader.
 */
const DISPATCH_STATUSES: Record<string, StatusLook> = {
  ok: { label: 'Успешно', tone: 'success' },
  completed: { label: 'Успешно', tone: 'success' },
  partial: { label: 'Частично', tone: 'warning' },
  failed: { label: 'Ошибка', tone: 'danger' },
  running: { label: 'Идёт рассылка', tone: 'info' },
  cancelled: { label: 'Остановлена', tone: 'neutral' },
};

/**
 * Kept apart from the mailings because a shared key may read differently: 'cancelled' is a stopped
 * mailing there, but an unsent letter here.
 */
const LETTER_STATUSES: Record<string, StatusLook> = {
  sent: { label: 'Отправлено', tone: 'success' },
  failed: { label: 'Ошибка', tone: 'danger' },
  skipped_unsubscribed: { label: 'Отписка', tone: 'warning' },
  cancelled: { label: 'Не отправлено', tone: 'neutral' },
  pending: { label: 'В очереди', tone: 'info' },
};

/**
 * An unknown status is shown as it came, and an empty one as a dash.
 */
const lookOf = (looks: Record<string, StatusLook>, status: string): StatusLook =>
  looks[status] ?? { label: status || '—', tone: 'default' };

export const dispatchStatusLook = (status: string) => lookOf(DISPATCH_STATUSES, status);
export const letterStatusLook = (status: string) => lookOf(LETTER_STATUSES, status);

/** "09.03.2026 — 15.03.2026" */
export function formatSummaryPeriod({ dateFrom, dateTo }: DateRange): string {
  return `${getDateInfo(dateFrom).text} — ${getDateInfo(dateTo).text}`;
}

/**
 * Zero counts as empty too: 0 gives "—", while the string "0" stays.
 */
export const orDash = (value: string | number): string | number => value || '—';
