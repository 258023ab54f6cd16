import { readPlainNumber } from '@/lib/wire/numbers';
import { isRecord, type WireRecord } from '@/lib/wire/record';

export const SCHEDULES = [
  { value: 'weekly', label: 'Раз в неделю' },
  { value: 'biweekly', label: 'Раз в 2 недели' },
  { value: 'monthly', label: 'Раз в месяц' },
] as const;

export const PERIOD_MODES = [
  { value: 'prev_week', label: 'Прошлая неделя' },
  { value: 'prev_month', label: 'Прошлый месяц' },
  { value: 'custom_days', label: 'Последние N дней' },
] as const;

/** What makes a customer a recipient. */
export const CRITERIA = [
  { key: 'acceptance', label: 'Приёмки' },
  { key: 'delivery', label: 'Доставки' },
  { key: 'unpaid_invoices', label: 'Неоплаченные счета' },
] as const;

/** Fields and choices in the words of the form. */
export const RULE_WORDINGS: Readonly<Record<string, string>> = {
  enabled: 'Автоотправка включена',
  schedule: 'Как часто',
  periodMode: 'Период в письме',
  periodDays: 'Дней',
  criteria: '',
  ...Object.fromEntries([...SCHEDULES, ...PERIOD_MODES].map(({ value, label }) => [value, label])),
  ...Object.fromEntries(CRITERIA.map(({ key, label }) => [key, label])),
};

/** By which the back end starts mailings, picks recipients and writes their letters. */
export interface SummaryRules {
  /** Mailings start by themselves. */
  enabled: boolean;
  schedule: (typeof SCHEDULES)[number]['value'];
  periodMode: (typeof PERIOD_MODES)[number]['value'];
  /** 1 to 90; counts with `custom_days` only. */
  periodDays: number;
  criteria: Readonly<Record<(typeof CRITERIA)[number]['key'], boolean>>;
}

/** What the back end holds, or the usual rules in place of what it lacks. */
export function readSummaryRules({ enabled, schedule, periodMode, periodDays, criteria }: WireRecord): SummaryRules {
  const counts = (key: string) => !isRecord(criteria) || criteria[key] !== false;
  return {
    enabled: Boolean(enabled),
    schedule: SCHEDULES.find((option) => option.value === schedule)?.value ?? 'weekly',
    periodMode: PERIOD_MODES.find((option) => option.value === periodMode)?.value ?? 'prev_week',
    periodDays: limitDays(periodDays),
    criteria: {
      acceptance: counts('acceptance'),
      delivery: counts('delivery'),
      unpaid_invoices: counts('unpaid_invoices'),
    },
  };
}

const USUAL_DAYS = 7;
const MOST_DAYS = 90;

/** The number of days that was typed, within its limits; a week when there is none. */
export function limitDays(typed: unknown): number {
  const days = Math.trunc(readPlainNumber(typed) ?? 0);
  return days === 0 ? USUAL_DAYS : Math.min(Math.max(days, 1), MOST_DAYS);
}

/** Rules are compared by what they say: each answer brings a new record of them. */
export function sameRules(one: SummaryRules | null, other: SummaryRules | null): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}

/** Whether both give the same recipients and letters. */
export function selectSame(one: SummaryRules, other: SummaryRules): boolean {
  const selection = ({ periodMode, periodDays, criteria }: SummaryRules) =>
    JSON.stringify([periodMode, periodMode === 'custom_days' && periodDays, criteria]);
  return selection(one) === selection(other);
}
