/*
 * Checks the save queue against a mocked server call: every workbook sent is noted by the name of
 * its first sheet, and its promise stays open until the test answers it by hand. That makes it
 * possible to edit, settle or replace while a save is under way. The queue keeps its lanes in the
 * module, so they outlive a single test; a job id of its own keeps each test from meeting what
 * another left behind.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { mayLoseUnsavedWork, pruneUnsavedWork } from '@/lib/forms/unsavedWork';
import { ApiError } from '@/lib/http/request';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { later } from '@/testing/later';
import { saveReturnsWorkbook } from './returnsClient';
import { queueSave, replaceStored, requireSaved, settleSaves, unsavedWorkbook } from './saveQueue';

// Vitest lifts this call above the imports, so the queue already gets the mock when it is loaded.
vi.mock('./returnsClient', () => ({ saveReturnsWorkbook: vi.fn() }));

const auth = { login: 'anna', password: 'p' };
/**
 * The sheet name is what ends up in `sent`, so it has to differ wherever a test tells workbooks
 * apart.
 */
const workbook = (name: string): ReturnsWorkbook => ({
  sheets: [{ id: 'itog', name, columns: [], rows: [] }],
  itogControlKeys: new Set(),
  excludedUlNumbers: new Set(),
});

/** What the server got, in its order. */
let sent: string[];
/**
 * Same order as `sent`: `answers[1]` decides the fate of the second workbook sent.
 */
let answers: { resolve: () => void; reject: (failure: Error) => void }[];

beforeEach(() => {
  sent = [];
  answers = [];
  // The promise does not settle by itself, so the lane stays busy until the test acts. The queue
  // ignores the value it resolves with.
  vi.mocked(saveReturnsWorkbook).mockImplementation((_auth, _jobId, { sheets }) => {
    sent.push(sheets[0]?.name ?? '');
    return new Promise((resolve, reject) => answers.push({ resolve: () => resolve(undefined as never), reject }));
  });
});

const save = (jobId: string, name: string) => queueSave(auth, jobId, workbook(name));

test('a session that had nothing to save saves its first edit', async () => {
  // With nothing waiting, `sendAll` must not be started: it would end before its promise is stored
  // in `running`, and that finished promise would then block the lane for good.
  await settleSaves(auth, '0');
  save('0', 'first');
  await vi.waitFor(() => expect(sent).toEqual(['first']));
  answers[0]?.resolve();
  await settleSaves(auth, '0');
});

test('edits wait for the save under way, and only the newest goes out after it', async () => {
  save('1', 'first');
  void settleSaves(auth, '1');
  await vi.waitFor(() => expect(sent).toEqual(['first']));
  save('1', 'second');
  save('1', 'third');
  // Ends the pause that 'third' has just begun. With its timer still set, the loop in `sendAll`
  // would stop after 'first' instead of going on. 'second' is gone by then, as `next` holds one
  // workbook.
  const settled = settleSaves(auth, '1');
  answers[0]?.resolve();
  await vi.waitFor(() => expect(sent).toEqual(['first', 'third']));
  answers[1]?.resolve();
  await settled;
  expect(sent).toHaveLength(2);
});

test('what is being typed does not go out with every save that lands', async () => {
  save('5', 'edit');
  const settled = settleSaves(auth, '5');
  await vi.waitFor(() => expect(sent).toEqual(['edit']));
  // Nobody stops typing in this test.
  queueSave(auth, '5', workbook('typed'), 3_600_000);
  answers[0]?.resolve();
  await settled;
  expect(sent).toEqual(['edit']);

  // Settling ends the hour-long pause and reaches the server call before its first await, so the
  // next line can look at `sent` without waiting.
  const left = settleSaves(auth, '5');
  expect(sent).toEqual(['edit', 'typed']);
  answers[1]?.resolve();
  await left;
  expect(unsavedWorkbook(auth, '5')).toBeNull();
});

test('a refused workbook goes out again with the next look at the queue', async () => {
  save('2', 'refused');
  const settled = settleSaves(auth, '2');
  await vi.waitFor(() => expect(sent).toEqual(['refused']));
  answers[0]?.reject(new Error('Нет связи'));
  await settled;
  // A refused workbook is put back into `next`, unless a newer edit has taken that place
  // meanwhile.
  expect(unsavedWorkbook(auth, '2')?.sheets[0]?.name).toBe('refused');
  const again = settleSaves(auth, '2');
  await vi.waitFor(() => expect(sent).toEqual(['refused', 'refused']));
  answers[1]?.resolve();
  await again;
  // Nothing waits any more, so this call must not send a third time.
  await settleSaves(auth, '2');
  expect(sent).toHaveLength(2);
});

