/*
 * Draws the selected route: a head with totals and actions, a notice while the driver has not
 * confirmed the current version, the stops, and the history. The route comes in as a prop, while
 * stops, rights and commands come from the page context. Dispatchers also get warnings, the cargo
 * plan and the action buttons; others see the same route without them. The state of a drag lives
 * here because it begins in one stop and ends in another.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import { cityLabel } from '@/lib/calculator/transportModes';
import { formatCityDateTime, pickupCityClock, pickupCityTimeZone } from '@/lib/pickup/cityTime';
import type { PickupEvent, PickupRoute } from '@/lib/pickup/records';
import { isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { AppBadge } from '@/ui/AppBadge';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import { pickupCapacityWarnings, pickupCargoTotals } from '../cargoRules';
import { DeleteRouteButton } from '../deleteButtons';
import { FieldHint } from '../editor/fields';
import { FoldedPart } from '../FoldedPart';
import { usePickupPage } from '../pickupContext';
import { countClosedPickupJobs, pickupRouteStartAddress } from '../routeRules';
import { useFocusKeptWithin } from '../useFocusKeptWithin';
import { pickupEventActionLabel } from '../vocabulary';
import { PublishRouteDialog } from './PublishRouteDialog';
import styles from './RouteDetail.module.css';
import { type DraggedStop, RouteStop } from './RouteStop';

/** The selected route as a dispatcher plans it; without the right to plan it is for reading. */
export function RouteDetail({ route }: { route: PickupRoute }) {
  const { city, snapshot, stops, isDispatcher } = usePickupPage();
  // Null when nothing is being dragged. All stops receive it, and each works out from it whether
  // it can be the target.
  const [dragged, setDragged] = useState<DraggedStop | null>(null);
  // Taken from the snapshot inside the route, not looked up in the day's resources. The end line
  // cuts the depot name from ", Москва" on: "Склад 1, Москва, Лесная" becomes "Склад 1". An empty
  // result gives way to a fixed label.
  const { driver, vehicle, depot } = route.snapshot;
  const { closed, total } = countClosedPickupJobs(stops);
  // Empty parts are dropped before joining, so a route without a driver shows no stray separator.
  const meta = [
    driver?.name,
    vehicle?.data.plate,
    route.start_time,
    pickupRouteStartAddress(route) || 'Склад QUARN',
  ].filter(Boolean);
  // Filtered once for both the notice and the history; neither of them checks the route again.
  const events = snapshot.events.filter((event) => event.route_id === route.id);
  const warnings = pickupCapacityWarnings(stops, vehicle);

  return (
    <section className={styles.detail} aria-labelledby="route">
      <header className={styles.head}>
        <small>
          {cityLabel(city)} · {route.date.split('-').reverse().join('.')}
        </small>
        <h2 id="route">
          {route.name} <AppBadge>{`${closed} / ${total}`}</AppBadge>
        </h2>
        <p>
          <PickupRouteStatusBadge status={route.status} /> · {meta.join(' · ')}
        </p>
        {isDispatcher && (
          <>
            {warnings.length > 0 && <p className="q-warning">{warnings.join(' · ')}</p>}
            <p>План: {pickupCargoTotals(stops)}</p>
            <RouteActions route={route} />
          </>
        )}
      </header>
      <Unconfirmed route={route} events={events} />
      {isDispatcher && !isPickupRouteCompleted(route.status) && <FieldHint>⠿ перетаскивание · «Выше / Ниже»</FieldHint>}
      <ol className={styles.stops}>
        {stops.map((job, place) => (
          <RouteStop
            key={job.id}
            job={job}
            route={route}
            stops={stops}
            place={place}
            dragged={dragged}
            onDrag={setDragged}
          />
        ))}
      </ol>
      <p className={styles.end}>{depot?.name.replace(/, Москва.*$/is, '') || 'Склад QUARN'}</p>
      <RouteHistory events={events} />
    </section>
  );
}

function RouteActions({ route }: { route: PickupRoute }) {
  // Publishing is offered for drafts only and the parameters until the route is completed, while
  // the delete button is rendered in every status. Both `act` calls leave out `queueable`, so a
  // failed one gives false instead of being kept on the device.
  const { snapshot, stops, call, act, busy, error, stale, openEditor } = usePickupPage();
  // Publishing sends this version. Applying a checked order sends the `routeVersion` from the
  // check result instead, so the command names the version that came with that order even if the
  // route has moved on since.
  const { id, version } = route;
  return (
    <div className={styles.actions} {...useFocusKeptWithin<HTMLDivElement>()}>
      {route.status === 'draft' && (
        <PublishRouteDialog
          route={route}
          jobs={stops}
          resources={snapshot.resources}
          snapshot={snapshot}
          call={call}
          stale={stale}
          busy={busy}
          error={error}
          onPublish={() => act({ action: 'publish', id, version }, 'Маршрут опубликован водителю')}
          onApplyRouteOrder={({ routeVersion, ids, signature, checkedAt }) =>
            act(
              { action: 'reorder', id, version: routeVersion, ids, analysisSignature: signature, checkedAt },
              'Предложенный порядок применён',
            )
          }
        />
      )}
      {!isPickupRouteCompleted(route.status) && (
        <Button variant="default" onClick={() => openEditor({ kind: 'route', route })}>
          Параметры
        </Button>
      )}
      <DeleteRouteButton route={route} busy={busy} act={act} />
    </div>
  );
}

interface RouteEventsProps {
  /** Those of the route. */
  events: readonly PickupEvent[];
}

/** The driver has not confirmed yet what the route is now. */
function Unconfirmed({ route, events }: RouteEventsProps & { route: PickupRoute }) {
  // Both dispatchers and readers see this notice, in different words. The changes listed are the
  // first three of the events as they come; nothing here sorts them.
  const { city, isDispatcher } = usePickupPage();
  const { status, version, acknowledged_version } = route;
  // Versions are compared for equality only. With version 3 and acknowledged version 2 the notice
  // appears; once both are 3 it goes. A draft or a completed route shows none, whatever its
  // versions are.
  if (status === 'draft' || status === 'completed' || acknowledged_version === version) return null;
  // A route that is merely published has not been started, so readers are told to check it first.
  // In the remaining statuses they learn that it was changed.
  const forReaders = status === 'published' ? 'Проверьте маршрут перед стартом' : 'Диспетчер изменил маршрут';
  return (
    <div className="q-warning">
      <b>{isDispatcher ? 'Ожидает подтверждения водителя' : forReaders}</b>
      <p>Версия {version}. Проверьте состав и порядок остановок.</p>
      <details>
        <summary>Последние изменения</summary>
        {events.slice(0, 3).map((event) => (
          <p key={event.id}>
            {pickupEventActionLabel(event.action)} · {pickupCityClock(city, new Date(event.created_at))}
          </p>
        ))}
      </details>
    </div>
  );
}

function RouteHistory({ events }: RouteEventsProps) {
  // Times are given in the time zone of the pickup city, not in that of the viewer's device. The
  // raw action code stays reachable under each entry's label.
  const { city } = usePickupPage();
  return (
    <FoldedPart title="История маршрута">
      {events.length === 0 && <p>Изменений ещё не было.</p>}
      {events.map(({ id, action, created_at, actor, data }) => (
        <div key={id}>
          <b>{pickupEventActionLabel(action)}</b> · {formatCityDateTime(created_at, pickupCityTimeZone(city))} · {actor}
          {data.note && ` — ${data.note}`}
          <details className={styles.technical}>
            <summary>Технические сведения</summary>
            <code>{action}</code>
          </details>
        </div>
      ))}
    </FoldedPart>
  );
}
