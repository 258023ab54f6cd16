/*
 * Shows the driver's contact data, the vehicle of the selected route, and the version panel of the
 * application. Name and contacts come from the driver's profile, with the account login standing
 * in for a missing name, while the vehicle comes from the route's own snapshot.
 */
import type { Account } from '@/lib/accounts/types';
import { getDateInfo } from '@/lib/dates/format';
import type { DriverProfile, PickupRoute } from '@/lib/pickup/records';
import { VersionInfo } from '@/ui/VersionInfo';
import styles from './DriverProfilePanel.module.css';
import shared from './driver.module.css';

interface DriverProfilePanelProps {
  /**
   * When it is missing, the panel asks the driver to turn to the dispatcher.
   */
  profile?: DriverProfile;
  account: Account;
  /** The selected one. */
  route: PickupRoute | null;
  /** An update would lose what is not on the server yet. */
  blocked: boolean;
}

/** Who drives and what, and the application on this device. */
export function DriverProfilePanel({ profile, account, route, blocked }: DriverProfilePanelProps) {
  // Undefined without a route or without a vehicle in its snapshot; the vehicle line is then left
  // out.
  const vehicle = route?.snapshot.vehicle;
  // The blocked flag reaches the version panel as a text that gives the reason, and as an empty
  // one when nothing stands in the way.
  return (
    <div className={styles.panel}>
      <section className={`q-card ${styles.driver}`}>
        <small className={shared.eyebrow}>ВОДИТЕЛЬ QUARN</small>
        <h2>{profile?.name || account.login}</h2>
        <p>{account.login}</p>
        {profile?.phone && <p>{profile.phone}</p>}
        {profile?.phoneExtra && <p>Дополнительный телефон: {profile.phoneExtra}</p>}
        {profile?.carrier && <p>Перевозчик: {profile.carrier}</p>}
        {!profile && <p>Карточка водителя недоступна. Попросите диспетчера проверить справочник.</p>}
        {route && vehicle && (
          <p className={styles.vehicle}>
            Снимок рейса на {getDateInfo(route.date).text}:{' '}
            <b>
              {vehicle.name} · {vehicle.data.plate}
            </b>
          </p>
        )}
      </section>
      <VersionInfo
        hint="Перед обновлением завершите ввод на текущей точке и отправьте сохранённые отметки."
        blockedBy={blocked ? 'Сначала сохраните данные точки и дождитесь синхронизации.' : ''}
      />
    </div>
  );
}
