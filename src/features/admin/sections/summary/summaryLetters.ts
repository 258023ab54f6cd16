import type { AuthRecord } from '@/lib/accounts/types';
import { type DateRange, dayFromToday } from '@/lib/dates/periods';
import { asText } from '@/lib/wire/record';
import type { LastSummarySend } from './lastSummarySend';
import { askSummary } from './summaryApi';

export const SUMMARY_EMAIL_TYPES = [
  { id: 'weekly_summary', label: 'Еженедельная сводка', group: 'Сводка' },
  { id: 'daily_summary', label: 'Ежедневная сводка', group: 'Сводка' },
  { id: 'accepted', label: 'Перевозка принята', group: 'Перевозки' },
  { id: 'in_transit', label: 'Перевозка в пути', group: 'Перевозки' },
  { id: 'delivered', label: 'Перевозка доставлена', group: 'Перевозки' },
  { id: 'bill_created', label: 'Создан счёт', group: 'Документы' },
  { id: 'bill_paid', label: 'Счёт оплачен', group: 'Документы' },
] as const;

export const SUMMARY_EMAIL_TYPE_GROUPS = ['Сводка', 'Перевозки', 'Документы'] as const;

export type SummaryEmailType = (typeof SUMMARY_EMAIL_TYPES)[number]['id'];

/** Everything that decides what a letter says and who gets it. */
export interface SummaryLetter extends LastSummarySend {
  emailType: SummaryEmailType;
}

export async function previewLetter(auth: AuthRecord, letter: SummaryLetter) {
  const { html, subject } = await askSummary(auth, 'preview', { ...letter });
  if (typeof html !== 'string' || !html) throw new Error('Сервер не прислал письмо');
  return { html, subject: asText(subject) };
}

/** Gives the address that the letter went to. */
export async function sendLetter(auth: AuthRecord, letter: SummaryLetter): Promise<string> {
  const { sentTo } = await askSummary(auth, 'send', { ...letter });
  return asText(sentTo) || letter.targetLogin;
}

/** The last week that is over, from Monday to Sunday. A Sunday still belongs to the current one. */
export function previousWeekRange(): DateRange {
  const sinceMonday = (new Date().getDay() + 6) % 7;
  return { dateFrom: dayFromToday(-sinceMonday - 7), dateTo: dayFromToday(-sinceMonday - 1) };
}