test('an edit whose answer got lost is sent every half minute until it gets through; a refused one is not', async () => {
  vi.useFakeTimers();
  // Registered at once, so that real timers come back even when an expectation below fails.
  onTestFinished(() => void vi.useRealTimers());
  save('9', 'edit');
  // 100 ms is the default pause of `queueSave`; the edit goes out exactly when it ends.
  await vi.advanceTimersByTimeAsync(100);
  answers[0]?.reject(new TypeError('Failed to fetch'));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(sent).toEqual(['edit', 'edit']);
  // A 502 counts as a lost answer just as the failed fetch does, so another attempt follows 30 s
  // later.
  answers[1]?.reject(new ApiError(502, 'Bad gateway'));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(sent).toEqual(['edit', 'edit', 'edit']);
  answers[2]?.resolve();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sent).toHaveLength(3);
  expect(unsavedWorkbook(auth, '9')).toBeNull();

  save('9', 'refused');
  await vi.advanceTimersByTimeAsync(100);
  answers[3]?.reject(new ApiError(404, 'Сессия не найдена'));
  // Twice the retry pause: the 404 has set no timer, so the count stays at four, while the edit is
  // still kept.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sent).toHaveLength(4);
  expect(unsavedWorkbook(auth, '9')).not.toBeNull();
});

test('while the server makes the workbook anew nothing is saved; what was edited meanwhile ends with its success', async () => {
  const { answer, arrive } = later();
  const begun = later();
  const replacing = replaceStored(auth, '3', () => {
    begun.arrive();
    return answer;
  });
  // `replaceStored` first settles older saves and takes the lane only then. An edit made before
  // this point could still be sent.
  await begun.answer;
  save('3', 'edited meanwhile');
  // The lane is held by the replacement, so this call waits for it instead of starting a save.
  const opening = settleSaves(auth, '3');
  expect(sent).toEqual([]);
  arrive();
  await Promise.all([replacing, opening]);
  // Would send the edit if the replacement had left it in `next`.
  await settleSaves(auth, '3');
  expect(sent).toEqual([]);
});

test('when the server fails to make it anew, the edits of that time go out', async () => {
  const replacing = replaceStored(auth, '4', async () => {
    save('4', 'edited meanwhile');
    throw new Error('HTTP 504');
  });
  // The failure reaches the caller, and the edit goes out without waiting for the rest of its
  // pause.
  await expect(replacing).rejects.toThrow('HTTP 504');
  await vi.waitFor(() => expect(sent).toEqual(['edited meanwhile']));
  answers[0]?.resolve();
  await settleSaves(auth, '4');
  expect(unsavedWorkbook(auth, '4')).toBeNull();
});

test('refused edits are asked about before their owner signs out, and go with the sign-out', async () => {
  save('6', 'refused');
  const settled = settleSaves(auth, '6');
  await vi.waitFor(() => expect(sent).toEqual(['refused']));
  answers[0]?.reject(new Error('Нет связи'));
  await settled;
  // Answers no to the question, so `false` below means that there was something to lose. For boris
  // there is nothing, hence `true`; 'Anna' finds the edits of 'anna', since logins are compared by
  // their key.
  const confirm = vi.fn(() => false);
  vi.stubGlobal('window', { confirm });
  expect([mayLoseUnsavedWork('boris'), mayLoseUnsavedWork('Anna'), mayLoseUnsavedWork()]).toEqual([true, false, false]);
  pruneUnsavedWork(['boris']);
  // Asks about all logins, so it also needs the refused edit of job '9' from an earlier test to be
  // gone.
  expect(mayLoseUnsavedWork()).toBe(true);
  expect(unsavedWorkbook(auth, '6')).toBeNull();
  vi.unstubAllGlobals();
});

test('what the server draws from its own workbook waits for the newest edits, and fails with their refusal', async () => {
  save('7', 'edited');
  // One round of settling ends after 'edited', because 'typed' is still in its pause.
  // `requireSaved` sees that something waits in the state 'saving' and goes round again, which
  // sends it.
  const first = requireSaved(auth, '7');
  await vi.waitFor(() => expect(sent).toEqual(['edited']));
  // Typed while the first save is on its way.
  queueSave(auth, '7', workbook('typed'), 3_600_000);
  answers[0]?.resolve();
  await vi.waitFor(() => expect(sent).toEqual(['edited', 'typed']));
  answers[1]?.reject(new Error('Таблица закрыта'));
  await expect(first).rejects.toThrow('Таблица закрыта');

  // The refusal is not final: 'typed' was kept, goes out once more, and its success clears the
  // stored failure.
  const second = requireSaved(auth, '7');
  await vi.waitFor(() => expect(sent).toEqual(['edited', 'typed', 'typed']));
  answers[2]?.resolve();
  await second;
});

test('the next login neither sees nor saves what the one before could not save', async () => {
  save('8', 'of Anna');
  const settled = settleSaves(auth, '8');
  await vi.waitFor(() => expect(sent).toEqual(['of Anna']));
  answers[0]?.reject(new Error('Нет связи'));
  await settled;

  // The lane's key is made of login and job id, so boris gets an empty lane for the same session.
  const boris = { login: 'boris', password: 'b' };
  await settleSaves(boris, '8');
  expect(sent).toHaveLength(1);
  expect(unsavedWorkbook(boris, '8')).toBeNull();
  expect(unsavedWorkbook(auth, '8')).not.toBeNull();

  // Refused because of the password, for example.
  const renewed = { ...auth, password: 'new' };
  // The password is not part of the key: the same lane is found, and it takes over the new record
  // before it sends.
  const again = settleSaves(renewed, '8');
  expect(vi.mocked(saveReturnsWorkbook).mock.lastCall?.[0]).toBe(renewed);
  answers[1]?.resolve();
  await again;
});
