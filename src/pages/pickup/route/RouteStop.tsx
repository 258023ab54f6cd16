/*
 * Draws one stop of a route with its job card and, for dispatchers, the tools to reorder, change,
 * cancel or settle it. Reordering works by drag and by buttons, and both ways end in the same
 * `reorder` command with the complete list of ids. The drag state is shared by all stops through
 * the parent: the grip of one stop sets it, and the stop under the pointer computes the new order.
 * Commands on the route carry the route's version, those on the job carry the job's own.
 */
import { Button } from '@mantine/core';
import { canDeletePickupJob, pickupJobNeedsDecision } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPending, isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { DeleteJobButton } from '../deleteButtons';
import { JobCancelControl } from '../job/JobCancelControl';
import { JobResolutionForm } from '../job/JobResolutionForm';
import { ManualStatusPanel } from '../job/ManualStatusPanel';
import { PickupJobCard } from '../job/PickupJobCard';
import { usePickupPage } from '../pickupContext';
import { useFocusKeptWithin } from '../useFocusKeptWithin';
import styles from './RouteDetail.module.css';
import { moveStopBefore } from './stopOrder';

/** What a drag began with: by its end the route may be another one. */
export interface DraggedStop {
  id: string;
  routeId: string;
  /**
   * The route's version, not the job's.
   */
  version: number;
}

interface RouteStopProps {
  job: PickupJob;
  route: PickupRoute;
  stops: readonly PickupJob[];
  /**
   * Counted from zero; the number shown is one higher.
   */
  place: number;
  dragged: DraggedStop | null;
  onDrag: (dragged: DraggedStop | null) => void;
}

export function RouteStop({ job, route, stops, place, dragged, onDrag }: RouteStopProps) {
  const { call, act, busy, showError, isDispatcher, isCompact } = usePickupPage();
  const canPlan = isDispatcher && !isPickupRouteCompleted(route.status);
  // Worked out on every render for the case that the dragged stop is dropped on this one. It is
  // null while nothing is dragged, and a move that yields no order does not make this stop a drop
  // target.
  const newOrder = dragged && moveStopBefore(stops, dragged.id, job.id);

  const drop = () => {
    // A drag begun at version 4 is refused if the route has reached version 5 by the drop, since
    // its order was chosen on an older list.
    const isSameRoute = dragged?.routeId === route.id && dragged.version === route.version;
    // Checked again although the stop admits only valid moves: a text field inside it accepts
    // dropped text by itself, so a drop can arrive without a new order.
    if (!newOrder || !isSameRoute || busy) {
      showError('Маршрут изменился или точка зафиксирована. Проверьте порядок.');
      return;
    }
    void act({ action: 'reorder', id: route.id, version: route.version, ids: newOrder }, 'Порядок изменён');
  };
  // A browser delivers a drop only where `dragover` was cancelled, so cancelling it just for a
  // valid new order makes other places refuse the stop.
  return (
    <li
      className={`q-card ${styles.stop}`}
      data-target={newOrder !== null}
      onDragOver={(event) => newOrder && event.preventDefault()}
      onDrop={(event) => {
        // People drag text into the fields of a stop, too.
        if (!dragged) return;
        // Keeps the browser from putting the dragged job id into a text field as text.
        event.preventDefault();
        drop();
      }}
      {...useFocusKeptWithin<HTMLLIElement>('summary')}
    >
      <div className={styles.place}>
        {canPlan && isPickupJobPending(job.status) && (
          // Only for the mouse; the buttons below do the same by key and by touch.
          <span
            role="img"
            aria-label={`Перетащить точку ${place + 1}`}
            className={styles.grip}
            draggable={!busy}
            onDragStart={(event) => {
              // Some browsers start a drag only if it carries data. The drop itself relies on
              // `dragged`, not on this text.
              event.dataTransfer.setData('text/plain', job.id);
              event.dataTransfer.effectAllowed = 'move';
              // Fixes the route and version at the start, for `drop` to compare with what is shown
              // at the end.
              onDrag({ id: job.id, routeId: route.id, version: route.version });
            }}
            onDragEnd={() => onDrag(null)}
          >
            ⠿
          </span>
        )}
        {place + 1}
      </div>
      <PickupJobCard job={job} call={call} dispatcher={isDispatcher} compact={isCompact} busy={busy} act={act} />
      {/* Also after the hand-over: what was left still has to be fetched. */}
      {isDispatcher && pickupJobNeedsDecision(job) && <JobResolutionForm job={job} busy={busy} act={act} />}
      {canPlan && <StopActions job={job} route={route} stops={stops} place={place} />}
    </li>
  );
}

function StopActions({ job, route, stops, place }: Omit<RouteStopProps, 'dragged' | 'onDrag'>) {
  // Moving, editing and taking off the route need a pending job. Cancelling waits until the outbox
  // is ready and holds nothing for this stop or route. The manual status panel appears only once
  // the route is no longer a draft, and not in compact rows.
  const { account, act, busy, outbox, isCompact, openEditor } = usePickupPage();
  const { id, version, status } = job;
  const isPending = isPickupJobPending(status);
  // What this device has not sent yet may still change the stop.
  const isSettled = outbox.ready && !outbox.items.some(({ body }) => body.id === id || body.id === route.id);
  // At the ends of the list there is no neighbour: for place 0, `stops[-1]` is undefined, so `ids`
  // is too and the button is disabled. It is also disabled when the move yields no order.
  const moveButton = (label: string, neighbour: PickupJob | undefined) => {
    // The same function as for a drag, with the neighbour as the stop dropped on, so buttons and
    // mouse follow the same rules.
    const ids = neighbour && moveStopBefore(stops, id, neighbour.id);
    return (
      <Button
        variant="default"
        disabled={busy || !ids}
        onClick={() => void act({ action: 'reorder', id: route.id, version: route.version, ids }, 'Порядок изменён')}
      >
        {label}
      </Button>
    );
  };
  return (
    <>
      <div className={styles.actions} data-one-press>
        {isPending && (
          <>
            {moveButton('↑ Выше', stops[place - 1])}
            {moveButton('↓ Ниже', stops[place + 1])}
            <Button variant="default" disabled={busy} onClick={() => openEditor({ kind: 'job', job })}>
              Изменить
            </Button>
            <Button
              variant="default"
              disabled={busy}
              onClick={() =>
                void act({ action: 'assign', id, version, route_id: null }, 'Забор возвращён в нераспределённые')
              }
            >
              Снять с маршрута
            </Button>
          </>
        )}
        {isSettled && (
          <JobCancelControl
            job={job}
            busy={busy}
            onConfirm={(reason) => void act({ action: 'cancel', id, version, note: reason }, 'Забор отменён')}
          />
        )}
        {canDeletePickupJob(status, account.permissions) && <DeleteJobButton job={job} busy={busy} act={act} />}
      </div>
      {!isCompact && route.status !== 'draft' && <ManualStatusPanel job={job} busy={busy} act={act} />}
    </>
  );
}
