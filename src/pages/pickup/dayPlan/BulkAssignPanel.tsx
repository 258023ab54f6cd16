/*
 * Lets a dispatcher choose a route for the ticked pickups and see the result before assigning
 * them. The chosen route's present stops and the new pickups are taken together, and that joint
 * load feeds the figures, the warnings and the block on the button. Overload forbids the
 * assignment; unknown weights and a published route only bring a warning. Assigning sends one
 * request for the whole selection and then waits for the caller to show the new day.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { randomUuid } from '@/lib/browser/randomId';
import { formatWhole } from '@/lib/format/numbers';
import type { PickupJob, PickupResource, PickupRoute } from '@/lib/pickup/records';
import { FormError } from '@/ui/forms/FormError';
import { loadBesideCapacity, pickupCapacityWarnings, pickupLoad, pickupOverloadWarnings } from '../cargoRules';
import { FieldHint, LabeledSelect } from '../editor/fields';
import type { PickupCall } from '../pickupClient';
import { routeResources } from '../route/publishChecks';
import { routeStops } from '../routeRules';
import styles from './BulkAssignPanel.module.css';

interface BulkAssignPanelProps {
  /** The chosen ones that still wait for a route. */
  jobs: readonly PickupJob[];
  /**
   * Needed beside the chosen ones to find the stops that each route already has.
   */
  allJobs: readonly PickupJob[];
  routes: readonly PickupRoute[];
  resources: readonly PickupResource[];
  call: PickupCall;
  clear: () => void;
  /** Ends when the day that this made is on the screen. */
  done: (count: number) => Promise<void>;
}

/** Puts the chosen pickups on a route, as far as its vehicle takes them. */
export function BulkAssignPanel(props: BulkAssignPanelProps) {
  const { jobs, allJobs, routes, resources, call, clear, done } = props;
  const [routeId, setRouteId] = useState('');
  const { busyKey, error, clearError, run } = useAction();
  const busy = busyKey !== null;

  // Routes in any other status are not offered.
  const open = routes.filter(({ status }) => status === 'draft' || status === 'published');
  // Looked up on each render: if a refresh removes the route or changes its status to one not
  // offered, the choice falls away and the button is disabled.
  const route = open.find(({ id }) => id === routeId);
  const stopsOf = (target: PickupRoute) => routeStops({ jobs: allJobs }, target);
  // The load that counts is the one after the assignment: a route with 900 kg that gets 700 kg
  // more is checked at 1600 kg.
  const together = route ? [...stopsOf(route), ...jobs] : [];
  // The vehicle's present record goes before the copy in the route's snapshot, which serves when
  // no record is found.
  const vehicle = route && (routeResources(route, resources).vehicle ?? route.snapshot.vehicle);
  // Asks for overload alone. The fuller list of warnings includes unknown sizes, and using it here
  // would block routes that are merely not fully checked.
  const isOverloaded = pickupOverloadWarnings(together, vehicle).length > 0;

  const assign = () =>
    run('assign', async () => {
      if (!route) return;
      // The versions say which state of the route and of each pickup this was decided on, so a
      // change made meanwhile by someone else can be refused. The request id is new for each
      // press.
      await call({
        action: 'assign_many',
        requestId: randomUuid(),
        route_id: route.id,
        route_version: route.version,
        jobs: jobs.map(({ id, version }) => ({ id, version })),
      });
      // Waited for inside the action, so the controls stay disabled until the new day is shown and
      // the same pickups cannot be sent twice from the old one.
      await done(jobs.length);
    });
  const load = loadBesideCapacity(together, vehicle);
  // Empty texts are filtered out, so without a route, or with nothing to warn of, no blank
  // paragraph appears.
  const warnings = [
    pickupCapacityWarnings(together, vehicle).join(' · '),
    route?.status === 'published'
      ? 'Состав опубликованного маршрута изменится. Водителю потребуется подтвердить изменения.'
      : '',
  ].filter(Boolean);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a panel, not a group of fields
    <div className={styles.panel} role="group" aria-label="Назначение выбранных заборов">
      <p className={styles.head}>
        <b>Выбрано: {jobs.length}</b>
        {formatWhole(pickupLoad(jobs).places, 'мест')}
        <Button variant="default" disabled={busy} onClick={clear}>
          Снять выделение
        </Button>
      </p>
      <LabeledSelect
        label="Назначить в маршрут"
        value={routeId}
        disabled={busy}
        options={open.map((one) => ({
          id: one.id,
          name: `${one.name} · ${one.snapshot.driver?.name ?? 'Водитель'} · ${stopsOf(one).length} точек`,
        }))}
        onChange={(id) => {
          setRouteId(id);
          // An error belongs to the attempt with the former route and would mislead beside the new
          // one.
          clearError();
        }}
      />
      {route && (
        <div>
          <p>
            После назначения: {together.length} точек · {formatWhole(pickupLoad(together).places, 'мест')}
          </p>
          <p>
            Вес: {load.weight} · Объём: {load.volume}
          </p>
        </div>
      )}
      <div className={styles.assign}>
        {warnings.map((warning) => (
          <p key={warning} className="q-warning">
            {warning}
          </p>
        ))}
        <FormError>{error}</FormError>
        {open.length === 0 && <FieldHint>Сначала создайте маршрут кнопкой «+ Маршрут».</FieldHint>}
        <Button disabled={busy || !route || isOverloaded} data-one-press onClick={() => void assign()}>
          {busy ? 'Назначение…' : `Назначить заборы (${jobs.length})`}
        </Button>
      </div>
    </div>
  );
}
