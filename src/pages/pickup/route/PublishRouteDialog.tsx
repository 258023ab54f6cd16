/*
 * Shows a dispatcher the whole route once more and publishes it on confirmation. The button mounts
 * the check only while it is open, and the check works out faults, capacity warnings and load from
 * the route, its stops and the day's resources. Faults block publishing, while warnings are only
 * shown. The same dialog offers the route check, whose result can be applied as a new order of
 * stops.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { jobWindowText } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupResource, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { loadBesideCapacity, pickupCapacityWarnings, pickupLoad } from '../cargoRules';
import type { PickupCall } from '../pickupClient';
import { RouteCheckButton } from './check/RouteCheckDialog';
import type { RouteCheckResult } from './check/routeCheck';
import styles from './PublishRouteDialog.module.css';
import { routeOverloadWarnings, routePublishErrors, routeResources } from './publishChecks';

interface PublishRouteDialogProps {
  route: PickupRoute;
  /** Its stops in their order. */
  jobs: readonly PickupJob[];
  resources: readonly PickupResource[];
  snapshot: PickupSnapshot;
  call: PickupCall;
  stale: boolean;
  busy: boolean;
  error: string | null;
  /**
   * True closes the dialog; false leaves it open, with `error` shown above the buttons.
   */
  onPublish: () => Promise<boolean>;
  onApplyRouteOrder: (result: RouteCheckResult) => Promise<boolean>;
}

/** The last look at a route before its driver gets it. */
export function PublishRouteDialog(props: PublishRouteDialogProps) {
  // Closing unmounts the check, so it holds nothing from one opening to the next.
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button disabled={props.busy || props.jobs.length === 0} onClick={() => setOpen(true)}>
        Опубликовать
      </Button>
      {open && <PublishCheck {...props} onClose={() => setOpen(false)} />}
    </>
  );
}

function PublishCheck(props: PublishRouteDialogProps & { onClose: () => void }) {
  // What remains in `check` is `snapshot`, `call` and `stale`, which only the route check button
  // needs. A prop added to the interface lands there too unless it is taken out here.
  const { route, jobs, resources, busy, error, onPublish, onApplyRouteOrder, onClose, ...check } = props;
  // Any of the three may be missing, so the markup below reads them with `?.` and still renders.
  const { driver, vehicle, depot } = routeResources(route, resources);
  // One fault is enough to disable the publish button. The texts also serve as React keys, so they
  // have to differ from each other.
  const faults = routePublishErrors(route, jobs, resources);
  // Matched by its text against the capacity warnings below: a warning found in both lists gets
  // the remark that publishing is still possible. The wording therefore has to be identical in
  // both sources.
  const overload = routeOverloadWarnings(jobs, resources, route);
  const load = loadBesideCapacity(jobs, vehicle);
  const publish = async () => {
    // Waits for the outcome, so a failed publish keeps the dispatcher in front of the same route
    // and its message.
    if (await onPublish()) onClose();
  };
  return (
    <ModalDialog title="Проверка маршрута перед публикацией" busy={busy} onClose={onClose} className={styles.dialog}>
      <DialogHead title="Проверьте маршрут" onClose={onClose} />
      <div className={styles.facts}>
        <p>
          <b>{route.name}</b> · {route.start_time}
        </p>
        <p>
          {driver?.name} · {vehicle?.name} · {vehicle?.data.plate}
        </p>
        <p>
          {jobs.length} точек · {formatWhole(pickupLoad(jobs).places, 'мест')}
        </p>
        <p>
          {load.weight} · {load.volume}
        </p>
      </div>
      <ol className={styles.stops}>
        {jobs.map((job) => (
          <li key={job.id}>
            {jobWindowText(job)} · <b>{job.data.senderName}</b>
            <p>{job.data.address}</p>
          </li>
        ))}
      </ol>
      <p>
        Сдать на склад: <b>{depot?.name}</b> · {depot?.data.address}
      </p>
      {faults.map((fault) => (
        <FormError key={fault}>{fault}</FormError>
      ))}
      {pickupCapacityWarnings(jobs, vehicle).map((warning) => (
        <p key={warning} className="q-warning">
          {warning}
          {overload.includes(warning) && ' Публикация возможна — проверьте решение диспетчера.'}
        </p>
      ))}
      <p className={styles.hint}>Проверьте порядок, окна и проезд. После публикации водитель увидит маршрут.</p>
      <FormError>{error}</FormError>
      <div className={styles.buttons}>
        <Button disabled={busy || faults.length > 0} data-one-press onClick={() => void publish()}>
          {busy ? 'Публикация…' : 'Опубликовать водителю'}
        </Button>
        <RouteCheckButton {...check} route={route} jobs={jobs} busy={busy} onApply={onApplyRouteOrder} />
        <Button variant="default" disabled={busy} onClick={onClose}>
          Вернуться к плану
        </Button>
      </div>
    </ModalDialog>
  );
}
