/*
 * Invents the earlier runs with which the store of mailings begins. PAST outlines each run,
 * startOf gives it a moment counted back from the sample's now, and letterTo draws what became of
 * each letter. All draws come from one generator with a fixed start, so their order matters: an
 * added or moved draw changes what follows it.
 */
import { isoDate } from '@/lib/dates/calendar';
import { shiftDay } from '../../sample/calendar';
import { createRandom } from '../../sample/random';
import type { Sample } from '../../sample/sample';
import { isCustomersUser, previousWeek } from './recipients';
import type { Letter, Mailing, Reason } from './records';

interface PastMailing extends Pick<Mailing, 'trigger' | 'status' | 'withoutDetails'> {
  weeksAgo: number;
  /** Of all users who could get a letter. */
  share: number;
  /** Of its letters. */
  failing?: number;
  /** How many letters went out before somebody stopped it. */
  stoppedAfter?: number;
}

/** The oldest one first. */
const PAST: readonly PastMailing[] = [
  { weeksAgo: 6, trigger: 'cron', status: 'ok', share: 0.5, withoutDetails: true },
  { weeksAgo: 5, trigger: 'manual', status: 'failed', share: 0.3, failing: 1 },
  { weeksAgo: 4, trigger: 'manual', status: 'completed', share: 0 },
  { weeksAgo: 3, trigger: 'manual', status: 'cancelled', share: 0.7, stoppedAfter: 17 },
  { weeksAgo: 2, trigger: 'cron', status: 'partial', share: 0.7, failing: 0.08 },
  { weeksAgo: 1, trigger: 'cron', status: 'completed', share: 0.8 },
];

/**
 * The tuple type demands at least one entry, so a pick has something to choose from.
 */
const REASONS: readonly [Reason[], ...Reason[][]] = [
  ['acceptance'],
  ['acceptance', 'delivery'],
  ['delivery', 'unpaid_invoices'],
  ['unpaid_invoices'],
];
const FAILURES = ['550 5.1.1 Ящик не существует', '452 4.2.2 Ящик переполнен', 'Сервер получателя не ответил'] as const;

export function pastMailings({ logins, now }: Sample): Mailing[] {
  const random = createRandom(1616);
  // The same test as for real recipients, and a company is needed because a letter is about one.
  const users = logins.newestFirst().filter((login) => isCustomersUser(login) && login.companies.length > 0);

  const letterTo = ({ login, companies }: (typeof users)[number], run: PastMailing, place: number): Letter[] => {
    const [company] = companies;
    if (!company) return [];
    const recipient = { login, company, reasons: random.pick(REASONS), opens: 0, clicks: 0 };
    // Places count from 0 among the chosen users: with stoppedAfter 17, places 0 to 16 went out
    // and the rest are cancelled.
    if (run.stoppedAfter !== undefined && place >= run.stoppedAfter) return [{ ...recipient, status: 'cancelled' }];
    if (random.chance(run.failing ?? 0)) return [{ ...recipient, status: 'failed', error: random.pick(FAILURES) }];
    if (random.chance(0.05)) return [{ ...recipient, status: 'skipped_unsubscribed' }];
    // Some people read a letter again.
    const opens = random.chance(0.45) ? random.whole(1, 3) : 0;
    // A click needs an opening, so unread letters have neither.
    return [{ ...recipient, status: 'sent', opens, clicks: opens > 0 && random.chance(0.4) ? 1 : 0 }];
  };

  return PAST.map((run, index) => {
    // Must stay a single digit, since startOf writes a 0 in front of it.
    const startedAt = startOf(run, now, random.whole(0, 5));
    return {
      id: index + 1,
      startedAt: startedAt.toISOString(),
      trigger: run.trigger,
      status: run.status,
      period: previousWeek(startedAt),
      letters: users.filter(() => random.chance(run.share)).flatMap((user, place) => letterTo(user, run, place)),
      ...(run.withoutDetails && { withoutDetails: true }),
    };
  });
}

/** On a Monday at nine in Moscow, unless somebody pressed the button. */
function startOf({ weeksAgo, trigger }: PastMailing, now: Date, minutes: number): Date {
  // getDay starts at Sunday, so the shift by 6 gives the days since Monday: Wednesday 2, Sunday 6.
  // On a Wednesday, one week ago is -2 - 7 = -9 days. Manual runs fall two days after that Monday,
  // at 14.
  const monday = -((now.getDay() + 6) % 7) - 7 * weeksAgo;
  const [day, hour] = trigger === 'cron' ? [monday, '09'] : [monday + 2, '14'];
  // The written offset keeps the hour in Moscow time, whatever zone the server runs in.
  return new Date(`${isoDate(shiftDay(now, day))}T${hour}:0${minutes}:00+03:00`);
}
