import { readFirstSheetBytes } from './readFirstSheet';
import { writeWorkbook } from './writeWorkbook';

const TASKS = { read: readFirstSheetBytes, write: writeWorkbook };

export type SheetTasks = typeof TASKS;

export interface TaskCall {
  id: number;
  task: keyof SheetTasks;
  input: unknown;
}

export type TaskAnswer = { id: number } & ({ result: unknown } | { error: string });

self.addEventListener('message', async ({ data }: MessageEvent<TaskCall>) => {
  const run = TASKS[data.task] as (input: unknown) => Promise<unknown>;
  const answer: TaskAnswer = await run(data.input).then(
    (result) => ({ id: data.id, result }),
    (failure: unknown) => ({ id: data.id, error: failure instanceof Error ? failure.message : '' }),
  );
  self.postMessage(answer);
});
