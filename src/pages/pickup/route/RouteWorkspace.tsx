/*
 * Puts the selected route beside a list of routes, with all data read from the pickup page
 * context. A dispatcher also gets the unassigned jobs under that list. The main side shows the
 * driver's screen, the route's detail or a hint, depending on the mode and on whether a route is
 * selected.
 */
import { useScrollBox } from '@/ui/useScrollBox';
import { DriverRouteScreen } from '../driver/DriverRouteScreen';
import { usePickupPage } from '../pickupContext';
import { RouteDetail } from './RouteDetail';
import { RouteList } from './RouteList';
import styles from './RouteWorkspace.module.css';
import { CHOSEN_ROUTE } from './showChosenRoute';
import { UnassignedJobs } from './UnassignedJobs';

/** The day's routes and the selected one: to plan, to look at, or to drive. */
export function RouteWorkspace() {
  const { isDriverMode, isDispatcher, routes, route } = usePickupPage();
  // A dispatcher keeps the list even with no routes, because the unassigned jobs sit in it. For
  // others a single route leaves nothing to choose from.
  const hasList = isDispatcher || routes.length > 1;
  const box = useScrollBox<HTMLDivElement>('Рейсы');
  return (
    <div className={styles.workspace} data-list={hasList}>
      {hasList && (
        <div {...box} className={styles.side}>
          <RouteList />
          {isDispatcher && <UnassignedJobs />}
        </div>
      )}
      <div>
        <div id={CHOSEN_ROUTE} className={styles.start} />
        {route && (isDriverMode ? <DriverRouteScreen key={route.id} /> : <RouteDetail key={route.id} route={route} />)}
        {!route && (
          <p className={styles.nothing}>
            {isDriverMode
              ? 'На выбранный день маршрутов нет. Проверьте город и дату или обратитесь к диспетчеру.'
              : 'Выберите маршрут'}
          </p>
        )}
      </div>
    </div>
  );
}
