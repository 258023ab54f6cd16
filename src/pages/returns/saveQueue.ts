import { useSyncExternalStore } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { AuthRecord } from '@/lib/accounts/types';
import { createListeners } from '@/lib/async/listeners';
import { addUnsavedSource } from '@/lib/forms/unsavedWork';
import { isLostAnswer } from '@/lib/http/lostAnswer';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { saveReturnsWorkbook } from './returnsClient';

// Saves outlive the page: leaving it loses nothing. Each session has one save at a time, always of its newest workbook.
// Whoever signs in next sees and saves none of it.

export type SaveState = 'saved' | 'saving' | 'failed';

/** In which the new rows get onto the screen: writing down a workbook of megabytes holds the page. */
const PAINT_PAUSE_MS = 100;

/** After which a save whose answer got lost is tried again. Browsers often don't notice that the connection is back. */
const RETRY_PAUSE_MS = 30_000;

interface Lane {
  jobId: string;
  /** Whose edits these are, with the newest password. */
  auth: AuthRecord;
  state: SaveState;
  /** What is still to be sent; also what the server has refused. */
  next: ReturnsWorkbook | null;
  /** Why the last attempt to save has failed; null once everything is saved. */
  refusal: unknown;
  /** Runs while `next` waits for a pause in the editing, or for the next attempt. */
  timer: ReturnType<typeof setTimeout> | undefined;
  /** What the server is doing with the session's workbook. It never fails. */
  running: Promise<void> | null;
}

const lanes = new Map<string, Lane>();
const listeners = createListeners();

addUnsavedSource(
  (login) => [...lanes.values()].some((lane) => lane.state !== 'saved' && (!login || isOwner(lane, login))),
  {
    prune: (logins) => {
      for (const [key, lane] of lanes) {
        if (logins.some((login) => isOwner(lane, login))) continue;
        dropNext(lane);
        lanes.delete(key);
      }
    },
  },
);

const isOwner = ({ auth }: Lane, login: string): boolean => loginKey(auth.login) === loginKey(login);

function laneOf(auth: AuthRecord, jobId: string): Lane {
  const key = JSON.stringify([loginKey(auth.login), jobId]);
  const lane = lanes.get(key) ?? {
    jobId,
    auth,
    state: 'saved',
    next: null,
    refusal: null,
    timer: undefined,
    running: null,
  };
  lanes.set(key, lane);
  return lane;
}

function endPause(lane: Lane): void {
  clearTimeout(lane.timer);
  lane.timer = undefined;
}

function setState(lane: Lane, state: SaveState): void {
  lane.state = state;
  if (state === 'saved') lane.refusal = null;
  listeners.tell();
}

/** Sends the workbook after the pause, in which further changes may replace it, and after the one before it has landed. */
export function queueSave(auth: AuthRecord, jobId: string, workbook: ReturnsWorkbook, pauseMs = PAINT_PAUSE_MS): void {
  const lane = laneOf(auth, jobId);
  lane.next = workbook;
  endPause(lane);
  setState(lane, 'saving');
  lane.timer = setTimeout(() => void settleSaves(auth, jobId), pauseMs);
}

/** Sends what waits and ends when the server has it, or has refused it. */
export async function settleSaves(auth: AuthRecord, jobId: string): Promise<void> {
  const lane = laneOf(auth, jobId);
  lane.auth = auth;
  endPause(lane);
  if (lane.next) lane.running ??= sendAll(lane);
  while (lane.running) await lane.running;
}

/** For what the server makes of the workbook that it has stored: fails when it still refuses the newest edits. */
export async function requireSaved(auth: AuthRecord, jobId: string): Promise<void> {
  const lane = laneOf(auth, jobId);
  do await settleSaves(auth, jobId);
  while (lane.next && lane.state === 'saving');
  if (lane.state === 'failed') throw lane.refusal;
}

async function sendAll(lane: Lane): Promise<void> {
  let refused: ReturnsWorkbook | null = null;
  // What is still being typed goes out when its own pause ends.
  while (lane.next && lane.timer === undefined) {
    const workbook = lane.next;
    lane.next = null;
    try {
      setState(lane, 'saving');
      await saveReturnsWorkbook(lane.auth, lane.jobId, workbook);
      refused = null;
    } catch (failure) {
      refused = workbook;
      lane.refusal = failure;
    }
  }
  lane.running = null;
  if (lane.next) return;
  // It goes out with the next edit, and on leaving.
  lane.next = refused;
  if (refused && isLostAnswer(lane.refusal)) {
    lane.timer = setTimeout(() => void settleSaves(lane.auth, lane.jobId), RETRY_PAUSE_MS);
  }
  setState(lane, refused ? 'failed' : 'saved');
}

/**
 * For what replaces the workbook on the server, or removes it. Nothing is saved until it ends: its success makes every
 * edit from before worthless, and after a failure the newest one goes out. What `edited` makes of the result is saved
 * before anybody who has waited reads what is stored.
 */
export async function replaceStored<T>(
  auth: AuthRecord,
  jobId: string,
  replace: () => Promise<T>,
  edited: (result: T) => ReturnsWorkbook | null = () => null,
): Promise<T> {
  const lane = laneOf(auth, jobId);
  await settleSaves(auth, jobId);
  // Somebody else who waited may have been quicker.
  while (lane.running) await lane.running;
  let end = () => {};
  lane.running = new Promise((resolve) => {
    end = resolve;
  });
  try {
    const result = await replace();
    dropSaves(jobId);
    lane.next = edited(result);
    return result;
  } finally {
    lane.running = null;
    if (lane.next) void settleSaves(auth, jobId);
    else setState(lane, 'saved');
    end();
  }
}

/** Another workbook has taken the place of what waits, whoever has edited it. */
function dropSaves(jobId: string): void {
  for (const lane of lanes.values()) {
    if (lane.jobId !== jobId) continue;
    dropNext(lane);
    if (!lane.running) setState(lane, 'saved');
  }
}

function dropNext(lane: Lane): void {
  endPause(lane);
  lane.next = null;
}

/** The newest edits of this login, as long as the server does not have them. */
export const unsavedWorkbook = (auth: AuthRecord, jobId: string): ReturnsWorkbook | null => laneOf(auth, jobId).next;

export function useSaveState(auth: AuthRecord, jobId: string | undefined): SaveState {
  return useSyncExternalStore(listeners.subscribe, () => (jobId === undefined ? 'saved' : laneOf(auth, jobId).state));
}

/** Why the newest edits of the session are not saved; null when there is nothing to tell. */
export function useSaveRefusal(auth: AuthRecord, jobId: string | undefined): unknown {
  return useSyncExternalStore(listeners.subscribe, () => (jobId === undefined ? null : laneOf(auth, jobId).refusal));
}
