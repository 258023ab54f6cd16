/*
 * Checks how the queue of planned dates is followed, with the provider and the progress bar drawn
 * together in a browser and fetch replaced. Each test sets what the queue answers, renders a
 * sending, then moves the clock, fires the queued event or changes the sendings, and reads the
 * outcome from the bar or from the calls made. Answers that must come late are held back and
 * released by hand, which fixes the order of events that would otherwise race.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { WireRecord } from '@/lib/wire/record';
import { later } from '@/testing/later';
import { renderPart, sampleAuth } from '@/testing/render';
import type { PlanDateTask } from '../sendingsClient';
import { PlanDateProgress } from './PlanDateProgress';
import { PlanDateQueueProvider } from './PlanDateQueueProvider';
import { firePlanDateQueued } from './queueSendingPlanDate';

const send = vi.spyOn(window, 'fetch');
const hidden = vi.spyOn(document, 'hidden', 'get');
const auth = sampleAuth('staff');

beforeEach(() => {
  // Date is faked together with the intervals, because each tick compares the time with when the
  // next look is due. setTimeout stays real, so expectations that poll can go on waiting.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  send.mockReset();
  hidden.mockReset();
});

/**
 * Tasks share one time of change unless told otherwise, so between two of the same cargo the later
 * in the list wins.
 */
const task = (cargo_number: string, state: string, updated_at = '2026-05-01T10:00:00Z'): PlanDateTask => ({
  cargo_number,
  target_date: '2026-05-20',
  state,
  last_error: state === 'error' ? 'Закрыта' : '',
  updated_at,
});
const answer = (body: object) =>
  new Response(JSON.stringify(body), { headers: { 'content-type': 'application/json' } });
/**
 * Builds a new Response for each call, since a body can be read only once.
 */
const answerWith = (...tasks: PlanDateTask[]) => send.mockImplementation(async () => answer({ tasks }));

const sendingOf = (...numbers: string[]): WireRecord => ({ Посылки: numbers.map((Перевозка) => ({ Перевозка })) });
/**
 * The row shown and the sendings watched are separate, so a test can widen the second and leave
 * the first alone.
 */
const screen = (sending: WireRecord, sendings = [sending]) => (
  <PlanDateQueueProvider auth={auth} sendings={sendings}>
    <PlanDateProgress row={sending}>нет</PlanDateProgress>
  </PlanDateQueueProvider>
);
const bar = () => page.getByRole('progressbar');

test('numbers are asked for by five hundred, one request after another', async () => {
  const numbers = Array.from({ length: 1200 }, (_, index) => String(index + 1));
  let running = 0;
  // The counter goes down only after a pause, so a second request started alongside the first
  // would find it at 2.
  send.mockImplementation(async () => {
    running += 1;
    expect(running).toBe(1);
    await Promise.resolve();
    running -= 1;
    return answer({ tasks: [] });
  });
  await renderPart(screen(sendingOf(...numbers)));
  await expect.poll(() => send.mock.calls.length).toBe(3);
  // 1200 numbers in slices of 500 make three requests, the last with the 200 that are left.
  const asked = send.mock.calls.map(([, request]) => JSON.parse(String(request?.body)).cargoNumbers.length);
  expect(asked).toEqual([500, 500, 200]);
});

test('a busy queue is read again after half a minute, but not for a page that nobody sees', async () => {
  // Both spellings of 12 are one cargo and equally new, so its error wins over verifying. For 13
  // the done task wins over the older error although it stands first. 14 has no task, which leaves
  // 1 of 2.
  answerWith(
    task('000000012', 'verifying'),
    task('12', 'error'),
    task('13', 'done'),
    task('13', 'error', '2026-04-01'),
  );
  await renderPart(screen(sendingOf('0000-12', '13', '14')));
  // The newest task of each cargo counts, of two equally new ones the later.
  await expect.element(bar()).toHaveAttribute('aria-valuetext', 'Записано 1 из 2; требуют внимания: 1');

  answerWith(task('12', 'pending'));
  send.mockClear();
  // Two minutes are longer than either pause, so a look is due and only the hidden page holds it
  // back; the event is held back in the same way.
  hidden.mockReturnValue(true);
  await vi.advanceTimersByTimeAsync(120_000);
  firePlanDateQueued();
  expect(send).not.toHaveBeenCalled();
  hidden.mockReturnValue(false);
  // The look missed meanwhile is made at the first tick after the page is seen again.
  await vi.advanceTimersByTimeAsync(10_000);
  await expect.element(page.getByText('В очереди: 1')).toBeVisible();

  send.mockClear();
  // The pending task sets the next look 30 seconds after the answer. The faked clock stands still
  // while the answer is awaited, so ticks at 10 and 20 seconds pass and the third one asks.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(send).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(send).toHaveBeenCalledOnce();
});

