import { ApiError } from '@/lib/http/request';
import type { PickupJob } from '@/lib/pickup/records';
import { asText, isRecord } from '@/lib/wire/record';
import { isUndelivered, type PickupRpcRequest } from '../pickupClient';

/** A driver's mark that waits on the device. */
export interface PickupOutboxItem {
  /** The request id of its body. */
  id: string;
  /** The command as it is sent, without credentials. */
  body: PickupRpcRequest & { requestId: string };
  title: string;
  /** Where it was made. */
  context?: { address: string; date: string; city: string };
  /** Why and how it was refused. */
  error?: string;
  status?: number;
}

/** "Отправляем: Прибыл на точку · Химки, 1" */
export function sendingText({ title, context }: PickupOutboxItem): string {
  return `Отправляем: ${[title, context?.address].filter(Boolean).join(' · ')}`;
}

/** What is stored under the key of the outbox; anything but a list of marks is none. */
export function readOutbox(stored: unknown): PickupOutboxItem[] {
  if (!Array.isArray(stored)) return [];
  return stored.filter((item): item is PickupOutboxItem => isRecord(item) && isRecord(item.body));
}

/** The one arrival of a job that waits to be sent, while nothing else of that job does. */
export function findQueuedArriveMark(
  job: PickupJob | undefined,
  items: readonly PickupOutboxItem[],
): PickupOutboxItem | null {
  const [mark, ...others] = job ? items.filter(({ body }) => body.id === job.id) : [];
  if (!job || !mark || others.length > 0 || mark.error || mark.status || mark.body.action !== 'arrive') return null;
  const seen = mark.body.version;
  // The server may have carried it out although its answer got lost.
  const fits = job.status === 'pending' ? seen === job.version : job.status === 'arrived' && seen === job.version - 1;
  return fits ? mark : null;
}

/** The stop as the driver knows it: an arrival that waits to be sent has happened. */
export function showQueuedArrival(job: PickupJob, items: readonly PickupOutboxItem[]): PickupJob {
  return findQueuedArriveMark(job, items) ? { ...job, status: 'arrived' } : job;
}

/**
 * What is done at a stop whose arrival still waits: the command for the version that the arrival will make, to be kept
 * without an attempt to send it. Null when nothing of the stop waits.
 */
export function chainAfterQueuedArrive(
  command: PickupRpcRequest,
  job: PickupJob | undefined,
  items: readonly PickupOutboxItem[],
): PickupRpcRequest | null {
  if (!items.some(({ body }) => body.id === command.id)) return null;
  const arrival = findQueuedArriveMark(job, items);
  const endsStop = command.action === 'complete' || command.action === 'problem';
  if (!arrival || !endsStop || command.version !== job?.version) {
    throw new Error('Сначала синхронизируйте предыдущую отметку этой точки и проверьте изменения.');
  }
  return { ...command, version: Number(arrival.body.version) + 1 };
}

/** These refusals concern the account or the server, not the mark. */
const STOPPING = [401, 403, 429];

interface FlushOptions {
  send: (item: PickupOutboxItem) => Promise<unknown>;
  /**
   * Whether the server already knows what this refused mark says: the dispatcher may have noted it by hand, or the driver
   * has pressed once more because the first answer got lost.
   */
  isKnown: (item: PickupOutboxItem) => Promise<boolean>;
  /** Gives what is stored now: another tab may have kept marks meanwhile. */
  save: (items: readonly PickupOutboxItem[]) => Promise<readonly PickupOutboxItem[]>;
  /** False once the page or the account has changed. */
  goesOn: () => boolean;
}

/** Sends the marks in their order. A refused one stays and holds back the later ones of its stop; gives what is left. */
export async function flushOutbox(
  items: readonly PickupOutboxItem[],
  { send, isKnown, save, goesOn }: FlushOptions,
): Promise<readonly PickupOutboxItem[]> {
  let left = items;
  const refused = new Set<string>();
  for (const item of items) {
    if (!goesOn()) break;
    const target = asText(item.body.id);
    if (refused.has(target)) continue;
    const refusal = await refusalOf(item, send);
    if (!refusal || (refusal.status === 409 && (await isKnown(item)))) {
      left = left.filter(({ id }) => id !== item.id);
    } else {
      const { message: error, status } = refusal;
      left = left.map((kept) => (kept.id === item.id ? { ...kept, error, status } : kept));
      refused.add(target);
    }
    left = await save(left);
  }
  return left;
}

/** Null when the mark was accepted. Fails with what ends the sending. */
async function refusalOf(item: PickupOutboxItem, send: FlushOptions['send']): Promise<ApiError | null> {
  try {
    await send(item);
    return null;
  } catch (failure) {
    if (isUndelivered(failure) || !(failure instanceof ApiError) || STOPPING.includes(failure.status)) throw failure;
    return failure;
  }
}
