/*
 * Shows the selected route to its driver: progress and freshness on top, folded parts with the
 * stops and location sharing, and below them the current task. The task is derived on each render
 * from the route, its stops and the marks waiting on the device, so it is not stored here. One
 * blocked flag gathers the reasons why the route cannot be worked on and goes to both the stop
 * order button and the task. A hook scrolls to the task whenever another one takes its place.
 */
import { useEffect, useRef } from 'react';
import { cityLabel } from '@/lib/calculator/transportModes';
import { formatShortDateTime, getDateInfo } from '@/lib/dates/format';
import { jobWindowText } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute } from '@/lib/pickup/records';
import { PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { PickupRouteStatusBadge } from '@/ui/pickup/PickupRouteStatusBadge';
import { FoldedPart } from '../FoldedPart';
import { usePickupPage } from '../pickupContext';
import { StopOrderButton } from '../route/StopOrderDialog';
import { countClosedPickupJobs, pickupRouteStartAddress } from '../routeRules';
import styles from './DriverRouteScreen.module.css';
import { DriverRouteTask } from './DriverRouteTask';
import shared from './driver.module.css';
import { type DriverTask, driverTask } from './driverTask';
import { LocationSharingPanel } from './LocationSharingPanel';
import { StopNotes } from './StopNotes';
import { StopProgress } from './StopProgress';

/** The selected route on its driver's phone: how far it is, and the one thing to do now. */
export function DriverRouteScreen() {
  const { route } = usePickupPage();
  // Without a selected route nothing is drawn. The inner component can then call its hooks with a
  // route that is sure to be there.
  return route && <RouteOfDriver route={route} />;
}

function RouteOfDriver({ route }: { route: PickupRoute }) {
  const page = usePickupPage();
  const { stops, outbox, busy, error, stale, canOperate, snapshot, act } = page;
  // Marks that are still waiting on the device count here too, so the task may differ from what
  // the route and stops alone would give.
  const task = driverTask(route, stops, outbox.items);
  const { closed, total } = countClosedPickupJobs(stops);
  const isStarted = route.status === 'started';
  // The driver has not yet acknowledged the latest version: with 3 acknowledged and the route at
  // 4, work stops until the change is confirmed. Before the start this is not asked.
  const isChanged = isStarted && route.acknowledged_version !== route.version;
  // Any one of these is enough. A changed route is among them, so the button that acknowledges the
  // change must not depend on this flag, or it could never be pressed.
  const blocked = busy || task.isRouteMarkKept || !outbox.ready || !canOperate || isChanged;
  const taskRef = useShownTask(task);

  const synced = snapshot.syncedAt
    ? `Последняя синхронизация: ${formatShortDateTime(snapshot.syncedAt)}`
    : 'Время синхронизации неизвестно';
  // The version is the one handed over by the order dialog and not read from the route here.
  // Beyond blocked, the button is also locked by unsaved stop input, stale data, waiting marks or
  // a completed route, as each of these could make the new order clash with something.
  const saveOrder = (ids: string[], version: number) =>
    act({ action: 'reorder', id: route.id, version, ids, asDriver: true }, 'Порядок точек сохранён');
  // Location sharing is keyed by the route id, so another route starts with a fresh panel. The
  // task container has a tabIndex of -1 so that code can focus it without adding a stop for the
  // Tab key.
  return (
    <div className={styles.screen}>
      <section className={`q-card ${styles.head}`} aria-label={route.name}>
        <small className={shared.hint}>
          {cityLabel(route.city)} · {getDateInfo(route.date).text}
        </small>
        <h2>{route.name}</h2>
        <p>
          <PickupRouteStatusBadge status={route.status} /> · {route.start_time}
        </p>
        <div className={styles.progress}>
          <StopProgress label="Прогресс маршрута" closed={closed} total={total} />
          <span>
            {closed} / {total} точек
          </span>
        </div>
        {stale && <p className={shared.warning}>Офлайн-копия. Нажмите «Обновить» в шапке.</p>}
        <p className={shared.hint}>
          {synced} ·{' '}
          <span className={shared.kept} data-some={task.keptMarks > 0}>
            Ожидают отправки: {task.keptMarks}
          </span>
        </p>
      </section>
      {outbox.items.length > 0 && task.stage === 'on_stop' && (
        <p className={shared.hint}>
          Предыдущие отметки сохранены на устройстве. Можно продолжить забор после локальной отметки прибытия или
          работать с другой точкой; сохранённые действия ещё не подтверждены сервером.
        </p>
      )}
      {error && <p className={shared.error}>{error}</p>}
      <div className={styles.parts}>
        <FoldedPart title={`Все остановки · ${total}`}>
          <StopList route={route} stops={stops} />
          <StopOrderButton
            route={route}
            jobs={stops}
            disabled={blocked || page.hasStopInput || stale || task.keptMarks > 0 || route.status === 'completed'}
            busy={busy}
            error={error}
            onSave={saveOrder}
          />
        </FoldedPart>
        {isStarted && canOperate && (
          <FoldedPart title="Передача GPS диспетчеру">
            <LocationSharingPanel
              key={route.id}
              routeId={route.id}
              available={snapshot.locationAvailable === true}
              call={page.call}
            />
          </FoldedPart>
        )}
      </div>
      <div ref={taskRef} className={styles.task} tabIndex={-1}>
        <div className={styles.top} />
        <DriverRouteTask route={route} task={task} blocked={blocked} />
      </div>
    </div>
  );
}

/**
 * Lists the stops in the given order between the start and the depot. A status without a label is
 * shown as it is.
 */
function StopList({ route, stops }: { route: PickupRoute; stops: readonly PickupJob[] }) {
  // May be missing from the snapshot; the finish then has a default name and no address.
  const depot = route.snapshot.depot;
  return (
    <ol className={styles.stops}>
      <li>Старт: {pickupRouteStartAddress(route) || 'Склад QUARN'}</li>
      {stops.map((stop) => (
        <li key={stop.id}>
          <b>{stop.data.senderName}</b>
          <p>Заказчик: {stop.data.customerName || 'Нет данных'}</p>
          <p>{stop.data.address}</p>
          <p>
            {jobWindowText(stop)} · {PICKUP_JOB_STATUS_LABELS[stop.status] ?? stop.status}
          </p>
          <StopNotes data={stop.data} />
        </li>
      ))}
      <li>
        Финиш: {depot?.name || 'Склад QUARN'}
        <p>{depot?.data.address}</p>
      </li>
    </ol>
  );
}

/**
 * How long after a new task the screen follows its changes in size. Later growth, such as from the
 * driver's own input, no longer moves the page.
 */
const SETTLING_MS = 1000;

/**
 * With every new task the screen moves to it, as a stop does with its steps: the driver has one hand free, and it holds
 * the phone.
 */
function useShownTask({ stage, stop }: DriverTask) {
  // Coming back to the route tab runs the effect again. A new stop id counts as a new task even at
  // the same stage, while fresh data for the same stop and stage leaves the screen where it is.
  const isShown = usePickupPage().driverTab === 'route';
  const ref = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another task moves the screen
  useEffect(() => {
    // Kept in a constant so that the observer goes on with the element this run began with.
    const task = ref.current;
    // Scrolling or taking the focus while another tab is open would disturb what the driver is
    // doing there.
    if (!isShown || !task) return;
    // The pressed button is gone: keyboard and screen reader go on here.
    if (document.activeElement === document.body) task.focus({ preventScroll: true });
    // It grows once more when what was typed at the stop has been read from the device.
    const sizes = new ResizeObserver(() => {
      // With "nearest" nothing moves when the task is already in full view.
      task.scrollIntoView({ block: 'nearest' });
      // One that is higher than the window is read from its top, or from what has to be confirmed first.
      const start = task.querySelector('[role="alert"]') ?? task.firstElementChild;
      // Comes second so that it wins for a task higher than the window, where the first call may
      // have left the top out of view.
      start?.scrollIntoView({ block: 'nearest' });
    });
    // An observer reports once as soon as it starts, so the first scroll happens even if the size
    // never changes.
    sizes.observe(task);
    const settled = setTimeout(() => sizes.disconnect(), SETTLING_MS);
    // Another task, another tab or leaving the page ends the watch early, so an old observer
    // cannot pull the screen back.
    return () => {
      clearTimeout(settled);
      sizes.disconnect();
    };
  }, [isShown, stage, stop?.id]);
  return ref;
}
