/*
 * Draws a table of switches for each group of events, with one column per channel, plus the switch
 * for this device where native push exists. useNotificationChoices loads and saves the choices; a
 * press calls its toggle with the channel, the event and the value wanted, and the table is drawn
 * from choices. A failed save is reported in the frame's notice with a retry, while a failed first
 * load takes the place of the tables.
 */
import { Button } from '@mantine/core';
import { loginKey } from '@/lib/accounts/loginKey';
import { isNativePushEnvironment } from '@/lib/push/nativePush';
import { FormError } from '@/ui/forms/FormError';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { DevicePushSwitch } from './DevicePushSwitch';
import styles from './NotificationsView.module.css';
import { type Channel, isNotificationOn, NOTIFICATION_GROUPS } from './notificationChoices';
import profile from './profile.module.css';
import { useNotificationChoices } from './useNotificationChoices';
import { ViewFrame } from './ViewFrame';
import type { ProfileViewProps } from './viewTypes';

/**
 * The order here sets the columns in the head and in the rows alike, which keeps the switches
 * under their labels.
 */
const CHANNELS: readonly { key: Channel; label: string }[] = [
  { key: 'push', label: 'Push' },
  { key: 'email', label: 'E-mail' },
];

type NotificationsViewProps = Pick<ProfileViewProps, 'title' | 'account' | 'onBack'>;

/** Begins anew with another login: choices of one must never be saved for the other. */
export function NotificationsView(props: NotificationsViewProps) {
  // A changed key makes React drop the old component with its state, including that of
  // useNotificationChoices and DevicePushSwitch.
  return <Notifications key={loginKey(props.account.login)} {...props} />;
}

function Notifications({ title, account, onBack }: NotificationsViewProps) {
  // Once there are choices they stay on screen during a reload or after a failed one: the spinner
  // and the load error both require that there are none.
  const { choices, loading, loadError, reload, saveError, retrySave, toggle } = useNotificationChoices(account.login);
  return (
    <ViewFrame
      title={title}
      onBack={onBack}
      notice={
        saveError && (
          <div className={styles.notice}>
            <FormError>{saveError}</FormError>
            <Button variant="subtle" data-one-press onClick={retrySave}>
              Повторить
            </Button>
          </div>
        )
      }
    >
      <div className={profile.columns}>
        {isNativePushEnvironment() && <DevicePushSwitch account={account} />}
        {!choices && loading && <Spinner label="Загрузка…" />}
        {!choices && loadError && <InlineErrorAlert message={loadError} onRetry={reload} />}
        {choices &&
          NOTIFICATION_GROUPS.map((group) => (
            <div key={group.title} className={`q-card ${profile.group}`}>
              <table className={styles.table}>
                <thead>
                  <tr>
                    <th scope="col">{group.title}</th>
                    {CHANNELS.map(({ key, label }) => (
                      <th key={key} scope="col">
                        {label}
                      </th>
                    ))}
                  </tr>
                </thead>
                <tbody>
                  {group.events.map(({ id, label: event, emailOnly }) => (
                    <tr key={id}>
                      <th scope="row">{event}</th>
                      {CHANNELS.map(({ key, label }) => {
                        // An event that was never switched has no entry of its own, so its state
                        // comes from isNotificationOn and not straight from choices. By default a
                        // paid bill is on for e-mail, for example, and a delivery is off.
                        const isOn = isNotificationOn(choices[key], id);
                        // An event that goes out by e-mail only leaves its push cell empty; the
                        // cell itself stays, so the e-mail switch does not slip into the wrong
                        // column.
                        return (
                          <td key={key} data-one-press>
                            {!(emailOnly && key === 'push') && (
                              <TapSwitch
                                label={`${event}: ${label}`}
                                checked={isOn}
                                onToggle={() => toggle(key, id, !isOn)}
                              />
                            )}
                          </td>
                        );
                      })}
                    </tr>
                  ))}
                </tbody>
              </table>
            </div>
          ))}
      </div>
    </ViewFrame>
  );
}
