/*
 * Looks up the task that a message names, runs it and posts one answer back: its result, or the
 * text of its failure.
 */
import { loadReader, readFileRows, readTrimmedSheets } from './sheetReader';
import { writeWorkbook } from './writeWorkbook';

const TASKS = {
  // A module's functions can't be cloned into a message, so the loaded library is not passed on.
  loadReader: async () => void (await loadReader()),
  readFileRows,
  readTrimmedSheets,
  writeWorkbook,
};

export interface TaskCall {
  task: keyof typeof TASKS;
  input: unknown;
}

export type TaskAnswer = { result: unknown } | { error: string };

self.addEventListener('message', async ({ data }: MessageEvent<TaskCall>) => {
  const run = TASKS[data.task] as (input: unknown) => Promise<unknown>;
  const answer: TaskAnswer = await run(data.input).then(
    (result) => ({ result }),
    (failure: unknown) => ({ error: failure instanceof Error ? failure.message : '' }),
  );
  self.postMessage(answer);
});
