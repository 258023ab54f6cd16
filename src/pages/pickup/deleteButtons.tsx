/*
 * Gives the delete buttons for a pickup, a route and a directory entry, each of which asks for
 * confirmation in place. For pickups and routes the question depends on their status, because
 * different things are lost. After the confirmation `act` gets a command with the record's `id`
 * and `version` and a text that says what was deleted.
 */
import { IconTrash } from '@tabler/icons-react';
import type { PickupJob, PickupResource, PickupRoute } from '@/lib/pickup/records';
import { isPickupJobClosed } from '@/lib/pickup/statuses';
import { InlineConfirmButton } from './InlineConfirmButton';
import type { PickupAct } from './pickupContext';

interface DeleteButtonProps {
  busy: boolean;
  /**
   * Its promise is returned from `onConfirm`, so the confirm button can wait for the outcome.
   */
  act: PickupAct;
}

interface DeleteJobButtonProps extends DeleteButtonProps {
  job: PickupJob;
  compact?: boolean;
}

export function DeleteJobButton({ job, busy, act, compact }: DeleteJobButtonProps) {
  // The version goes along with the id, so the command tells which state of the job was on the
  // screen.
  const { id, version } = job;
  return (
    <InlineConfirmButton
      iconLabel="Удалить забор"
      variant="danger"
      prompt={jobPrompt(job)}
      confirmLabel="Да, удалить"
      disabled={busy}
      onConfirm={() => act({ action: 'delete_job', id, version }, 'Забор удалён')}
    >
      <DeleteIcon compact={compact} />
    </InlineConfirmButton>
  );
}

function jobPrompt({ status, route_id }: PickupJob): string {
  // Tested before the route: a closed job gets the warning about its photos whether or not it has
  // a route, and `route_id` decides only between the other two texts.
  if (isPickupJobClosed(status)) {
    return 'Завершённый забор будет удалён вместе с фото в журнале. Восстановить нельзя. Удалить?';
  }
  return route_id
    ? 'Забор исчезнет из плана и списков. Удалить?'
    : 'Забор будет удалён без возможности восстановления. Удалить?';
}

interface DeleteRouteButtonProps extends DeleteButtonProps {
  route: PickupRoute;
  compact?: boolean;
}

const ROUTE_STAYS_IN_JOURNAL =
  'Заборы останутся в журнале дня без маршрута с текущими статусами. Фото и история сохранятся. Удалить этот маршрут?';

/**
 * Typed over every route status, so a new status without a question of its own fails the type
 * check.
 */
const ROUTE_PROMPTS: Record<PickupRoute['status'], string> = {
  draft: 'Заборы вернутся в «Не распределено». Удалить этот черновик?',
  published: ROUTE_STAYS_IN_JOURNAL,
  started:
    'Маршрут выполняется. После удаления он исчезнет у водителя. Заборы останутся без маршрута с текущими статусами; фото и история сохранятся. Удалить маршрут?',
  completed: ROUTE_STAYS_IN_JOURNAL,
};

export function DeleteRouteButton({ route, busy, act, compact }: DeleteRouteButtonProps) {
  // `status` only picks the question and is not part of the command.
  const { id, version, status } = route;
  return (
    <InlineConfirmButton
      iconLabel="Удалить маршрут"
      variant="danger"
      prompt={ROUTE_PROMPTS[status]}
      confirmLabel="Да, удалить"
      disabled={busy}
      onConfirm={() => act({ action: 'delete_route', id, version }, 'Маршрут удалён')}
    >
      <DeleteIcon compact={compact} />
    </InlineConfirmButton>
  );
}

export function DeleteResourceButton({ resource, busy, act }: DeleteButtonProps & { resource: PickupResource }) {
  const { id, version, kind } = resource;
  // Every kind other than 'driver' is worded as a vehicle, so a third kind would need its own
  // words here.
  const [what, done] = kind === 'driver' ? ['водителя', 'Водитель удалён'] : ['автомобиль', 'Автомобиль удалён'];
  return (
    <InlineConfirmButton
      iconLabel={`Удалить ${what}`}
      variant="danger"
      prompt={`Удалить ${what} из справочника? Если уже был в маршрутах — запись уйдёт в архив и скроется из списка.`}
      confirmLabel="Удалить"
      disabled={busy}
      onConfirm={() => act({ action: 'delete_resource', id, version, kind }, done)}
    >
      <DeleteIcon />
    </InlineConfirmButton>
  );
}

/**
 * Hidden from screen readers, since the icon says nothing that the button's label does not.
 */
function DeleteIcon({ compact = false }: { compact?: boolean }) {
  return <IconTrash size={compact ? 16 : 20} stroke={1.75} aria-hidden="true" />;
}
