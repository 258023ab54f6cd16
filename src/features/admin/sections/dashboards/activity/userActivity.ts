/*
 * Fetches the activity report and turns the loosely typed answer into a strict shape that the view
 * can use without further checks. The fetch hands the answer to the reader, which replaces missing
 * texts and counts with empty strings and zeros and also settles the order of users and their
 * sections. Only a missing summary makes the whole answer unusable, and the fetch turns that into
 * an error. The helpers for labels, days and event texts serve the display.
 */
import { isoDate } from '@/lib/dates/calendar';
import type { DateRange } from '@/lib/dates/periods';
import { unexplainedText } from '@/lib/http/errorTexts';
import { russianOrder } from '@/lib/lists/sorting';
import { readInstantMs } from '@/lib/wire/instants';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../../adminRequest';

const APP_SECTION_LABELS: Readonly<Record<string, string>> = {
  cargo: 'Грузы',
  dashboard: 'Дашборд',
  home: 'Главная',
  docs: 'Документы',
  expense_requests: 'Заявки на расходы',
  profile: 'Профиль',
  wildberries: 'Wildberries',
};

/**
 * An id that has no label yet is shown as it is, so a new section needs no change here to appear.
 * An empty id stays empty.
 */
export const appSectionLabel = (id: string): string => APP_SECTION_LABELS[id] ?? id;

interface ActivitySummary {
  distinct_users: number;
  total_logins: number;
  total_ui_opens: number;
  expense_requests_created: number;
  claims_created: number;
  /** Placed through the form for new orders, on their way to the accounting system. */
  pending_orders_created: number;
}

export interface UserActivity {
  login: string;
  full_name: string;
  company_name: string;
  logins: number;
  /** How often each section was opened. */
  ui_sections: readonly (readonly [section: string, count: number])[];
  expense_requests: number;
  claims: number;
  pending_orders: number;
  /** In milliseconds; null for never. */
  last_event_at: number | null;
}

/**
 * One entry of the journal; created_at is null when the answer has no readable moment, and section
 * is empty for events without one.
 */
export interface AppEvent {
  login: string;
  created_at: number | null;
  event_type: string;
  section: string;
}

export interface UserActivityReport {
  period: { from: string; to: string };
  summary: ActivitySummary;
  /** Who came last stands first. */
  by_user: UserActivity[];
  recent_events: AppEvent[];
}

export async function fetchUserActivityReport(token: string, { dateFrom, dateTo }: DateRange) {
  const answer = await adminRequest(token, '/api/admin-user-activity-report', {
    query: { from: dateFrom, to: dateTo },
    // The server's own words win if there are any. An empty error text is falsy and gives way to
    // the text made from the status.
    failure: (body, { status }) => (isRecord(body) && asText(body.error)) || unexplainedText(status, 'Ошибка'),
  });
  const report = readUserActivityReport(answer);
  // An answer can succeed and still be no report. Throwing lets callers handle it like any failed
  // request.
  if (!report) throw new Error('Не удалось загрузить отчёт');
  return report;
}

/** Null for what is no report. */
export function readUserActivityReport({ period, summary, ...answer }: WireRecord): UserActivityReport | null {
  if (!isRecord(summary)) return null;
  // A missing period leaves both ends undefined, and asText below makes them empty strings; the
  // rest of the report is still read.
  const { from, to } = isRecord(period) ? period : {};
  return {
    period: { from: asText(from), to: asText(to) },
    summary: {
      distinct_users: countOf(summary.distinct_users),
      total_logins: countOf(summary.total_logins),
      total_ui_opens: countOf(summary.total_ui_opens),
      expense_requests_created: countOf(summary.expense_requests_created),
      claims_created: countOf(summary.claims_created),
      pending_orders_created: countOf(summary.pending_orders_created),
    },
    by_user: rowsOf(answer, ['by_user']).map(readUser).sort(latestFirst),
    recent_events: rowsOf(answer, ['recent_events']).map(({ login, created_at, event_type, meta }) => ({
      login: asText(login),
      created_at: readInstantMs(created_at),
      event_type: asText(event_type),
      section: isRecord(meta) ? asText(meta.section) : '',
    })),
  };
}

function readUser(row: WireRecord): UserActivity {
  // Anything but an object counts as no sections. Below, the most opened come first, and equal
  // counts keep their order because the sort is stable.
  const sections = Object.entries(isRecord(row.ui_sections) ? row.ui_sections : {});
  return {
    login: asText(row.login),
    full_name: asText(row.full_name),
    company_name: asText(row.company_name),
    logins: countOf(row.logins),
    ui_sections: sections
      .map(([section, count]) => [section, countOf(count)] as const)
      .sort(([, one], [, other]) => other - one),
    expense_requests: countOf(row.expense_requests),
    claims: countOf(row.claims),
    pending_orders: countOf(row.pending_orders),
    last_event_at: readInstantMs(row.last_event_at),
  };
}

/**
 * What cannot be read as a number becomes 0, so the view never has to tell a missing count from
 * none.
 */
const countOf = (value: unknown): number => readNumber(value) ?? 0;

function latestFirst(one: UserActivity, other: UserActivity): number {
  // Null counts as 0, the start of 1970, and so falls behind any later moment. Equal moments give
  // a difference of 0, which is falsy, and the logins decide: two users who never came stand in
  // Russian alphabetical order.
  return (other.last_event_at ?? 0) - (one.last_event_at ?? 0) || russianOrder()(one.login, other.login);
}

/** The local day of a moment, "" for none. */
export const dayOf = (moment: number | null): string => (moment === null ? '' : isoDate(new Date(moment)));

export function eventText({ event_type, section }: AppEvent): string {
  if (event_type === 'app_login') return 'Вход в приложение';
  // An empty section passes through the label unchanged, so || and not ?? is needed to reach the
  // dash.
  if (event_type === 'ui_section') return `Раздел: ${appSectionLabel(section) || '—'}`;
  // An unknown type is shown by its raw name instead of being hidden.
  return event_type;
}