test('what is queued is read at once, unless an answer is still on its way', async () => {
  const first = later<Response>();
  send.mockImplementation(() => first.answer);
  await renderPart(screen(sendingOf('12')));
  // The first request has no answer yet, so the event starts no second one.
  firePlanDateQueued();
  expect(send).toHaveBeenCalledOnce();
  first.arrive(answer({ tasks: [task('12', 'done')] }));
  await expect.element(bar()).toHaveTextContent('1/1');

  answerWith(task('12', 'sending'));
  // The clock is not moved here: the event alone brings the new look, well before the pause is
  // over.
  firePlanDateQueued();
  await expect.element(bar()).toHaveTextContent('0/1');
  // The planned date itself stays beside it.
  await expect.element(page.getByText('нет')).toBeVisible();
});

test('a look at the queue from before a task was resumed does not show it as failed again', async () => {
  answerWith(task('12', 'error'), task('13', 'sending'));
  await renderPart(screen(sendingOf('12', '13')));
  await expect.element(bar()).toHaveTextContent('0/2');
  const early = later<Response>();
  // Resuming is answered at once with a task changed at 10:05, while the look at the queue stays
  // open.
  send.mockImplementation(async (_, request) =>
    String(request?.body).includes('"resume"')
      ? answer({ task: task('12', 'pending', '2026-05-01T10:05:00Z') })
      : early.answer,
  );
  // Starts the look that will bring the old state; the event fired by the resuming finds it still
  // running and asks nothing.
  firePlanDateQueued();
  await page.getByText('0/2').click();
  await page.getByRole('button', { name: 'Продолжить отправку 12' }).click();
  await expect.element(page.getByText('В очереди: 1')).toBeVisible();
  // The error in this answer is from 10:00 and loses to the resumed task from 10:05, while 13 is
  // taken over as done.
  early.arrive(answer({ tasks: [task('12', 'error'), task('13', 'done')] }));
  await expect.element(bar()).toHaveTextContent('1/2');
  await expect.element(page.getByText('В очереди: 1')).toBeVisible();
});

test('the answer for sendings that are no longer loaded is dropped', async () => {
  const old = later<Response>();
  send.mockImplementationOnce(() => old.answer);
  const sending = sendingOf('12');
  const { rerender } = await renderPart(screen(sending));
  answerWith(task('12', 'done'));
  // Another cargo changes the list of numbers watched, so the first reader is stopped and a new
  // one asks for both.
  await rerender(screen(sending, [sending, sendingOf('13')]));
  await expect.element(bar()).toHaveTextContent('1/1');
  const late = answer({ tasks: [task('12', 'error')] });
  // Reading the copy to its end, and then giving pending promises a turn, lets the late answer be
  // worked through before the bar is looked at again. Without the wait the last check could pass
  // too early.
  const sameLate = late.clone();
  old.arrive(late);
  await sameLate.text();
  await vi.advanceTimersByTimeAsync(0);
  await expect.element(bar()).toHaveTextContent('1/1');
});

test('a failed look at the queue keeps what is known and says so; without a queue the planned date stays', async () => {
  answerWith(task('12', 'done'));
  const { unmount } = await renderPart(screen(sendingOf('12')));
  await expect.element(bar()).toHaveTextContent('1/1');
  // An answer without tasks counts as a failed look.
  send.mockImplementation(async () => answer({}));
  firePlanDateQueued();
  await expect.element(page.getByText('Нет обновления')).toBeVisible();
  await expect.element(bar()).toHaveTextContent('1/1');
  await unmount();

  // A new mount knows no tasks from before, so there is no bar and the failure stands beside the
  // planned date.
  await renderPart(screen(sendingOf('12')));
  await expect.element(page.getByText('нет · Очередь недоступна')).toBeVisible();
});
