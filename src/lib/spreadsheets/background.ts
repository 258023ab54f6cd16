import { holdPageDuring } from '@/lib/forms/unsavedWork';
import { readFirstSheetBytes } from './readFirstSheet';
import type { SheetTasks, TaskAnswer, TaskCall } from './sheetWorker';
import { writeWorkbook } from './writeWorkbook';

// Thousands of rows take a second to read or write. Beside the page it stays usable meanwhile. When worker and
// page find their libraries gone after a deployment, the page is kept with the files that were chosen in it.

export const readSheetInBackground: SheetTasks['read'] = (bytes) =>
  holdPageDuring(() => run('read', bytes, readFirstSheetBytes));

export const writeWorkbookInBackground: SheetTasks['write'] = (sheets) =>
  holdPageDuring(() => run('write', sheets, writeWorkbook));

/**
 * For a page that stays open all day: a deployment takes the writer's files away, and those that have been loaded by then
 * go on working.
 */
export async function loadWriterAhead(): Promise<void> {
  // Without a network the first real task says so.
  await run('write', [{ name: '', rows: [] }], writeWorkbook).catch(() => undefined);
}

interface Waiting {
  finish: (answer: TaskAnswer) => void;
  /** The worker cannot run here at all. */
  giveUp: () => void;
}

const waiting = new Map<number, Waiting>();
let worker: Worker | null = null;
let lastId = 0;

function startWorker(): Worker {
  const started = new Worker(new URL('./sheetWorker.ts', import.meta.url), { type: 'module' });
  started.addEventListener('message', ({ data }: MessageEvent<TaskAnswer>) => {
    waiting.get(data.id)?.finish(data);
    waiting.delete(data.id);
  });
  started.addEventListener('error', () => {
    worker = null;
    started.terminate();
    for (const { giveUp } of waiting.values()) giveUp();
    waiting.clear();
  });
  return started;
}

/** Without workers, as in Node, the task runs where it is called. */
async function run<Input, Result>(
  task: TaskCall['task'],
  input: Input,
  runHere: (input: Input) => Promise<Result>,
): Promise<Result> {
  if (typeof Worker === 'undefined') return runHere(input);
  return new Promise((resolve, reject) => {
    const id = ++lastId;
    waiting.set(id, {
      finish: (answer) => ('error' in answer ? reject(new Error(answer.error)) : resolve(answer.result as Result)),
      giveUp: () => resolve(runHere(input)),
    });
    worker ??= startWorker();
    worker.postMessage({ id, task, input } satisfies TaskCall);
  });
}
