/*
 * Lists the day's routes as tiles and marks the selected one. Routes, selection and commands all
 * come from the page context, so a press changes the selection for the whole page. Dispatchers
 * also get a delete button on each tile, placed beside the tile's own button because buttons
 * cannot be nested.
 */
import type { PickupRoute } from '@/lib/pickup/records';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import { DeleteRouteButton } from '../deleteButtons';
import { usePickupPage } from '../pickupContext';
import { routeJobCounts, routeStops } from '../routeRules';
import styles from './RouteList.module.css';
import { showChosenRoute } from './showChosenRoute';

/** The day's routes; a press shows one beside the list. */
export function RouteList() {
  // With no route selected, `selected?.id` is undefined and no tile is marked.
  const { routes, route: selected, isDispatcher, busy, act } = usePickupPage();
  return (
    <section className={styles.list} aria-labelledby="routes">
      <h2 id="routes">Маршруты · {routes.length}</h2>
      {isDispatcher && routes.length === 0 && <p>Создайте маршрут и назначьте заборы.</p>}
      {routes.map((route) => (
        <div key={route.id} className={`q-card ${styles.tile}`} data-selected={route.id === selected?.id}>
          <RouteTile route={route} selected={route.id === selected?.id} />
          {isDispatcher && <DeleteRouteButton compact route={route} busy={busy} act={act} />}
        </div>
      ))}
    </section>
  );
}

function RouteTile({ route, selected }: { route: PickupRoute; selected: boolean }) {
  const { snapshot, selectRoute } = usePickupPage();
  // Counted from the jobs of the day's snapshot, whereas driver and vehicle come from the snapshot
  // kept in the route.
  const { collected, total } = routeJobCounts(routeStops(snapshot, route));
  const { driver, vehicle } = route.snapshot;
  // Selecting may be refused while a driver has unsaved input at a stop; then the view does not
  // move to the route either.
  return (
    <button type="button" aria-pressed={selected} onClick={() => selectRoute(route.id) && showChosenRoute()}>
      <span className={styles.name}>
        <b>{route.name}</b>
        {route.start_time}
        <PickupRouteStatusBadge status={route.status} />
      </span>
      <span>{[driver?.name, vehicle?.data.plate].filter(Boolean).join(' · ')}</span>
      <span>
        Груз забран: {collected} из {total}
      </span>
    </button>
  );
}
