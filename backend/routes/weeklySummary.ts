/*
 * Answers the administrators' requests about summary letters. A POST names its action in the body,
 * and a table maps that name to a function; GET /companies gives the same directory as the users
 * action. The saved rules and the store of mailings live in the closure of one call, so the
 * actions share them. A mailing is begun by cron_run, moved on by repeated cron_continue calls and
 * ended early by cron_stop; nothing here moves it by a timer.
 */
import { type Context, Hono } from 'hono';
import { readPlainNumber } from '@/lib/wire/numbers';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { requirePermission, signedIn, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import { findLogin, type Login } from '../sample/logins';
import type { Sample } from '../sample/sample';
import { writeLetter } from './weeklySummary/letters';
import {
  countsOf,
  createMailings,
  jobRow,
  journalRow,
  letterRow,
  MAILBOX_FAILURE,
  periodFields,
  recipientRow,
} from './weeklySummary/mailings';
import { findRecipients, periodOf, previousWeek, refusesLetters } from './weeklySummary/recipients';
import { type Mailing, type MailingRules, PERIOD_MODES, SCHEDULES } from './weeklySummary/records';

/**
 * In force until the first cron_save, which puts another object in their place instead of changing
 * this one.
 */
const FIRST_RULES: MailingRules = {
  enabled: true,
  schedule: 'weekly',
  periodMode: 'prev_week',
  periodDays: 7,
  criteria: { acceptance: true, delivery: true, unpaid_invoices: true },
};

/** Summaries by e-mail. Administrators ask with their login and password, not with the console's token. */
export default function weeklySummaryRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const mailings = createMailings(sample);
  let rules = FIRST_RULES;

  // The saved rules plus the outcome of the newest mailing that is no longer running. With 17
  // letters sent out of 20 the status reads "отправлено 17 из 20". Before any mailing has ended,
  // both lastRun fields are left out.
  const cronConfig = () => {
    const last = mailings.newestFirst().find(({ status }) => status !== 'running');
    const { sent = 0 } = last ? countsOf(last) : {};
    return {
      ...rules,
      ...(last && { lastRunAt: last.startedAt, lastRunStatus: `отправлено ${sent} из ${last.letters.length}` }),
    };
  };
  // Meant to be spread into larger answers: sendJob is absent, not null, when nothing runs.
  const runningJob = () => {
    const mailing = mailings.running();
    return { jobRunning: mailing !== undefined, ...(mailing && { sendJob: jobRow(mailing) }) };
  };
  // The filter hands sort a new array, so sorting by login leaves the store's own order alone. The
  // default period is the previous week even when the saved rules name another mode.
  const directory = () => ({
    users: sample.logins
      .newestFirst()
      .filter(isActiveUser)
      .sort((a, b) => (a.login < b.login ? -1 : 1))
      .map(userRow),
    customers: sample.customers.map(({ inn, customer_name }) => ({ inn, name: customer_name })),
    cronConfig: cronConfig(),
    ...runningJob(),
    defaultPeriod: periodFields({ period: previousWeek(sample.clock()) }),
  });
  const totals = (mailing: Mailing) => ({ ...countsOf(mailing), recipients: mailing.letters.length });

  const actions: Record<string, (body: WireRecord) => object> = {
    users: directory,
    preview: (body) => writeLetter(sample, body),
    send: (body) => ({ sentTo: sendOne(sample, body) }),
    cron_get: () => {
      const mailing = mailings.running();
      return { cronConfig: cronConfig(), ...runningJob(), ...(mailing && { activeLog: journalRow(mailing) }) };
    },
    // readRules throws before the assignment, so a refused form leaves the old rules in force. A
    // mailing under way keeps the letters it began with.
    cron_save: ({ cron }) => {
      rules = readRules(cron);
      return { cronConfig: cronConfig() };
    },
    // Tries out the rules from the form without saving them. Users who already got a letter today
    // are still counted here, while a real start leaves them out, so the two numbers can differ.
    cron_recipients: ({ cron }) => {
      const wanted = readRules(cron);
      const period = periodOf(wanted, sample.clock());
      const recipients = findRecipients(sample, wanted, period).map(recipientRow);
      return { recipients, count: recipients.length, period: periodFields({ period }) };
    },
    cron_logs: ({ limit }) => ({
      logs: mailings
        .newestFirst()
        .slice(0, readPlainNumber(limit) ?? 40)
        .map(journalRow),
    }),
    // An unknown mailing and one kept without details both give an empty list, not an error.
    cron_dispatch_recipients: ({ logId }) => {
      const mailing = mailings.find(logId);
      return { recipients: mailing && !mailing.withoutDetails ? mailing.letters.map(letterRow) : [] };
    },
    // The start has to come first: runningJob then already sees the new mailing. If one was under
    // way, the totals are those of that one.
    cron_run: () => ({ ...totals(mailings.start(rules)), ...runningJob() }),
    // After the last portion nothing is running any more, so the answer turns to jobRunning false.
    cron_continue: () => {
      mailings.sendPortion();
      return runningJob();
    },
    cron_stop: () => {
      const stopped = mailings.stop();
      return stopped ? { ok: true, ...totals(stopped) } : { ok: false, message: 'Рассылка уже завершена' };
    },
  };

  // The lists of invoices and shipments hand over what names an action.
  routes.on('POST', ['/admin-weekly-summary', '/invoices', '/perevozki'], async (c: Context) => {
    // The login and password are in the body, so it is read before anything is checked. The
    // permission comes before the action, so others don't learn which actions exist.
    const body = await readBody(c);
    requireAdministrator(signedIn(sample, body));
    const action = asText(body.action);
    // A plain lookup would also find inherited names: "toString" would give a function and be run
    // as an action.
    const run = Object.hasOwn(actions, action) ? actions[action] : undefined;
    if (!run) throw new ApiError(400, 'Неизвестное действие');
    return c.json(run(body));
  });

  // A GET carries no body, so the login comes in the headers.
  routes.get('/companies', (c) => {
    requireAdministrator(signedInByHeaders(sample, c));
    return c.json(directory());
  });

  return routes;
}

