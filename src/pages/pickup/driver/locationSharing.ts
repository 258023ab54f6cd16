/*
 * Sends the device's position for one route while the page is visible and reports each change of
 * state. An attempt, begun at the start, by the interval or by the page becoming visible, looks
 * for a position and hands it to the sending, and no second attempt begins before it has ended.
 * Failures either leave the interval running, which then tries anew, or stop everything for good.
 * Stopping cannot be undone; a new start is needed.
 */
import { failureText } from '@/lib/http/errorTexts';
import { ApiError } from '@/lib/http/request';
import { asText } from '@/lib/wire/record';
import type { PickupCall } from '../pickupClient';

export interface SharingState {
  /**
   * Waiting covers three cases: a position is being looked for, the page is hidden, or the server
   * did not accept the last position. An error does not mean by itself that sharing has ended.
   */
  status: 'waiting' | 'sending' | 'sent' | 'error';
  message: string;
  /** When the position that the dispatcher has now was taken. */
  measuredAt?: string;
}

interface LocationSharingOptions {
  routeId: string;
  call: PickupCall;
  geolocation: Pick<Geolocation, 'getCurrentPosition'>;
  document: Pick<Document, 'visibilityState' | 'addEventListener' | 'removeEventListener'>;
  onState: (state: SharingState) => void;
  /** Going on makes no sense: the state has said why. */
  onSwitchOff: () => void;
}

const INTERVAL_MS = 300_000;
/** Always a fresh position: an old one would send the dispatcher to where the driver was. */
const FRESH = { enableHighAccuracy: true, maximumAge: 0, timeout: 10_000 };
const PERMISSION_DENIED = 1;
/**
 * After these statuses repeating makes no sense and sharing ends. Others, such as 503, leave it to
 * the next interval.
 */
const FINAL_REFUSALS = [400, 401, 403];

const LOCATING: SharingState = { status: 'waiting', message: 'Определяем местоположение…' };
const PAUSED: SharingState = {
  status: 'waiting',
  message: 'Передача приостановлена, пока экран маршрута скрыт.',
};

/** Reports the device's position at once and every five minutes while the page can be seen. Gives what stops it. */
export function startLocationSharing(options: LocationSharingOptions): () => void {
  const { routeId, call, geolocation, document, onState, onSwitchOff } = options;
  // Once false it stays false, and answers that come later change nothing on the screen.
  let isActive = true;
  // Covers both finding the position and sending it, so a slow attempt makes the ticks during it
  // pass without effect.
  let isUnderWay = false;
  const isSeen = () => document.visibilityState === 'visible';

  const stop = () => {
    isActive = false;
    clearInterval(timer);
    document.removeEventListener('visibilitychange', onVisibility);
  };
  const show = (state: SharingState) => isActive && onState(state);
  // The message is shown before the stop, because nothing is shown after it. The check at the top
  // keeps the switch-off from being reported twice.
  const fail = (message: string, isFinal = false) => {
    if (!isActive) return;
    onState({ status: 'error', message });
    if (!isFinal) return;
    stop();
    onSwitchOff();
  };

  const send = async ({ coords, timestamp }: GeolocationPosition) => {
    // Checked again, as the page may have been hidden, or sharing stopped, while the position was
    // being found. The position is then dropped.
    if (!isActive || !isSeen()) return;
    show({ status: 'sending', message: 'Передаём координаты…' });
    const { latitude, longitude, accuracy } = coords;
    const measured_at = new Date(timestamp).toISOString();
    try {
      show(stateOfReply(await call({ action: 'location', id: routeId, latitude, longitude, accuracy, measured_at })));
    } catch (failure) {
      // An ApiError carries the server's status: 403 ends sharing, 503 does not. Anything else is
      // taken for a lost connection.
      if (failure instanceof ApiError) fail(failureText(failure), FINAL_REFUSALS.includes(failure.status));
      else fail('Нет связи. Повторим передачу с новыми координатами.');
    }
  };

  const attempt = () => {
    if (!isActive || isUnderWay || !isSeen()) return;
    isUnderWay = true;
    // Has to run on success as well as on refusal, or no later attempt would begin. When the
    // request itself throws, sharing ends anyway.
    const end = () => {
      isUnderWay = false;
    };
    try {
      geolocation.getCurrentPosition(
        (position) => void send(position).finally(end),
        ({ code }) => {
          end();
          if (code === PERMISSION_DENIED) {
            fail('Доступ к геолокации запрещён. Разрешите его в настройках устройства или браузера.', true);
          } else fail('Не удалось определить позицию. Проверьте геолокацию; попробуем снова.');
        },
        FRESH,
      );
    } catch {
      fail('Геолокация недоступна в этом приложении. Откройте маршрут в браузере по HTTPS.', true);
    }
  };
  const onVisibility = () => {
    // Shown before the attempt, whose own messages must come later to remain on the screen.
    show(isSeen() ? LOCATING : PAUSED);
    attempt();
  };

  const timer = setInterval(attempt, INTERVAL_MS);
  document.addEventListener('visibilitychange', onVisibility);
  show(LOCATING);
  // Comes last, because an attempt can fail for good at once, and stopping then needs the timer
  // and the listener to exist.
  attempt();
  return stop;
}

function stateOfReply(reply: Record<string, unknown>): SharingState {
  // A warning counts before acceptance: a position that was accepted with a warning is still shown
  // as an error, though sharing goes on.
  const warning = asText(reply.warning);
  if (warning) return { status: 'error', message: `GPS ненадёжен: ${warning}. Диспетчер видит предупреждение.` };
  if (reply.accepted !== true) return { status: 'waiting', message: 'Ожидаем новую позицию GPS' };
  return { status: 'sent', message: 'Координаты переданы диспетчеру', measuredAt: asText(reply.measured_at) };
}
