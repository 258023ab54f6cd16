/*
 * Lets the user rearrange the pending stops of a route and save the new order in one go. The
 * button mounts the dialog only while it is open, so every opening takes a new copy of the route's
 * signature, version and stop order. Dragging and the arrow buttons end in the same move function,
 * which changes local state only. Saving hands the order to onSave together with the version from
 * the opening. When the signature of the live props differs from the copy, moving and saving are
 * locked.
 */
import { Button } from '@mantine/core';
import { IconArrowDown, IconArrowUp, IconGripVertical, IconLock } from '@tabler/icons-react';
import { useState } from 'react';
import { jobWindowText } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPending, PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { FormError } from '@/ui/forms/FormError';
import { IconButton } from '@/ui/IconButton';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { useRowDrag } from '../useRowDrag';
import styles from './StopOrderDialog.module.css';
import { moveStopBefore, pickupRouteSignature } from './stopOrder';

interface StopOrderProps {
  route: PickupRoute;
  /** Its stops in their order. */
  jobs: readonly PickupJob[];
  disabled: boolean;
  busy: boolean;
  error: string | null;
  /** Gives whether the order was saved for that version of the route. */
  onSave: (ids: string[], version: number) => Promise<boolean>;
}

export function StopOrderButton(props: StopOrderProps) {
  const [open, setOpen] = useState(false);
  // Counts pending stops only: a route of four stops with three already begun gives 1, and the
  // button stays disabled.
  const movable = props.jobs.filter(({ status }) => isPickupJobPending(status));
  return (
    <>
      <Button
        variant="default"
        leftSection={<IconGripVertical size={18} />}
        disabled={props.disabled || movable.length < 2}
        onClick={() => setOpen(true)}
      >
        Изменить порядок точек
      </Button>
      {open && <StopOrderDialog {...props} onClose={() => setOpen(false)} />}
    </>
  );
}

/** The driver puts the stops ahead into another order; where the route changes meanwhile, nothing can be saved. */
export function StopOrderDialog(props: StopOrderProps & { onClose: () => void }) {
  const { route, jobs, busy, error, onClose } = props;
  const signature = pickupRouteSignature(route, jobs);
  // State without a setter holds on to the values of the first render, while route and jobs go on
  // changing with the props. The saved version has to be the one that the order was built on;
  // route.version at the time of saving could belong to a route the user has not seen.
  const [opening] = useState({ signature, version: route.version, ids: jobs.map(({ id }) => id) });
  const [order, setOrder] = useState<readonly string[]>(opening.ids);
  const [announcement, setAnnouncement] = useState('');
  const changed = signature !== opening.signature;
  const locked = props.disabled || busy || changed;
  // Compared place by place, so a move that is undone leaves nothing to save: a, b, c to b, a, c
  // and back to a, b, c counts as unmodified.
  const modified = order.some((id, place) => id !== opening.ids[place]);

  // The order holds ids only, and the jobs come from the live props, so each row shows its current
  // status. An id without a job gives an empty array, which flatMap drops instead of leaving a
  // hole.
  const stops = order.flatMap((id) => jobs.find((job) => job.id === id) ?? []);
  const move = (id: string, target: string) => {
    // A null means that the move is not allowed or the dialog is locked; the order and the
    // announcement then stay as they are.
    const moved = locked ? null : moveStopBefore(stops, id, target);
    if (!moved) return;
    setOrder(moved);
    // Read out by the aria-live paragraph at the foot, since a screen reader would not notice the
    // rows changing places. Index 0 is announced as position 1.
    setAnnouncement(`Точка перемещена на позицию ${moved.indexOf(id) + 1}. Сохраните порядок.`);
  };
  const { listRef, gripProps, draggedId, overId } = useRowDrag({
    ids: order,
    // Asks the same function that carries out the move, so that dragging and dropping cannot
    // disagree about which targets are allowed.
    canMove: (id, target) => moveStopBefore(stops, id, target) !== null,
    onMove: move,
    locked,
  });
  const save = async () => {
    // Closes only after a successful save. On false the dialog stays open with the new order in
    // it, so the user can try again without moving the stops once more.
    if (await props.onSave([...order], opening.version)) onClose();
  };

  return (
    <ModalDialog title="Порядок точек маршрута" busy={busy} onClose={onClose} className={styles.dialog}>
      <DialogHead title="Порядок точек" onClose={onClose} />
      <p className={styles.hint}>
        Тяните за ручку ⠿ и отпустите над нужной точкой. Можно использовать стрелки. Начатые точки и склад закреплены.
      </p>
      {changed && (
        <p className={styles.changed} role="alert">
          Маршрут обновился. Закройте окно и откройте заново, чтобы учесть изменения.
        </p>
      )}
      <ol ref={listRef} className={styles.stops}>
        {stops.map((stop, place) => {
          const { address, senderName } = stop.data;
          const isFixed = !isPickupJobPending(stop.status);
          // Both arrows are a move onto the neighbouring row. The first row has no neighbour above
          // and the last none below, so that arrow is disabled there, as it is wherever
          // moveStopBefore refuses the move.
          const step = (title: string, neighbour: PickupJob | undefined, Icon: typeof IconArrowUp) => (
            <IconButton
              title={title}
              aria-label={`${title}: ${address}`}
              disabled={locked || !neighbour || !moveStopBefore(stops, stop.id, neighbour.id)}
              data-one-press
              onClick={() => neighbour && move(stop.id, neighbour.id)}
            >
              <Icon size={20} stroke={1.75} />
            </IconButton>
          );
          return (
            <li key={stop.id} data-row={stop.id} data-dragged={draggedId === stop.id} data-over={overId === stop.id}>
              <button
                type="button"
                className={styles.grip}
                aria-label={`Перетащить: ${address}`}
                disabled={isFixed || locked}
                {...gripProps(stop.id)}
              >
                {isFixed ? <IconLock size={18} stroke={1.75} /> : <IconGripVertical size={20} stroke={1.75} />}
              </button>
              <div>
                <b>{`${place + 1}. ${senderName}`}</b>
                <p>{address}</p>
                <small>
                  {jobWindowText(stop)}
                  {isFixed && ` · ${PICKUP_JOB_STATUS_LABELS[stop.status]}`}
                </small>
                {overId === stop.id && <strong>Отпустите здесь</strong>}
              </div>
              {!isFixed && step('Выше', stops[place - 1], IconArrowUp)}
              {!isFixed && step('Ниже', stops[place + 1], IconArrowDown)}
            </li>
          );
        })}
        <li>
          <span className={styles.grip}>
            <IconLock size={18} stroke={1.75} aria-hidden="true" />
          </span>
          <div>
            <b>Финиш · склад QUARN</b>
            <p>{route.snapshot.depot?.data.address}</p>
          </div>
        </li>
      </ol>
      <div className={styles.foot}>
        <p aria-live="polite">{announcement || 'Изменения появятся у диспетчера после сохранения.'}</p>
        <FormError>{error}</FormError>
        <div className={styles.buttons}>
          <Button disabled={locked || !modified || draggedId !== null} data-one-press onClick={() => void save()}>
            {busy ? 'Сохраняем…' : 'Сохранить порядок'}
          </Button>
          <Button variant="default" disabled={busy} onClick={onClose}>
            Отмена
          </Button>
        </div>
      </div>
    </ModalDialog>
  );
}