function requireAdministrator(account: Login): void {
  requirePermission(account, 'cms_access');
}

/**
 * A login without the active field counts as active; an explicit false shuts it out.
 */
function isActiveUser({ kind, active }: Login): boolean {
  return kind === 'user' && active !== false;
}

function userRow({ id, login, companies, accessAllInns }: Login): WireRecord {
  return {
    id,
    login,
    company_name: companies[0]?.name ?? '',
    access_all_inns: accessAllInns === true,
    companies,
  };
}

/**
 * Strict about the days, lenient about the rest. A missing periodDays becomes 0 and is refused,
 * even for a mode that doesn't use it. An unknown schedule or mode falls back to the first rules'
 * value, and a criterion is on for a literal true, not for "true" or 1.
 */
function readRules(cron: unknown): MailingRules {
  if (!isRecord(cron)) throw new ApiError(400, 'Нет правил рассылки');
  const criteria = isRecord(cron.criteria) ? cron.criteria : {};
  const periodDays = readPlainNumber(cron.periodDays) ?? 0;
  if (periodDays < 1 || periodDays > 90) throw new ApiError(400, 'Период: от 1 до 90 дней');
  return {
    enabled: cron.enabled === true,
    schedule: SCHEDULES.find((schedule) => schedule === cron.schedule) ?? 'weekly',
    periodMode: PERIOD_MODES.find((mode) => mode === cron.periodMode) ?? 'prev_week',
    periodDays,
    criteria: {
      acceptance: criteria.acceptance === true,
      delivery: criteria.delivery === true,
      unpaid_invoices: criteria.unpaid_invoices === true,
    },
  };
}

/** Gives the address that the letter went to. */
function sendOne(sample: Sample, body: WireRecord): string {
  const user = findLogin(sample.logins, asText(body.targetLogin));
  if (!user) throw new ApiError(404, 'Пользователь не найден');
  // Called for its checks: an unknown type or a bad period ends in a 400 before the user's refusal
  // is looked at.
  writeLetter(sample, body);
  if (refusesLetters(sample, user.login, asText(body.emailType)))
    throw new ApiError(409, 'Пользователь отключил это уведомление в профиле');
  if (user.trouble === 'mail') throw new ApiError(502, `Письмо не отправлено: ${MAILBOX_FAILURE}`);
  return user.login;
}
