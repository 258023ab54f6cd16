/*
 * Shows one day of the driver: how fresh the data is, how many stops are closed, and a card for
 * each route. The counts are made once per route and then used for both the cards and the day's
 * total. One button leads to the route that matters most now, and another back to today when a
 * different day is shown. All data comes in through props, and presses go out through the two
 * callbacks.
 */
import { Button } from '@mantine/core';
import { formatShortDateTime } from '@/lib/dates/format';
import { pluralForm } from '@/lib/format/plurals';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { EmptyNote } from '@/ui/EmptyNote';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import { countClosedPickupJobs, pickupRouteStartAddress, routeStops } from '../routeRules';
import { BACK_TO_TODAY } from '../vocabulary';
import styles from './DriverDayOverview.module.css';
import shared from './driver.module.css';
import { StopProgress } from './StopProgress';

interface DriverDayOverviewProps {
  /** The driver's own. */
  routes: readonly PickupRoute[];
  /** All of the day. */
  jobs: readonly PickupJob[];
  /** The day that is shown, and today in its city: "YYYY-MM-DD". */
  date: string;
  /**
   * Compared with date as text, so both have to be in the same format.
   */
  today: string;
  loading: boolean;
  /**
   * The last update failed. While a new one is loading, the loading text is shown instead.
   */
  stale: boolean;
  /** Marks that are only on the device. */
  keptMarks: number;
  /**
   * As long as it is falsy, the figures show a dash, so that missing data is not taken for a day
   * with zero routes.
   */
  syncedAt: string;
  /**
   * Also holds back the note that there are no routes, since after a failure an empty list proves
   * nothing.
   */
  error: string | null;
  onToday: () => void;
  /**
   * Called from the large button and from the heading of each route card.
   */
  onOpenRoute: (id: string) => void;
}

const dayInWords = new Intl.DateTimeFormat('ru-RU', { weekday: 'long', day: 'numeric', month: 'long' });

/** What the day holds for the driver, and how much of it is done. */
export function DriverDayOverview({
  routes,
  jobs,
  date,
  today,
  onToday,
  onOpenRoute,
  ...data
}: DriverDayOverviewProps) {
  const { loading, stale, keptMarks, syncedAt, error } = data;
  // Each route is counted over its own stops, picked out of the jobs of the whole day.
  const trips = routes.map((route) => ({ route, ...countClosedPickupJobs(routeStops({ jobs }, route)) }));
  // With routes at 2 of 5 and 1 of 3 the day shows "3 / 8". Without routes both sums are 0.
  const sum = (field: 'closed' | 'total') => trips.reduce((all, trip) => all + trip[field], 0);
  // A route under way comes before one that is only published, wherever it stands in the list.
  // Among equals the first wins, and with neither status the button is left out.
  const next = routes.find(({ status }) => status === 'started') ?? routes.find(({ status }) => status === 'published');

  // Loading is tested first, so a failed earlier update is not reported while the next one runs.
  const state = loading ? 'Обновляем данные…' : stale ? 'Не удалось обновить данные' : 'Данные получены с сервера';
  const synced = syncedAt ? `Синхронизация: ${formatShortDateTime(syncedAt)}` : 'Время синхронизации неизвестно';
  // The heading adds a noon time to the date because a bare "YYYY-MM-DD" is parsed as UTC, which
  // in zones west of it would print the day before. With a time and no zone it is read as local
  // time.
  return (
    <div className={styles.overview}>
      <section className={`q-card ${styles.day}`}>
        <small className={shared.eyebrow}>{date === today ? 'СЕГОДНЯ' : 'ВЫБРАННЫЙ ДЕНЬ'}</small>
        <h2>{dayInWords.format(new Date(`${date}T12:00`))}</h2>
        <p className={shared.hint}>
          <span className={stale && !loading ? shared.warning : ''}>{state}</span> · {synced} ·{' '}
          <span className={shared.kept} data-some={keptMarks > 0}>
            Ожидают отправки: {keptMarks}
          </span>
        </p>
        {error && <p className={shared.error}>{error}</p>}
        <div className={styles.figures}>
          <p>
            <b>{syncedAt ? routes.length : '—'}</b> {pluralForm(routes.length, 'рейс', 'рейса', 'рейсов')}
          </p>
          <p>
            <b>{syncedAt ? `${sum('closed')} / ${sum('total')}` : '—'}</b> точек обработано
          </p>
        </div>
      </section>
      {date !== today && (
        <Button size="lg" variant="default" onClick={onToday}>
          {BACK_TO_TODAY}
        </Button>
      )}
      {next && (
        <Button size="lg" onClick={() => onOpenRoute(next.id)}>
          {next.status === 'started' ? 'Продолжить рейс' : 'Посмотреть маршрут'}
        </Button>
      )}
      <h2 className={styles.heading}>Рейсы на день</h2>
      {routes.length === 0 && !error && (
        <div className="q-card">
          {loading ? (
            <EmptyNote title="Загружаем рейсы…" hint="Подождите немного." />
          ) : (
            <EmptyNote
              title="Назначенных рейсов пока нет"
              hint="Проверьте город и дату. Новый рейс появится после публикации диспетчером."
            />
          )}
        </div>
      )}
      {trips.map(({ route, closed, total }) => (
        <article key={route.id} className={`q-card ${styles.trip}`}>
          <div>
            <h3>
              <button type="button" onClick={() => onOpenRoute(route.id)}>
                {route.start_time} · {route.name}
              </button>
            </h3>
            <PickupRouteStatusBadge status={route.status} />
          </div>
          <p>Старт: {pickupRouteStartAddress(route) || 'Склад QUARN'}</p>
          <StopProgress label={`Прогресс: ${route.name}`} closed={closed} total={total} />
          <p>
            {closed} из {total} точек обработано · {route.snapshot.vehicle?.data.plate || 'Автомобиль не указан'}
          </p>
        </article>
      ))}
    </div>
  );
}
