/*
 * Puts the mailing's actions to the back end through `askSummary` and turns each loose answer into
 * typed records with the readers of the model and the rules. Status, rules, recipients and journal
 * are asked for in the default order of endpoints, while starting, continuing and stopping share
 * `askJob`, which passes the order meant for jobs. No state is kept between calls. When
 * `askSummary` rejects, the rejection reaches the caller unchanged.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import type { DateRange } from '@/lib/dates/periods';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { askSummary, SUMMARY_JOB_ENDPOINTS } from './summaryApi';
import {
  readDispatchLog,
  readDispatchRecipient,
  readRecipient,
  readRunningJob,
  readSummaryPeriod,
  type SummaryDispatchLog,
  type SummaryDispatchRecipient,
  type SummaryRecipient,
  type SummarySendJob,
} from './summaryModel';
import { readSummaryRules, type SummaryRules } from './summaryRules';

/** What the back end holds of the automatic mailing. */
export interface SummaryCronConfig {
  rules: SummaryRules;
  lastRunAt: string;
  lastRunStatus: string;
}

/**
 * An empty record is valid input: it gives rules that are switched off, weekly, about the previous
 * week and with every criterion on.
 */
const readCronConfig = (config: WireRecord): SummaryCronConfig => ({
  rules: readSummaryRules(config),
  lastRunAt: asText(config.lastRunAt),
  lastRunStatus: asText(config.lastRunStatus),
});

/** Stands for the first rules, until somebody has saved some. */
export const NO_STORED_CONFIG = readCronConfig({});

export interface SummaryStatus {
  config: SummaryCronConfig | null;
  /** Null when no letters go out, undefined when the answer doesn't tell. */
  job: SummarySendJob | null | undefined;
}

export function readSummaryStatus({ cronConfig, sendJob }: WireRecord): SummaryStatus {
  // A job at the top of the answer wins over the one inside `cronConfig`; a null at the top falls
  // through to it as well.
  const job = sendJob ?? (isRecord(cronConfig) ? cronConfig.sendJob : undefined);
  // Null and undefined differ for whoever applies the status: a job with any status but 'running'
  // gives null and ends the mailing on screen, while an answer without a job gives undefined and
  // leaves the known one alone.
  return {
    config: isRecord(cronConfig) ? readCronConfig(cronConfig) : null,
    job: job ? readRunningJob(job) : undefined,
  };
}

export async function fetchSummaryStatus(auth: AuthRecord) {
  const answer = await askSummary(auth, 'cron_get');
  return {
    ...readSummaryStatus(answer),
    activeLog: isRecord(answer.activeLog) ? readDispatchLog(answer.activeLog) : null,
  };
}

export async function saveSummaryCron(auth: AuthRecord, cron: SummaryRules): Promise<SummaryStatus> {
  return readSummaryStatus(await askSummary(auth, 'cron_save', { cron }));
}

export interface SummarySelection {
  recipients: readonly SummaryRecipient[];
  period: DateRange | null;
  count: number;
}

/** Who would get a letter by these rules, saved or not. */
export async function fetchSummaryRecipients(auth: AuthRecord, cron: SummaryRules): Promise<SummarySelection> {
  const { recipients, period, count } = await askSummary(auth, 'cron_recipients', { cron });
  // `count` is the back end's own figure and not the length of the rows, so the two may differ;
  // without a number it is 0.
  return {
    recipients: rowsOf(recipients).map(readRecipient),
    period: readSummaryPeriod(period),
    count: readNumber(count) ?? 0,
  };
}

const MOST_LOGS = 40;

export async function fetchSummaryLogs(auth: AuthRecord): Promise<SummaryDispatchLog[]> {
  const { logs } = await askSummary(auth, 'cron_logs', { limit: MOST_LOGS });
  return rowsOf(logs).map(readDispatchLog);
}

export async function fetchDispatchRecipients(auth: AuthRecord, logId: string): Promise<SummaryDispatchRecipient[]> {
  const { recipients } = await askSummary(auth, 'cron_dispatch_recipients', { logId });
  // `map` also hands over the place of the row, which becomes the id of a row that has none.
  return rowsOf(recipients).map(readDispatchRecipient);
}

interface JobAnswer {
  job: SummarySendJob | null | undefined;
  /** Letters go out, or may still do so. */
  isRunning: boolean;
  sent: number;
  failed: number;
  recipients: number;
  ok: boolean;
  message: string;
}

async function askJob(auth: AuthRecord, action: 'cron_run' | 'cron_continue' | 'cron_stop'): Promise<JobAnswer> {
  const answer = await askSummary(auth, action, {}, SUMMARY_JOB_ENDPOINTS);
  const { job } = readSummaryStatus(answer);
  // An answer can say `jobRunning` without describing the job: then `isRunning` is true while
  // `job` is undefined, and callers must look at both before they take the mailing for ended.
  return {
    job,
    isRunning: answer.jobRunning === true || Boolean(job),
    sent: readNumber(answer.sent) ?? 0,
    failed: readNumber(answer.failed) ?? 0,
    recipients: readNumber(answer.recipients) ?? 0,
    ok: answer.ok === true,
    message: asText(answer.message),
  };
}

/** Sends to everybody whom the saved rules select. */
export const startMailing = (auth: AuthRecord) => askJob(auth, 'cron_run');
/** Has the next letters of a running mailing sent. */
export const continueMailing = (auth: AuthRecord) => askJob(auth, 'cron_continue');
export const stopMailing = (auth: AuthRecord) => askJob(auth, 'cron_stop');
