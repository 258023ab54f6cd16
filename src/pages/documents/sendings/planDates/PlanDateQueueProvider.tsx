import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText } from '@/lib/http/errorTexts';
import type { WireRecord } from '@/lib/wire/record';
import { fetchPlanDateTasks, type PlanDateTask, resumePlanDateTask } from '../sendingsClient';
import { isUnfinished, latestPlanDateTasks, watchedCargoKeys } from './planDateTasks';
import { firePlanDateQueued, NO_QUEUE_TEXT, PLAN_DATE_QUEUED_EVENT } from './queueSendingPlanDate';

interface PlanDateQueue {
  /** The newest task of each cargo, by its canonical number. */
  byNumber: ReadonlyMap<string, PlanDateTask>;
  /** Why the last look at the queue failed; "" when it did not. */
  error: string;
  /** Absent for people who may only look. */
  resume?: (task: PlanDateTask) => Promise<void>;
}

const NO_TASKS: ReadonlyMap<string, PlanDateTask> = new Map();

const PlanDateQueueContext = createContext<PlanDateQueue>({ byNumber: NO_TASKS, error: '' });

export const usePlanDateQueue = () => useContext(PlanDateQueueContext);

const SLICE = 500;
const TICK_MS = 10_000;
const BUSY_PAUSE_MS = 30_000;
const QUIET_PAUSE_MS = 60_000;

interface PlanDateQueueProviderProps {
  /** Null for people who may not set planned dates: nothing is asked then. */
  auth: AuthRecord | null;
  /** All that are loaded: what is typed into the search must not start the queue anew. */
  sendings: readonly WireRecord[];
  children: ReactNode;
}

/** Follows the writing of planned dates for the sendings on the screen. */
export function PlanDateQueueProvider({ auth, sendings, children }: PlanDateQueueProviderProps) {
  const [tasks, setTasks] = useState(NO_TASKS);
  const [error, setError] = useState('');
  const { login, password, inn } = auth ?? {};
  const account = useMemo(
    () => (login && password ? { login, password, ...(inn && { inn }) } : null),
    [login, password, inn],
  );
  const numbers = account ? watchedCargoKeys(sendings) : [];
  const watched = useMemo(() => numbers.join(' '), [numbers]);

  useEffect(() => {
    setTasks(NO_TASKS);
    setError('');
    if (!account || !watched) return;
    return followQueue(account, watched.split(' '), {
      onTasks: (found) => {
        setError('');
        setTasks((old) => {
          // A task may have been resumed while the answer was on its way: the newer one counts.
          const known = [...old].filter(([number]) => found.has(number)).map(([, task]) => task);
          const latest = latestPlanDateTasks([...known, ...found.values()]);
          // The same answer again draws nothing.
          return sameTasks(old, latest) ? old : latest;
        });
      },
      onError: setError,
    });
  }, [account, watched]);

  const queue = useMemo<PlanDateQueue>(() => {
    if (!account) return { byNumber: tasks, error };
    const resume = async (task: PlanDateTask) => {
      const resumed = await resumePlanDateTask(account, task);
      if (resumed) setTasks((old) => latestPlanDateTasks([...old.values(), resumed]));
      firePlanDateQueued();
    };
    return { byNumber: tasks, error, resume };
  }, [account, tasks, error]);
  return <PlanDateQueueContext value={queue}>{children}</PlanDateQueueContext>;
}

const sameTasks = (one: ReadonlyMap<string, PlanDateTask>, other: ReadonlyMap<string, PlanDateTask>): boolean =>
  one.size === other.size && JSON.stringify([...one]) === JSON.stringify([...other]);

interface QueueReader {
  onTasks: (tasks: ReadonlyMap<string, PlanDateTask>) => void;
  onError: (message: string) => void;
}

/** Asks often while something is being written, else seldom, and never for a page that nobody sees. Gives the means to stop. */
function followQueue(auth: AuthRecord, numbers: readonly string[], reader: QueueReader): () => void {
  let dueAt = 0;
  let isAsking = false;
  let isStopped = false;

  const ask = async () => {
    isAsking = true;
    try {
      const tasks: PlanDateTask[] = [];
      for (let start = 0; start < numbers.length && !isStopped; start += SLICE) {
        const found = await fetchPlanDateTasks(auth, numbers.slice(start, start + SLICE));
        if (!found) throw new Error(NO_QUEUE_TEXT);
        tasks.push(...found);
      }
      const latest = latestPlanDateTasks(tasks);
      dueAt = Date.now() + ([...latest.values()].some(isUnfinished) ? BUSY_PAUSE_MS : QUIET_PAUSE_MS);
      if (!isStopped) reader.onTasks(latest);
    } catch (failure) {
      dueAt = Date.now() + QUIET_PAUSE_MS;
      if (!isStopped) reader.onError(failureText(failure));
    }
    isAsking = false;
  };
  const askUnlessBusy = () => {
    if (!isAsking && !document.hidden) void ask();
  };
  const askWhenDue = () => {
    if (Date.now() >= dueAt) askUnlessBusy();
  };

  askWhenDue();
  const timer = window.setInterval(askWhenDue, TICK_MS);
  window.addEventListener(PLAN_DATE_QUEUED_EVENT, askUnlessBusy);
  return () => {
    isStopped = true;
    window.clearInterval(timer);
    window.removeEventListener(PLAN_DATE_QUEUED_EVENT, askUnlessBusy);
  };
}
