import { beforeEach, expect, test, vi } from 'vitest';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { later } from '@/testing/later';
import { saveReturnsWorkbook } from './returnsClient';
import { queueSave, replaceStored, settleSaves, unsavedWorkbook } from './saveQueue';

vi.mock('./returnsClient', () => ({ saveReturnsWorkbook: vi.fn() }));

const auth = { login: 'anna', password: 'p' };
const workbook = (name: string): ReturnsWorkbook => ({
  sheets: [{ id: 'itog', name, columns: [], rows: [] }],
  itogControlKeys: new Set(),
  excludedUlNumbers: new Set(),
});

/** What the server got, in its order. */
let sent: string[];
let answers: { resolve: () => void; reject: (failure: Error) => void }[];
let errors: unknown[];

beforeEach(() => {
  sent = [];
  answers = [];
  errors = [];
  vi.mocked(saveReturnsWorkbook).mockImplementation((_auth, _jobId, { sheets }) => {
    sent.push(sheets[0]?.name ?? '');
    return new Promise((resolve, reject) => answers.push({ resolve: () => resolve(undefined as never), reject }));
  });
});

const save = (jobId: string, name: string) =>
  queueSave(jobId, { auth, workbook: workbook(name), onError: (failure) => errors.push(failure) });

test('a session that had nothing to save saves its first edit', async () => {
  await settleSaves('0');
  save('0', 'first');
  await vi.waitFor(() => expect(sent).toEqual(['first']));
  answers[0]?.resolve();
  await settleSaves('0');
});

test('edits wait for the save under way, and only the newest goes out after it', async () => {
  save('1', 'first');
  void settleSaves('1');
  await vi.waitFor(() => expect(sent).toEqual(['first']));
  save('1', 'second');
  save('1', 'third');
  const settled = settleSaves('1');
  answers[0]?.resolve();
  await vi.waitFor(() => expect(sent).toEqual(['first', 'third']));
  answers[1]?.resolve();
  await settled;
  expect(sent).toHaveLength(2);
});

test('what is being typed does not go out with every save that lands', async () => {
  save('5', 'edit');
  const settled = settleSaves('5');
  await vi.waitFor(() => expect(sent).toEqual(['edit']));
  // Nobody stops typing in this test.
  queueSave('5', { auth, workbook: workbook('typed'), onError: () => {} }, 3_600_000);
  answers[0]?.resolve();
  await settled;
  expect(sent).toEqual(['edit']);

  const left = settleSaves('5');
  expect(sent).toEqual(['edit', 'typed']);
  answers[1]?.resolve();
  await left;
  expect(unsavedWorkbook('5')).toBeNull();
});

test('a refused workbook is told of once and goes out again with the next look at the queue', async () => {
  save('2', 'refused');
  const settled = settleSaves('2');
  await vi.waitFor(() => expect(sent).toEqual(['refused']));
  answers[0]?.reject(new Error('Нет связи'));
  await settled;
  expect(errors).toEqual([new Error('Нет связи')]);
  expect(unsavedWorkbook('2')?.sheets[0]?.name).toBe('refused');
  const again = settleSaves('2');
  await vi.waitFor(() => expect(sent).toEqual(['refused', 'refused']));
  answers[1]?.resolve();
  await again;
  await settleSaves('2');
  expect(sent).toHaveLength(2);
});

test('while the server makes the workbook anew nothing is saved; what was edited meanwhile ends with its success', async () => {
  const { answer, arrive } = later();
  const begun = later();
  const replacing = replaceStored('3', () => {
    begun.arrive();
    return answer;
  });
  await begun.answer;
  save('3', 'edited meanwhile');
  const opening = settleSaves('3');
  expect(sent).toEqual([]);
  arrive();
  await Promise.all([replacing, opening]);
  await settleSaves('3');
  expect(sent).toEqual([]);
});

test('when the server fails to make it anew, the edits of that time go out', async () => {
  const replacing = replaceStored('4', async () => {
    save('4', 'edited meanwhile');
    throw new Error('HTTP 504');
  });
  await expect(replacing).rejects.toThrow('HTTP 504');
  await vi.waitFor(() => expect(sent).toEqual(['edited meanwhile']));
  answers[0]?.resolve();
  await settleSaves('4');
  expect(unsavedWorkbook('4')).toBeNull();
});
