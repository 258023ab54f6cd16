/*
 * Reports who used the portal between two days and what for, in total and by login. The events
 * come from a journal made up by buildJournal out of HABITS, while expense requests are taken from
 * the sample's own records. The handler filters both to the period, joins them by login and
 * counts. It relies on the journal being sorted newest first, both for the last event of a person
 * and for the recent events.
 */
import { Hono } from 'hono';
import { moscowDay } from '@/lib/dates/periods';
import type { WireRecord } from '@/lib/wire/record';
import { DAY } from '../../access';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError } from '../../request';
import { SAMPLE_LOGINS, type SampleLogin } from '../../sample/logins';
import { once } from '../../sample/once';
import { createRandom } from '../../sample/random';
import type { Sample } from '../../sample/sample';

/**
 * One step of a visit. meta is present for opened sections, where it names the section, and absent
 * otherwise.
 */
interface AppEvent {
  login: string;
  created_at: string;
  event_type: string;
  meta?: WireRecord;
}

/**
 * Days the journal reaches back, today included as day 0.
 */
const DAYS = 60;
const RECENT = 40;

/** Who comes how often (of ten days), and what they open. The first has a client that does not tell yet. */
const HABITS: readonly (readonly [SampleLogin, days: number, sections: readonly string[]])[] = [
  [SAMPLE_LOGINS.oneCompany, 4, []],
  [SAMPLE_LOGINS.twoCompanies, 8, ['cargo', 'cargo', 'docs', 'home']],
  [SAMPLE_LOGINS.user, 6, ['cargo', 'docs', 'profile']],
  [SAMPLE_LOGINS.staff, 9, ['dashboard', 'dashboard', 'cargo', 'expense_requests', 'docs', 'returns']],
  [SAMPLE_LOGINS.driver, 7, ['home', 'profile']],
  [SAMPLE_LOGINS.marketplace, 3, ['wildberries']],
];
/** Now and then customers also do more than look. */
const DEEDS = ['claim_created', 'pending_order_created', 'password_changed'] as const;

/** Who uses the portal, and for what. */
export default function userActivityRoutes({ now, staff, expenses }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const journal = once(() => buildJournal(now));

  routes.get('/admin-user-activity-report', (c) => {
    requireSuperAdmin(c);
    const { from = '', to = '' } = c.req.query();
    if (!DAY.test(from) || !DAY.test(to)) throw new ApiError(400, 'Укажите период: обе даты');
    // Plain text comparison works because year, month and day stand in that order with leading
    // zeros.
    if (from > to) throw new ApiError(400, 'Начало периода позже его конца');
    const isWithin = (moment: string) => {
      // Both ends of the period count. The day is the Moscow one: an event at 22:30 UTC on 4 March
      // belongs to 5 March.
      const day = moscowDay(new Date(moment));
      return from <= day && day <= to;
    };
    const events = journal().filter(({ created_at }) => isWithin(created_at));
    const filed = expenses.newestFirst().filter(({ createdAt }) => isWithin(createdAt));
    const people = staff.employees.newestFirst();
    // Logins come from both sources, so someone who filed an expense request without any event in
    // the journal still gets a row.
    const logins = new Set([...events, ...filed].map(({ login }) => login));
    const by_user = [...logins].map((login) => {
      const own = events.filter((event) => event.login === login);
      const count = (type: string) => own.filter(({ event_type }) => event_type === type).length;
      const ui_sections: Record<string, number> = {};
      for (const { meta } of own) {
        // Events without a section, such as logins, are passed over; three openings of cargo give
        // a count of 3.
        if (meta?.section) ui_sections[String(meta.section)] = (ui_sections[String(meta.section)] ?? 0) + 1;
      }
      // Gaps differ by field: a login not found among the staff has an empty full_name, one not in
      // HABITS has a null company_name, and one without events has a null last_event_at.
      return {
        login,
        full_name: people.find((person) => person.login === login)?.full_name ?? '',
        company_name: HABITS.find(([known]) => known.login === login)?.[0].companies[0]?.name ?? null,
        logins: count('app_login'),
        ui_sections,
        expense_requests: filed.filter((expense) => expense.login === login).length,
        claims: count('claim_created'),
        pending_orders: count('pending_order_created'),
        last_event_at: own[0]?.created_at ?? null,
      };
    });
    const total = (type: string) => events.filter(({ event_type }) => event_type === type).length;
    return c.json({
      period: { from, to },
      summary: {
        distinct_users: by_user.length,
        total_logins: total('app_login'),
        total_ui_opens: total('ui_section'),
        expense_requests_created: filed.length,
        claims_created: total('claim_created'),
        pending_orders_created: total('pending_order_created'),
      },
      by_user,
      recent_events: events.slice(0, RECENT),
    });
  });

  return routes;
}

/** The newest first. */
function buildJournal(now: Date): AppEvent[] {
  // A single generator serves the whole journal, so a new habit or one more draw shifts everything
  // drawn after it.
  const random = createRandom(1608);
  const events: AppEvent[] = [];
  for (let daysAgo = 0; daysAgo < DAYS; daysAgo += 1) {
    for (const [{ login }, days, sections] of HABITS) {
      // The number of days out of ten becomes a daily chance: 4 gives 0.4, or about 24 visits in
      // 60 days.
      if (!random.chance(days / 10)) continue;
      // A visit begins 30 to 300 minutes before the present time of day. The longest has eight
      // events, seven steps of at most 240 seconds, which is 28 minutes, so even today's events do
      // not lie in the future.
      let moment = now.getTime() - daysAgo * 86_400_000 - random.whole(30, 300) * 60_000;
      const add = (event_type: string, meta?: WireRecord) => {
        events.push({ login, created_at: new Date(moment).toISOString(), event_type, ...(meta && { meta }) });
        // Moves on after each event, so the steps of one visit have different times and keep their
        // order when sorted.
        moment += random.whole(10, 240) * 1000;
      };
      add('app_login');
      // Each section is drawn separately, so one listed twice can be opened twice in a visit. An
      // empty list leaves the bare login and perhaps a deed.
      for (const section of sections) if (random.chance(0.7)) add('ui_section', { section });
      if (random.chance(0.15)) add(random.pick(DEEDS));
    }
  }
  // Visits are generated person by person within a day, so they have to be sorted by time;
  // toISOString writes UTC in one fixed form, which lets text order stand for time order.
  return events.sort((one, other) => other.created_at.localeCompare(one.created_at));
}
