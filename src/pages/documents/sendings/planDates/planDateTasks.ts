import { canonicalCargoNumber } from '@/lib/cargo/cargoNumber';
import { sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import { readInstantMs } from '@/lib/wire/instants';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import type { PlanDateTask } from '../sendingsClient';

// The back end writes planned dates into the accounting system cargo by cargo; here is how far it has got.

export const PLAN_DATE_STATE_LABELS: Record<string, string> = {
  pending: 'В очереди',
  sending: 'Отправляется',
  verifying: 'Проверяем результат в 1С',
  done: 'Записано',
  uncertain: 'Требует сверки',
  error: 'Ошибка',
};

/** Each cargo once, in the form in which the queue knows it. */
export function uniqueCargoKeys(numbers: readonly string[]): string[] {
  return [...new Set(numbers.map(canonicalCargoNumber))].filter(Boolean);
}

export const sendingCargoKeys = rememberObjects((sending: WireRecord): readonly string[] =>
  uniqueCargoKeys(sendingCargoNumbers(sending)),
);

/** The numbers to ask for, always in the same order: a list that is only sorted anew asks for nothing new. */
export const watchedCargoKeys = rememberObjects((sendings: readonly WireRecord[]): readonly string[] =>
  [...new Set(sendings.flatMap(sendingCargoKeys))].sort(),
);

const changedAt = ({ updated_at }: PlanDateTask): number => readInstantMs(updated_at) ?? 0;

/** The newest task of each cargo; of two equally new ones the later. */
export function latestPlanDateTasks(tasks: readonly PlanDateTask[]): Map<string, PlanDateTask> {
  const latest = new Map<string, PlanDateTask>();
  for (const task of tasks) {
    const key = canonicalCargoNumber(task.cargo_number);
    const known = latest.get(key);
    if (key && (!known || changedAt(task) >= changedAt(known))) latest.set(key, task);
  }
  return latest;
}

const UNFINISHED = ['pending', 'sending', 'verifying'];

export const isUnfinished = ({ state }: PlanDateTask): boolean => UNFINISHED.includes(state);

/** Somebody has to look, and can start it anew. */
export const needsAttention = ({ state }: PlanDateTask): boolean => state === 'error' || state === 'uncertain';
