/*
 * Switches push notifications of one login on or off for this device. The stored token decides the
 * first position; after that only a successful call moves the switch, while useAction tells when
 * it is busy and holds the error shown below it.
 */
import { useState } from 'react';
import { activeCompanyInn } from '@/lib/accounts/accountRules';
import type { Account } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import {
  disableNativePushNotifications,
  enableNativePushNotifications,
  hasStoredNativeFcmToken,
} from '@/lib/push/nativePush';
import { FormError } from '@/ui/forms/FormError';
import styles from './profile.module.css';
import { RowGroup, ToggleRow } from './rows';

/** Whether this phone gets the login's notifications at all. */
export function DevicePushSwitch({ account }: { account: Account }) {
  const { login } = account;
  // Read once on mount, so another login needs a new mount, which the key in NotificationsView
  // brings about.
  const [isOn, setIsOn] = useState(() => hasStoredNativeFcmToken(login));
  const { busyKey, error, run } = useAction();
  const busy = busyKey !== null;

  const toggle = async () => {
    const result = isOn
      ? await disableNativePushNotifications(login)
      : await enableNativePushNotifications(login, activeCompanyInn(account, null) || undefined);
    // A refusal comes back as a result, not as an exception; throwing hands it to run as the error
    // to show and leaves isOn as it was.
    if (!result.ok) throw new Error(result.error);
    setIsOn(!isOn);
  };
  return (
    <RowGroup title="Это устройство">
      <ToggleRow
        title="Получать push-уведомления"
        state={busy ? 'Подождите…' : undefined}
        checked={isOn}
        disabled={busy}
        onToggle={() => run('toggle', toggle)}
      />
      {error && (
        <div className={styles.note}>
          <FormError>{error}</FormError>
        </div>
      )}
    </RowGroup>
  );
}
