/*
 * Builds the dispatcher's list of warnings from the pickups, the routes and a given moment. The
 * moment is first turned into the day and the minute of the city, against which the windows are
 * measured. A pickup yields at most one item, a route one while its current version lacks
 * confirmation. The results are then grouped by tone; nothing is stored between calls.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { pickupCityClock, pickupCityToday } from '@/lib/pickup/cityTime';
import { pickupJobNeedsDecision } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';

interface AttentionText {
  id: string;
  tone: 'red' | 'amber';
  title: string;
  detail: string;
}

/** Something that a dispatcher should look at now. */
export type AttentionItem = AttentionText &
  ({ kind: 'problem' | 'window'; job: PickupJob } | { kind: 'ack'; route: PickupRoute });

/** Minutes before the end of a window from which the driver may come too late. */
const WINDOW_WARNING_MINUTES = 30;

/**
 * "12:30" gives 750. An empty text has to give NaN explicitly, because Number('') is 0 and a
 * missing end would otherwise pass for midnight.
 */
function minutesOfDay(time: string): number {
  return Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5) || Number.NaN);
}

/** Problems without a decision, windows that end, routes that their drivers have not confirmed: red ones first. */
export function DispatcherAttentionItems(
  jobs: readonly PickupJob[],
  routes: readonly PickupRoute[],
  city: CityKey,
  now: Date,
): AttentionItem[] {
  const today = pickupCityToday(city, now);
  const clock = minutesOfDay(pickupCityClock(city, now));
  // The need for a decision goes before the window, so a pickup with both is listed once, as a
  // problem. A null from the window check becomes an empty array, which flatMap drops.
  const items = [
    ...jobs.flatMap((job) => (pickupJobNeedsDecision(job) ? problemItem(job) : (windowItem(job, today, clock) ?? []))),
    ...routes.filter(isUnconfirmed).map(unconfirmedItem),
  ];
  // Two filters instead of a sort by time: within a tone pickups stay before routes, each in the
  // order given.
  return [...items.filter(({ tone }) => tone === 'red'), ...items.filter(({ tone }) => tone !== 'red')];
}

function problemItem(job: PickupJob): AttentionItem {
  return {
    kind: 'problem',
    id: `problem:${job.id}`,
    tone: 'red',
    title: job.status === 'problem' ? 'Проблема на точке' : 'Расхождение количества мест',
    detail: job.note || 'Нужно решение диспетчера',
    job,
  };
}

function windowItem(job: PickupJob, today: string, clock: number): AttentionItem | null {
  // Days are compared as text, which works for dates written year first, such as "2026-03-19".
  // Once the cargo is taken, or before its day has come, the window no longer matters.
  if ((job.status !== 'pending' && job.status !== 'arrived') || job.date > today) return null;
  const { windowTo } = job.data;
  const left = minutesOfDay(windowTo) - clock;
  const isEarlierDay = job.date < today;
  // A window of today whose end cannot be read says nothing.
  if (!isEarlierDay && !(left <= WINDOW_WARNING_MINUTES)) return null;
  // An earlier day is over whatever its window says, even an unreadable one. Today the last minute
  // still counts as open: 0 left gives an amber item, -1 a red one.
  const isOver = isEarlierDay || left < 0;
  return {
    kind: 'window',
    id: `window:${job.id}`,
    tone: isOver ? 'red' : 'amber',
    title: isOver ? 'Окно забора закончилось' : `До конца окна: ${left} мин.`,
    detail: `Забрать до ${windowTo || '—'}. Уточните возможность погрузки.`,
    job,
  };
}

/**
 * A confirmation holds for one version only: a route at version 2 that was acknowledged at 1 waits
 * again. Drafts are left out, as are routes in any status other than published or started.
 */
function isUnconfirmed({ status, version, acknowledged_version }: PickupRoute): boolean {
  return (status === 'published' || status === 'started') && acknowledged_version !== version;
}

function unconfirmedItem(route: PickupRoute): AttentionItem {
  return {
    kind: 'ack',
    id: `ack:${route.id}`,
    tone: 'amber',
    title: 'Ожидает подтверждения водителя',
    detail: `${route.name} · ${route.snapshot.driver?.name ?? ''}`,
    route,
  };
}
