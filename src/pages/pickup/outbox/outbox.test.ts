/*
 * Checks the rules for marks that wait on the device: which version a follow-up mark is given, and
 * what stays in the list after sending. Sending, the question whether the server already knows a
 * mark, and saving are all passed in as stubs, so neither network nor storage takes part. The
 * flush tests share one list of three marks, whose order matters.
 */
import { expect, test, vi } from 'vitest';
import { ApiError } from '@/lib/http/request';
import { pickupJob } from '@/testing/pickupJob';
import { chainAfterQueuedArrive, flushOutbox, type PickupOutboxItem } from './outbox';

/**
 * The request id is built from action and stop, so marks in one list stay distinct as long as no
 * such pair repeats. `refusal` is spread last to add the status and error of a refused mark.
 */
const mark = (action: string, id: string, version: number, refusal: Partial<PickupOutboxItem> = {}) => {
  const requestId = `${action} ${id}`;
  const context = { address: '', date: '2026-03-20', city: 'moscow' };
  return { id: requestId, body: { action, id, version, requestId }, title: '', context, ...refusal };
};
const arriveA = mark('arrive', 'a', 4);
const job = pickupJob({ id: 'a', version: 4 });

// `version: null` means the command needs no chaining, a number is the version it must carry, and
// `refused` means it must throw. An arrival waiting at version 4 gives 5. With the job already
// arrived at version 4, an arrival made for 3 fits and gives 3 + 1 = 4.
test.each([
  { when: 'nothing of the stop waits', marks: [mark('arrive', 'b', 1)], version: null },
  { when: 'its arrival waits', marks: [arriveA], version: 5 },
  {
    when: 'the server has the arrival, whose answer got lost',
    marks: [mark('arrive', 'a', 3)],
    arrived: true,
    version: 4,
  },
  {
    when: 'the arrival was refused',
    marks: [mark('arrive', 'a', 4, { status: 409, error: 'Изменён' })],
    refused: true,
  },
  { when: 'the dispatcher has changed the stop since', marks: [mark('arrive', 'a', 3)], refused: true },
  { when: 'the stop is done already', marks: [arriveA, mark('complete', 'a', 5)], refused: true },
])('the cargo is taken while $when', ({ marks, arrived, version, refused }) => {
  const complete = () =>
    chainAfterQueuedArrive(
      { action: 'complete', id: 'a', version: 4 },
      arrived ? { ...job, status: 'arrived' } : job,
      marks,
    );
  if (refused) expect(complete).toThrow('Сначала синхронизируйте предыдущую отметку');
  else expect(complete()?.version ?? null).toBe(version);
});

/**
 * The completion of stop 'a' carries version 5, the one its arrival at version 4 will make; stop
 * 'b' is independent of both.
 */
const kept = [arriveA, mark('complete', 'a', 5), mark('arrive', 'b', 1)];
const isKnown = vi.fn(async () => false);

test('a refused mark holds back the later ones of its stop only', async () => {
  const send = vi.fn(async ({ body }: PickupOutboxItem) => {
    if (body.id === 'a') throw new ApiError(409, 'Точка изменена');
  });
  // Must return a list, because sending goes on with what `save` gives back.
  const save = vi.fn(async (items: readonly PickupOutboxItem[]) => items);
  const left = await flushOutbox(kept, { send, isKnown, save, goesOn: () => true });
  expect(left).toEqual([{ ...arriveA, status: 409, error: 'Точка изменена' }, kept[1]]);
  expect(save).toHaveBeenLastCalledWith(left);
  // The arrival of 'a' and the mark of 'b'; the completion of 'a' is skipped without a request.
  expect(send).toHaveBeenCalledTimes(2);
});

// A 409 for something the server already knows counts as accepted: the arrival leaves the list and
// its stop is not blocked, so the completion is sent too.
test('an arrival that the dispatcher has noted by hand meanwhile does not hold back what was done there', async () => {
  const sent: unknown[] = [];
  const send = async ({ id }: PickupOutboxItem) => {
    sent.push(id);
    if (id === arriveA.id) throw new ApiError(409, 'Точка изменена');
  };
  const save = async (items: readonly PickupOutboxItem[]) => items;
  expect(await flushOutbox(kept, { send, isKnown: async () => true, save, goesOn: () => true })).toEqual([]);
  expect(sent).toEqual(kept.map(({ id }) => id));
});

// The first two mean that the command did not get through, the last two concern the account or the
// server. All four are thrown on before anything is saved, so no mark is labelled as refused.
test.each([new TypeError('offline'), new ApiError(503, ''), new ApiError(401, ''), new ApiError(429, '')])(
  'sending ends with %s and changes nothing',
  async (failure) => {
    const send = vi.fn().mockRejectedValue(failure);
    const save = vi.fn();
    await expect(flushOutbox(kept, { send, isKnown, save, goesOn: () => true })).rejects.toBe(failure);
    expect(send).toHaveBeenCalledTimes(1);
    expect(save).not.toHaveBeenCalled();
  },
);

test('sending ends before the next mark when the account changes', async () => {
  const send = vi.fn(async () => ({}));
  const left = await flushOutbox(kept, {
    send,
    isKnown,
    save: async (items) => items,
    // Asked before each mark: true before the first, false once `send` has been called. The first
    // mark is still removed and saved, the other two stay.
    goesOn: () => send.mock.calls.length === 0,
  });
  expect(left).toEqual(kept.slice(1));
});
