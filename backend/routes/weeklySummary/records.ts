import type { Period } from '../../access';

/** Why a customer gets a summary. */
export type Reason = 'acceptance' | 'delivery' | 'unpaid_invoices';

export const REASON_TEXTS: Record<Reason, string> = {
  acceptance: 'приёмки',
  delivery: 'доставки',
  unpaid_invoices: 'неоплаченные счета',
};

export const SCHEDULES = ['weekly', 'biweekly', 'monthly'] as const;
export const PERIOD_MODES = ['prev_week', 'prev_month', 'custom_days'] as const;

/** By which the letters go out, by themselves or when an administrator starts them. */
export interface MailingRules {
  enabled: boolean;
  schedule: (typeof SCHEDULES)[number];
  periodMode: (typeof PERIOD_MODES)[number];
  periodDays: number;
  criteria: Record<Reason, boolean>;
}

export interface Recipient {
  login: string;
  company: { inn: string; name: string };
  reasons: readonly Reason[];
}

export interface Letter extends Recipient {
  status: 'pending' | 'sent' | 'failed' | 'skipped_unsubscribed' | 'cancelled';
  opens: number;
  clicks: number;
  /** The day on which it went out, in Moscow. */
  sentOn?: string;
  error?: string;
}

/** One run, to all its recipients. */
export interface Mailing {
  id: number;
  startedAt: string;
  trigger: 'manual' | 'cron';
  status: 'running' | 'ok' | 'completed' | 'partial' | 'failed' | 'cancelled';
  period: Period;
  letters: readonly Letter[];
  /** From before the letters were kept one by one. */
  withoutDetails?: boolean;
}
