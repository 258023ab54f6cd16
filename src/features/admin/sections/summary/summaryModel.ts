/*
 * Reads what the back end tells of mailings into records that can be shown without checking each
 * field again. Running jobs and journal entries both pass through `normalizeSendJob`, so their
 * totals and percentages follow the same rules; a letter of a mailing likewise builds on
 * `readRecipient`. Missing counts become 0, missing lists become empty and an incomplete period
 * becomes null. The figures about recipients are counted from rows that have already been read.
 */
import type { DateRange } from '@/lib/dates/periods';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';

/** How far a mailing has come. */
export interface SummarySendJob {
  status: string;
  trigger: string;
  /** How many recipients are done with. */
  cursor: number;
  sent: number;
  failed: number;
  skippedUnsubscribed: number;
  total: number;
  progressPct: number;
}

/**
 * Missing and negative counts both become 0, so -5 never reaches a progress bar.
 */
const countOf = (value: unknown): number => Math.max(0, readNumber(value) ?? 0);

/** Completes a job: not every answer has counted everything. */
export function normalizeSendJob(job: WireRecord): SummarySendJob {
  // A total that was told wins, even 0; the length of the list steps in when there is none. Two
  // recipients without a total give 2.
  const total = readNumber(job.total) ?? (Array.isArray(job.recipients) ? job.recipients.length : 0);
  const cursor = countOf(job.cursor);
  // 5 of 40 is 12.5 and rounds to 13. A cursor past the total, such as 3 of 2, is held at 100, and
  // a total of 0 gives 0 instead of a division by zero. It counts when the answer brings no
  // percentage of its own.
  const counted = total > 0 ? Math.min(100, Math.round((cursor / total) * 100)) : 0;
  return {
    status: asText(job.status),
    trigger: asText(job.trigger),
    cursor,
    sent: countOf(job.sent),
    failed: countOf(job.failed),
    skippedUnsubscribed: countOf(job.skippedUnsubscribed),
    total,
    progressPct: readNumber(job.progressPct) ?? counted,
  };
}

/** The job of an answer while letters go out, else null. */
export function readRunningJob(value: unknown): SummarySendJob | null {
  // The status must be exactly 'running'; a job that is described with any other status counts as
  // none.
  return isRecord(value) && value.status === 'running' ? normalizeSendJob(value) : null;
}

/** One entry of the journal of mailings. */
export interface SummaryDispatchLog extends SummarySendJob {
  id: string;
  startedAt: string;
  isRunning: boolean;
  period: DateRange | null;
  /** Letters opened at least once, and how often all of them were. */
  trackingOpenedEmails: number;
  trackingOpens: number;
  trackingClickedEmails: number;
  trackingClicks: number;
  uniqueUsers: number;
  uniqueCompanies: number;
  reasonBreakdown: { acceptance: number; delivery: number; unpaid: number };
  errors: readonly { targetLogin: string; inn: string; error: string }[];
}

export function readDispatchLog(row: WireRecord): SummaryDispatchLog {
  const reasons = isRecord(row.reasonBreakdown) ? row.reasonBreakdown : {};
  // The journal calls the cursor `cursorPos` and the total `recipientsTotal`. Both are renamed
  // after the spread of the row, so they also override a `cursor` or `total` that the row may
  // carry.
  return {
    ...normalizeSendJob({ ...row, cursor: row.cursorPos, total: row.recipientsTotal }),
    id: asText(row.id),
    startedAt: asText(row.startedAt),
    isRunning: row.isRunning === true,
    period: readSummaryPeriod(row.period),
    trackingOpenedEmails: countOf(row.trackingOpenedEmails),
    trackingOpens: countOf(row.trackingOpens),
    trackingClickedEmails: countOf(row.trackingClickedEmails),
    trackingClicks: countOf(row.trackingClicks),
    uniqueUsers: countOf(row.uniqueUsers),
    uniqueCompanies: countOf(row.uniqueCompanies),
    reasonBreakdown: {
      acceptance: countOf(reasons.acceptance),
      delivery: countOf(reasons.delivery),
      unpaid: countOf(reasons.unpaid),
    },
    errors: rowsOf(row.errors).map(({ targetLogin, inn, error }) => ({
      targetLogin: asText(targetLogin),
      inn: asText(inn),
      error: asText(error),
    })),
  };
}

/** Null unless both days are there. */
export function readSummaryPeriod(value: unknown): DateRange | null {
  if (!isRecord(value)) return null;
  // One day alone is no period: with `dateFrom` but no `dateTo` the result is null, and callers
  // fall back to a period of their own.
  const period = { dateFrom: asText(value.dateFrom), dateTo: asText(value.dateTo) };
  return period.dateFrom && period.dateTo ? period : null;
}

/** Who gets a letter, and why. */
export interface SummaryRecipient {
  /** The portal login, which is the address. */
  targetLogin: string;
  companyName: string;
  inn: string;
  /** In the back end's words, such as "приёмки". */
  reasons: readonly string[];
}

export function readRecipient({ targetLogin, companyName, inn, reasons }: WireRecord): SummaryRecipient {
  return {
    targetLogin: asText(targetLogin),
    companyName: asText(companyName),
    inn: asText(inn),
    reasons: Array.isArray(reasons) ? reasons.map(asText) : [],
  };
}

export function recipientFigures(recipients: readonly SummaryRecipient[]) {
  // Counts entries of the list, not users. Somebody with reasons for both acceptance and delivery
  // counts in each, so the three figures can add up to more than the list holds. The patterns have
  // no `g` flag, which would make `test` remember its place from one text to the next.
  const because = (reason: RegExp) =>
    recipients.filter(({ reasons }) => reasons.some((text) => reason.test(text))).length;
  // Logins that differ in case alone are one user. Two entries for the same login with different
  // `inn` values give one user and two companies.
  return {
    users: new Set(recipients.map(({ targetLogin }) => targetLogin.toLowerCase())).size,
    companies: new Set(recipients.map(({ inn }) => inn)).size,
    acceptance: because(/приём/i),
    delivery: because(/достав/i),
    unpaid: because(/сч[её]т/i),
  };
}

/** One letter of a mailing. */
export interface SummaryDispatchRecipient extends SummaryRecipient {
  id: string;
  status: string;
  openCount: number;
  clickCount: number;
  error: string;
}

/**
 * The place in the list stands in for a missing id. It tells rows apart within one list, but names
 * another letter as soon as the order changes.
 */
export function readDispatchRecipient(row: WireRecord, place: number): SummaryDispatchRecipient {
  return {
    ...readRecipient(row),
    id: asText(row.id) || `${place}`,
    status: asText(row.status),
    openCount: countOf(row.openCount),
    clickCount: countOf(row.clickCount),
    error: asText(row.error),
  };
}
