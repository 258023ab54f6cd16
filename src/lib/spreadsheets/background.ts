import { loadReader, readTrimmedSheets, UNREADABLE_TEXT } from './sheetReader';
import type { TaskAnswer, TaskCall } from './sheetWorker';
import { writeWorkbook } from './writeWorkbook';

// Thousands of rows take a second to read or write, and a few bytes can keep a reader busy for hours. Beside the page it
// stays usable meanwhile.

/** Many times what a large workbook takes on a slow machine. */
const READING_LIMIT_MS = 30_000;

const NOT_STARTED_TEXT =
  'Не удалось начать работу с файлом. Проверьте интернет и повторите. Если не поможет, сохраните введённое и обновите страницу.';

type Task = TaskCall['task'];
type Run<Input, Result> = (input: Input) => Promise<Result>;

/** Neither waits for the other's library, nor ends with a file that can't be read. */
const read = createLane();
const write = createLane();

/** A file that can't be read in time is refused. */
export async function readInBackground<Input, Result>(
  task: Task,
  input: Input,
  readHere: Run<Input, Result>,
): Promise<Result> {
  // Over a weak line the reader itself may be long in coming.
  await read('loadReader', undefined, loadReader);
  return read(task, input, readHere, READING_LIMIT_MS);
}

export const readSheetsInBackground: typeof readTrimmedSheets = (bytes) =>
  readInBackground('readTrimmedSheets', bytes, readTrimmedSheets);

export const writeWorkbookInBackground: typeof writeWorkbook = (sheets) =>
  write('writeWorkbook', sheets, writeWorkbook);

/** For a page that stays open all day. */
export async function loadWriterAhead(): Promise<void> {
  // Without a network the first real task says so.
  await writeWorkbookInBackground([{ name: '', rows: [] }]).catch(() => undefined);
}

/** One worker, whose tasks come one after another, so that the limit is that of one file. */
function createLane() {
  /** It stays: a deployment takes its files away, and those that have been loaded by then go on working. */
  let worker: Worker | null = null;
  let turn: Promise<unknown> = Promise.resolve();

  const runBeside = (call: TaskCall, limitMs?: number): Promise<unknown> => {
    const current = worker ?? new Worker(new URL('./sheetWorker.ts', import.meta.url), { type: 'module' });
    worker = current;
    return new Promise((resolve, reject) => {
      const giveUp = () => {
        clearTimeout(timer);
        current.terminate();
        worker = null;
        reject(new Error(limitMs ? UNREADABLE_TEXT : NOT_STARTED_TEXT));
      };
      current.onerror = giveUp;
      current.onmessage = ({ data }: MessageEvent<TaskAnswer>) => {
        clearTimeout(timer);
        if ('error' in data) reject(new Error(data.error));
        else resolve(data.result);
      };
      current.postMessage(call);
      const timer = limitMs ? setTimeout(giveUp, limitMs) : undefined;
    });
  };

  /** Without workers, as in Node, the task runs where it is called. */
  return async <Input, Result>(
    task: Task,
    input: Input,
    runHere: Run<Input, Result>,
    limitMs?: number,
  ): Promise<Result> => {
    if (typeof Worker === 'undefined') return runHere(input);
    const answer = turn.then(() => runBeside({ task, input }, limitMs));
    turn = answer.catch(() => undefined);
    return answer as Promise<Result>;
  };
}
