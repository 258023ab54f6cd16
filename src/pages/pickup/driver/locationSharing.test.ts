/*
 * Runs location sharing with a fake clock, a page whose visibility the test sets, and a
 * geolocation and server call that are mocks. Tests move the clock or turn the page, then count
 * requests and read the last state shown.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '@/lib/http/request';
import { startLocationSharing } from './locationSharing';

const MINUTES_5 = 300_000;
const POSITION = {
  coords: { latitude: 55.7, longitude: 37.6, accuracy: 12 },
  timestamp: Date.parse('2026-03-20T08:00:00Z'),
} as GeolocationPosition;

const call = vi.fn();
const getCurrentPosition = vi.fn<Geolocation['getCurrentPosition']>();
const onState = vi.fn();
const onSwitchOff = vi.fn();
let visibility: DocumentVisibilityState;
let page: EventTarget;

beforeEach(() => {
  vi.useFakeTimers();
  visibility = 'visible';
  // A new page for each test: a test that does not stop its sharing leaves a listener behind,
  // which must not hear the events of the next one.
  page = new EventTarget();
  call.mockReset().mockResolvedValue({ accepted: true, warning: '', measured_at: '2026-03-20T08:00:00Z' });
  // By default the position is found at once, inside the request itself.
  getCurrentPosition.mockReset().mockImplementation((found) => found(POSITION));
  onState.mockReset();
  onSwitchOff.mockReset();
});
afterEach(() => vi.useRealTimers());

const start = () =>
  startLocationSharing({
    routeId: 'r1',
    call,
    geolocation: { getCurrentPosition },
    document: {
      // A getter, because sharing looks at the visibility again before each step; a plain value
      // would stay what it was at the start.
      get visibilityState() {
        return visibility;
      },
      addEventListener: page.addEventListener.bind(page),
      removeEventListener: page.removeEventListener.bind(page),
    },
    onState,
    onSwitchOff,
  });
const turn = (to: DocumentVisibilityState) => {
  // Set before the event goes out, since the listener reads the new value while it handles the
  // event.
  visibility = to;
  page.dispatchEvent(new Event('visibilitychange'));
};
/**
 * The asynchronous form also lets promises settle, so passing 0 ms is enough for a reply to be
 * dealt with while the clock stands still.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const lastMessage = () => onState.mock.lastCall?.[0].message;

test('a fresh position goes out at once, every five minutes, and when the page is seen again', async () => {
  const stop = start();
  await pass(0);
  expect(call).toHaveBeenCalledExactlyOnceWith({
    action: 'location',
    id: 'r1',
    latitude: 55.7,
    longitude: 37.6,
    accuracy: 12,
    measured_at: '2026-03-20T08:00:00.000Z',
  });
  expect(lastMessage()).toBe('Координаты переданы диспетчеру');
  await pass(MINUTES_5);
  expect(call).toHaveBeenCalledTimes(2);

  turn('hidden');
  expect(lastMessage()).toBe('Передача приостановлена, пока экран маршрута скрыт.');
  // Two intervals go by while the page is hidden, and the count stays at 2. Turning it visible
  // sends the third without waiting for the next interval.
  await pass(2 * MINUTES_5);
  expect(call).toHaveBeenCalledTimes(2);
  turn('visible');
  await pass(0);
  expect(call).toHaveBeenCalledTimes(3);

  // After the stop neither the page event nor the clock may cause a fourth call.
  stop();
  turn('visible');
  await pass(MINUTES_5);
  expect(call).toHaveBeenCalledTimes(3);
});

test('a position that comes after the page was hidden stays on the device; a slow one is not asked for twice', async () => {
  // Holds back the position until the test calls this, as a slow device would.
  let find = () => {};
  getCurrentPosition.mockImplementation((found) => {
    find = () => found(POSITION);
  });
  start();
  // The tick after five minutes falls into the first request, which is still open, so no second
  // one is made.
  await pass(MINUTES_5);
  expect(getCurrentPosition).toHaveBeenCalledTimes(1);
  turn('hidden');
  find();
  // Lets the dropped position end its attempt; while that counts as under way, showing the page
  // again would ask for nothing.
  await pass(0);
  expect(call).not.toHaveBeenCalled();
  turn('visible');
  expect(getCurrentPosition).toHaveBeenCalledTimes(2);
});

test.each([
  { why: 'no connection', failure: new TypeError('offline'), message: 'Нет связи. Повторим', goesOn: true },
  { why: 'a server in trouble', failure: new ApiError(503, 'Сбой'), message: 'Сбой', goesOn: true },
  { why: 'a refusal', failure: new ApiError(403, 'Не ваш рейс'), message: 'Не ваш рейс', goesOn: false },
  { why: 'a forbidden position', code: 1, message: 'Доступ к геолокации запрещён.', goesOn: false },
  { why: 'no position', code: 3, message: 'Не удалось определить позицию.', goesOn: true },
])('after $why sharing goes on: $goesOn', async ({ failure, code, message, goesOn }) => {
  // A row fails either at the server, with a failure, or at the device, with a code.
  if (failure) call.mockRejectedValue(failure);
  if (code) getCurrentPosition.mockImplementation((_, refuse) => refuse?.({ code } as GeolocationPositionError));
  start();
  await pass(0);
  expect(onState.mock.lastCall?.[0]).toMatchObject({ status: 'error', message: expect.stringContaining(message) });
  expect(onSwitchOff).toHaveBeenCalledTimes(goesOn ? 0 : 1);
  await pass(MINUTES_5);
  // The tick after five minutes tells the two apart: 2 requests when sharing goes on, 1 when it
  // has been switched off.
  expect(getCurrentPosition).toHaveBeenCalledTimes(goesOn ? 2 : 1);
});
