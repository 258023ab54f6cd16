/*
 * Chooses between the profile and the day overview by the page's current tab, and feeds both from
 * the shared page context.
 */
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { usePickupPage } from '../pickupContext';
import { DriverDayOverview } from './DriverDayOverview';
import { DriverProfilePanel } from './DriverProfilePanel';

/** The tabs beside the route: the driver's day and profile. */
export function DriverSideTab({ onDate }: { onDate: (date: string) => void }) {
  const page = usePickupPage();
  const { outbox, snapshot, date, hasStopInput, showNotice, selectRoute } = page;
  // Today in the city of the route page, which can differ from the date on the device.
  const today = pickupCityToday(page.city, page.now);

  // Unsaved stop input, waiting marks, a running action or an outbox that is not ready each block
  // an update.
  if (page.driverTab === 'profile') {
    return (
      <DriverProfilePanel
        profile={snapshot.driverProfile}
        account={page.account}
        route={page.route}
        blocked={page.busy || hasStopInput || outbox.items.length > 0 || !outbox.ready}
      />
    );
  }
  // For the remaining tab there is nothing to draw here.
  if (page.driverTab !== 'home') return null;
  // Going to today is refused with a notice while a stop has unsaved input. The route tab opens
  // only if selectRoute agrees.
  return (
    <DriverDayOverview
      routes={page.routes}
      jobs={snapshot.jobs}
      date={date}
      today={today}
      loading={page.loading}
      stale={page.stale}
      keptMarks={outbox.items.length}
      syncedAt={snapshot.syncedAt}
      error={page.error}
      onToday={() => (hasStopInput ? showNotice('Сначала сохраните данные текущей точки') : onDate(today))}
      onOpenRoute={(id) => selectRoute(id) && page.openDriverTab('route')}
    />
  );
}
