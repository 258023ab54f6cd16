/*
 * Lets the driver switch the sharing of the position on and off and report it as wrong. `isOn`
 * drives an effect that runs `startLocationSharing`, which feeds its states back and can switch
 * the panel off itself. `state` is kept apart from `isOn`, so a message can stay on view after
 * sharing has ended.
 */
import { Button } from '@mantine/core';
import { IconMapPin } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { randomUuid } from '@/lib/browser/randomId';
import { formatTimelineTime } from '@/lib/dates/format';
import type { PickupCall } from '../pickupClient';
import styles from './LocationSharingPanel.module.css';
import { type SharingState, startLocationSharing } from './locationSharing';

interface LocationSharingPanelProps {
  routeId: string;
  /** The back end takes positions. */
  available: boolean;
  call: PickupCall;
}

const NO_SERVICE: SharingState = {
  status: 'error',
  message: 'Устройство не поддерживает геолокацию. Откройте маршрут в браузере по HTTPS.',
};
const REPORTED: SharingState = {
  status: 'waiting',
  message: 'Позиция отмечена как ненадёжная. Передача остановлена. Включите её снова, когда GPS восстановится.',
};
/**
 * Sharing is stopped in this case too; just the word to the dispatcher did not get through.
 */
const NOT_REPORTED: SharingState = {
  status: 'error',
  message: 'Не удалось сообщить диспетчеру. Передача остановлена; повторите сообщение при наличии связи.',
};

/** The driver decides whether the dispatchers see where the vehicle is. */
export function LocationSharingPanel({ routeId, available, call }: LocationSharingPanelProps) {
  const [isOn, setIsOn] = useState(false);
  const [state, setState] = useState<SharingState | null>(null);
  const beginReport = useLatest();
  // Setting state while rendering makes React render again before any effect runs, so sharing does
  // not start while unavailable. The second pass finds `isOn` false, which ends the repetition. If
  // `available` comes back, the driver has to switch on again.
  if (isOn && !available) {
    setIsOn(false);
    setState(null);
  }

  useEffect(() => {
    if (!isOn) return;
    const { geolocation } = navigator;
    const onSwitchOff = () => setIsOn(false);
    // The returned value becomes the cleanup of the effect, run when `isOn`, the route or `call`
    // changes and on unmount. A caller that passes a new `call` on each render would therefore
    // restart the sharing each time.
    if (geolocation)
      return startLocationSharing({ routeId, call, geolocation, document, onState: setState, onSwitchOff });
    // The switch falls back to off, but the message stays, because switching off this way does not
    // touch `state`.
    setState(NO_SERVICE);
    onSwitchOff();
  }, [isOn, routeId, call]);

  const toggle = () => {
    // The answer to an earlier report says that sharing is off.
    beginReport();
    setState(null);
    setIsOn(!isOn);
  };
  const reportWrong = async () => {
    const isCurrent = beginReport();
    // Sharing ends before the report is sent, so it is off even if the report fails or hangs.
    setIsOn(false);
    setState(null);
    // Both outcomes are turned into a state, so a failed call does not reject and the click
    // handler can ignore the promise.
    const outcome = await call({ action: 'location_unreliable', id: routeId, requestId: randomUuid() }).then(
      () => REPORTED,
      () => NOT_REPORTED,
    );
    // A toggle or another report in the meantime has made this answer stale, and it is dropped.
    if (isCurrent()) setState(outcome);
  };

  return (
    <section className={styles.panel} aria-label="Местоположение водителя">
      <h3>
        <IconMapPin size={20} stroke={1.75} aria-hidden="true" />
        Моя геолокация <span data-on={isOn}>{isOn ? 'Включена' : 'Выключена'}</span>
      </h3>
      <p className={styles.hint}>
        Диспетчер увидит вашу позицию на карте. Передаём её каждые 5 минут, пока этот экран открыт. После выхода или
        блокировки экрана обновление прекращается.
      </p>
      {available ? (
        <Button variant="default" size="lg" data-one-press onClick={toggle}>
          {isOn ? 'Отключить передачу GPS' : 'Передавать моё местоположение'}
        </Button>
      ) : (
        <p>Передача GPS пока не подключена администратором.</p>
      )}
      <p role="status" className={styles.state} data-status={state?.status}>
        {state?.message}
        {state?.status === 'sent' && ` · ${formatTimelineTime(state.measuredAt)}`}
        {!isOn && !state && 'После отключения на мониторе останется последняя позиция с временем её получения.'}
      </p>
      {available && (
        <Button variant="default" data-one-press onClick={() => void reportWrong()}>
          Моя позиция неверна
        </Button>
      )}
    </section>
  );
}
