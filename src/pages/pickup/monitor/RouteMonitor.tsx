/*
 * Lists the day's routes with their progress and GPS state beside the position of one selected
 * driver. `RouteMonitor` orders the routes and holds the selected id; `MonitoredRoute` counts a
 * route's stops and leaves its next step to `RouteState` and its signal to `GpsBadge`. Everything
 * else is derived from the snapshot on each render, so a new snapshot updates the list while the
 * choice remains.
 */
import { Button } from '@mantine/core';
import { IconPhone, IconRoute } from '@tabler/icons-react';
import { useState } from 'react';
import type { PickupJob, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import { isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { AppBadge } from '@/ui/AppBadge';
import { CallLink } from '@/ui/CallLink';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import { StopProgress } from '../driver/StopProgress';
import { FieldHint } from '../editor/fields';
import { showChosenRoute } from '../route/showChosenRoute';
import { currentPickupStop, routeJobCounts, routeStops } from '../routeRules';
import { DriverPosition } from './DriverPosition';
import { describeGpsFixAge, isApproximate } from './gps';
import styles from './RouteMonitor.module.css';

interface RouteMonitorProps {
  snapshot: PickupSnapshot;
  now: Date;
  /** What is shown is not the answer to the last request. */
  stale: boolean;
  /**
   * Gets the route's id; selecting a route in the list does not call it.
   */
  onOpenRoute: (id: string) => void;
}

/** How far every route of the day has got, and where its driver was last. */
export function RouteMonitor(props: RouteMonitorProps) {
  const { snapshot, stale } = props;
  const isStarted = ({ status }: PickupRoute) => status === 'started';
  // Started routes come first, and within both groups the snapshot's order is kept: "Север"
  // published and "Юг" started gives "Юг", "Север".
  const routes = [...snapshot.routes.filter(isStarted), ...snapshot.routes.filter((route) => !isStarted(route))];
  // Another one that sets out comes before it, and must not take its place on the map.
  const [chosenId, setChosenId] = useState(routes.find(isStarted)?.id);
  // The state takes its first value from the first render only. If nobody was on the way then, or
  // the chosen route is no longer in the snapshot, the first in the list is shown; with no routes
  // at all this is undefined and the columns are left out.
  const selected = routes.find(({ id }) => id === chosenId) ?? routes[0];
  const completed = routes.filter(({ status }) => isPickupRouteCompleted(status));
  return (
    <section className={styles.monitor} aria-label="Монитор рейсов">
      <header>
        <h2>
          <IconRoute size={20} stroke={1.75} aria-hidden="true" /> Монитор рейсов
        </h2>
        <FieldHint>Город и дата выбраны выше · обновление каждые 15 секунд</FieldHint>
        <FieldHint>
          Позиция передаётся только при открытом экране маршрута у водителя. При переходе в навигатор или блокировке
          телефона показана последняя принятая позиция с её возрастом.
        </FieldHint>
        <p>
          В пути: {routes.filter(isStarted).length} · Завершено: {completed.length}
        </p>
      </header>
      {stale && (
        <p className="q-warning">Нет свежего обновления. Показаны последние полученные статусы и координаты.</p>
      )}
      {snapshot.locationAvailable === false && (
        <p className="q-warning">GPS ещё не подключён администратором. Статусы заборов доступны.</p>
      )}
      {!selected && <p>На выбранную дату маршрутов нет.</p>}
      {selected && (
        <div className={styles.columns}>
          <ul className={styles.routes}>
            {routes.map((route) => (
              <MonitoredRoute
                key={route.id}
                {...props}
                route={route}
                selected={route === selected}
                onSelect={() => {
                  // Keeps the id and not the route object, so the choice can be found again among
                  // the routes of the next snapshot.
                  setChosenId(route.id);
                  showChosenRoute();
                }}
              />
            ))}
          </ul>
          <DriverPosition {...props} route={selected} />
        </div>
      )}
    </section>
  );
}

interface MonitoredRouteProps extends RouteMonitorProps {
  route: PickupRoute;
  selected: boolean;
  onSelect: () => void;
}

/**
 * What is left in `day` after the named props is the snapshot, the time and the staleness, which
 * is what `GpsBadge` needs besides the route.
 */
function MonitoredRoute({ route, selected, onSelect, onOpenRoute, ...day }: MonitoredRouteProps) {
  const stops = routeStops(day.snapshot, route);
  const { collected, total, partial, resolved, problems } = routeJobCounts(stops);
  const { driver, vehicle } = route.snapshot;
  const phone = driver?.data.phone;
  // A count of zero yields 0 and is filtered out. With 1 partial, 0 resolved and 2 problems the
  // line reads "Из них частично: 1 · Требуют решения: 2".
  const exceptions = [
    partial && `Из них частично: ${partial}`,
    resolved && `Закрыто без забора: ${resolved}`,
    problems && `Требуют решения: ${problems}`,
  ].filter(Boolean);
  // The button covers just the summary. Opening the route and calling the driver stand beside it,
  // because a button must not contain other controls.
  return (
    <li className={`q-card ${styles.route}`} data-selected={selected}>
      <button type="button" aria-pressed={selected} onClick={onSelect}>
        <span className={styles.head}>
          <b>{driver?.name ?? 'Водитель не назначен'}</b>
          <PickupRouteStatusBadge status={route.status} />
        </span>
        <span>
          {route.name} · {vehicle?.data.plate || 'Без номера ТС'}
        </span>
        <span>
          Груз забран: {collected} из {total}
        </span>
        <StopProgress label={`Заборы: ${route.name}`} closed={collected} total={total} />
        {exceptions.length > 0 && <span data-alert={problems > 0}>{exceptions.join(' · ')}</span>}
        <RouteState route={route} stops={stops} hasProblems={problems > 0} />
      </button>
      <GpsBadge {...day} route={route} />
      <div className={styles.actions}>
        <Button variant="default" onClick={() => onOpenRoute(route.id)}>
          Открыть маршрут
        </Button>
        {phone && (
          <CallLink phone={phone} className={styles.call}>
            <IconPhone size={16} stroke={2} aria-hidden="true" /> Водителю
          </CallLink>
        )}
      </div>
    </li>
  );
}

interface RouteStateProps {
  route: PickupRoute;
  stops: readonly PickupJob[];
  hasProblems: boolean;
}

/**
 * Tells the next step of a route, and the order of the cases matters: a completed route ends the
 * question, then an open stop is named, even before the start. The remaining texts are for routes
 * without a current stop.
 */
function RouteState({ route, stops, hasProblems }: RouteStateProps) {
  const stop = currentPickupStop(stops);
  if (isPickupRouteCompleted(route.status)) return <span>Маршрут завершён · склад QUARN</span>;
  if (stop) {
    return (
      <span>
        {stop.status === 'arrived' ? 'На точке (отметка водителя)' : 'Следующий забор'}: {stop.data.senderName}
        <br />
        {stop.data.address}
      </span>
    );
  }
  if (route.status !== 'started') return <span>Ожидает старта</span>;
  // No stop is left to visit, but unsolved problems still keep the route from being described as
  // on its way to the warehouse.
  return <span>{hasProblems ? 'Ожидается решение диспетчера' : 'Следующий этап: склад QUARN'}</span>;
}

/**
 * A warning outranks a large error radius, and both outrank the age, so a doubtful fix never gets
 * the success tone however recent it is.
 */
function GpsBadge({ snapshot, now, stale, route }: Omit<MonitoredRouteProps, 'selected' | 'onSelect' | 'onOpenRoute'>) {
  const location = snapshot.locations.find(({ route_id }) => route_id === route.id);
  if (!location) return <AppBadge>GPS ещё не получен</AppBadge>;
  const { fresh, text } = describeGpsFixAge(location, now);
  if (location.warning) return <AppBadge tone="warning">GPS ненадёжен · {text}</AppBadge>;
  if (isApproximate(location)) return <AppBadge tone="warning">Приблизительно: {text}</AppBadge>;
  // The same conditions as for the live marker in `DriverPosition`; warning and inexact position
  // have already returned above. A badge and a marker that disagree would confuse, so change them
  // together.
  const isLive = fresh && !stale && route.status === 'started';
  return <AppBadge tone={isLive ? 'success' : 'default'}>GPS: {text}</AppBadge>;
}
