import { useSyncExternalStore } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { createPageGuard } from '@/lib/forms/pageGuard';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { saveReturnsWorkbook } from './returnsClient';

// Saves outlive the page: leaving it loses nothing. Each session has one save at a time, always of its newest workbook.

export type SaveState = 'saved' | 'saving' | 'failed';

/** In which the new rows get onto the screen: writing down a workbook of megabytes holds the page. */
const PAINT_PAUSE_MS = 100;

interface Save {
  auth: AuthRecord;
  workbook: ReturnsWorkbook;
  onError: (failure: unknown) => void;
}

interface Lane {
  state: SaveState;
  /** What is still to be sent; also what the server has refused. */
  next: Save | null;
  /** Runs while `next` waits for a pause in the editing. */
  timer: ReturnType<typeof setTimeout> | undefined;
  /** What the server is doing with the session's workbook. It never fails. */
  running: Promise<void> | null;
}

const lanes = new Map<string, Lane>();
const guardPage = createPageGuard();
const listeners = new Set<() => void>();

function laneOf(jobId: string): Lane {
  const lane = lanes.get(jobId) ?? { state: 'saved', next: null, timer: undefined, running: null };
  lanes.set(jobId, lane);
  return lane;
}

function endPause(lane: Lane): void {
  clearTimeout(lane.timer);
  lane.timer = undefined;
}

function setState(lane: Lane, state: SaveState): void {
  lane.state = state;
  guardPage([...lanes.values()].some((one) => one.state !== 'saved'));
  for (const listener of listeners) listener();
}

/** Sends the workbook after the pause, in which further changes may replace it, and after the one before it has landed. */
export function queueSave(jobId: string, save: Save, pauseMs = PAINT_PAUSE_MS): void {
  const lane = laneOf(jobId);
  lane.next = save;
  endPause(lane);
  setState(lane, 'saving');
  lane.timer = setTimeout(() => void settleSaves(jobId), pauseMs);
}

/** Sends what waits and ends when the server has it, or has refused it. */
export async function settleSaves(jobId: string): Promise<void> {
  const lane = laneOf(jobId);
  endPause(lane);
  if (lane.next) lane.running ??= sendAll(jobId, lane);
  while (lane.running) await lane.running;
}

async function sendAll(jobId: string, lane: Lane): Promise<void> {
  let refused: Save | null = null;
  // What is still being typed goes out when its own pause ends.
  while (lane.next && lane.timer === undefined) {
    const save = lane.next;
    lane.next = null;
    try {
      setState(lane, 'saving');
      await saveReturnsWorkbook(save.auth, jobId, save.workbook);
      refused = null;
    } catch (failure) {
      refused = save;
      save.onError(failure);
    }
  }
  lane.running = null;
  if (lane.next) return;
  // It goes out with the next edit, and on leaving.
  lane.next = refused;
  setState(lane, refused ? 'failed' : 'saved');
}

/**
 * For what replaces the workbook on the server, or removes it. Nothing is saved until it ends: its success makes every
 * edit from before worthless, and after a failure the newest one goes out.
 */
export async function replaceStored<T>(jobId: string, replace: () => Promise<T>): Promise<T> {
  const lane = laneOf(jobId);
  await settleSaves(jobId);
  // Somebody else who waited may have been quicker.
  while (lane.running) await lane.running;
  let end = () => {};
  lane.running = new Promise((resolve) => {
    end = resolve;
  });
  try {
    const result = await replace();
    dropSaves(jobId);
    return result;
  } finally {
    lane.running = null;
    if (lane.next) void settleSaves(jobId);
    else setState(lane, 'saved');
    end();
  }
}

/** Another workbook has taken the place of what waits. */
export function dropSaves(jobId: string): void {
  const lane = laneOf(jobId);
  endPause(lane);
  lane.next = null;
}

/** The newest edits, as long as the server does not have them. */
export const unsavedWorkbook = (jobId: string): ReturnsWorkbook | null => laneOf(jobId).next?.workbook ?? null;

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export function useSaveState(jobId: string | null): SaveState {
  return useSyncExternalStore(subscribe, () => (jobId === null ? 'saved' : laneOf(jobId).state));
}
