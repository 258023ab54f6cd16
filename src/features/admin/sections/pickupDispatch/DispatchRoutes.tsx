/*
 * Shows pickup routes as a table, with a delete button only where the route is completed. Routes,
 * running deletions and the delete action all come from `PickupDispatch`; nothing is kept here.
 * The delete column is added inside the component because it needs that state, while the others
 * are constant.
 */
import { IconTrash } from '@tabler/icons-react';
import { isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import styles from './pickupDispatch.module.css';
import type { AdminPickupRouteRow } from './pickupDispatchApi';
import type { PickupDispatch } from './usePickupDispatch';

const keyOf = ({ id }: AdminPickupRouteRow) => id;

/**
 * The dashes come through `||`, so an empty text shows one just as a missing value does.
 */
const COLUMNS: readonly Column<AdminPickupRouteRow>[] = [
  { key: 'time', title: 'Время', width: 5, grow: 0, cell: ({ start_time }) => start_time || '—' },
  { key: 'name', title: 'Маршрут', width: 12, cell: ({ name }) => name },
  {
    key: 'status',
    title: 'Статус',
    width: 10.5,
    // The badge is drawn only for a known status; a route without one gets no delete button
    // either.
    cell: ({ status }) => (status ? <PickupRouteStatusBadge status={status} /> : '—'),
  },
  { key: 'driver', title: 'Водитель', width: 12, cell: ({ driverName }) => driverName || '—' },
  { key: 'vehicle', title: 'Авто', width: 8, cell: ({ vehiclePlate }) => vehiclePlate || '—' },
  {
    key: 'jobs',
    title: 'Заборы',
    width: 6,
    figures: true,
    // Two collected of four jobs read "2 / 4".
    cell: ({ collectedCount, jobCount }) => `${collectedCount} / ${jobCount}`,
  },
];

export function DispatchRoutes({ routes, deletingIds, deleteRoute }: PickupDispatch) {
  // Made anew with each change: a day has few routes.
  const columns: readonly Column<AdminPickupRouteRow>[] = [
    ...COLUMNS,
    {
      key: 'delete',
      title: '',
      width: 4,
      grow: 0,
      // The busy state goes by route id, so one deletion does not block the button of another
      // route. The button is a bare icon, and the route's name in `aria-label` tells it from the
      // others. `void` drops the promise, so a failure has to be reported by `deleteRoute` itself.
      cell: (route) =>
        route.status &&
        isPickupRouteCompleted(route.status) && (
          <BusyButton
            className={styles.delete}
            size="xs"
            variant="subtle"
            color="red"
            title="Удалить завершённый маршрут"
            aria-label={`Удалить завершённый маршрут «${route.name}»`}
            busy={deletingIds.has(route.id)}
            onClick={() => void deleteRoute(route)}
          >
            <IconTrash size={18} stroke={1.75} aria-hidden="true" />
          </BusyButton>
        ),
    },
  ];
  return <DataTable label="Маршруты заборов" columns={columns} rows={routes} keyOf={keyOf} />;
}
