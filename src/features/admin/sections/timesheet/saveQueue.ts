import { useSyncExternalStore } from 'react';
import { readConsoleLogin } from '@/lib/accounts/consoleToken';
import { loginKey } from '@/lib/accounts/loginKey';
import { createListeners } from '@/lib/async/listeners';
import { addUnsavedSource } from '@/lib/forms/unsavedWork';
import { saveTimesheetDay } from './timesheetApi';
import type { DayEdit, TimesheetMonth } from './timesheetMonth';

// Saves outlive the section: leaving it loses nothing. Those of one value go out in order, each after the one before.

interface Save {
  edit: DayEdit;
  /** Who entered it. What was refused waits for this administrator; the next one on this page neither sees nor sends it. */
  author: string;
  state: 'saving' | 'stored' | 'refused';
  /** Ends when the back end has it, fails when it does not take it. */
  done: Promise<void>;
}

/** The newest save of each value, until a later load of the month knows of it. */
const saves = new Map<string, Save>();
const listeners = createListeners();
const NOTHING: readonly DayEdit[] = [];
let refused = NOTHING;
let isSaving = false;

const administrator = () => loginKey(readConsoleLogin());
const isOthers = ({ state, author }: Save) => state === 'refused' && author !== administrator();

/** While nobody is signed in, the author may still come back for it. */
const isLostWithPage = (save: Save) => save.state !== 'stored' && !(administrator() && isOthers(save));
addUnsavedSource(() => [...saves.values()].some(isLostWithPage));

const keyOf = ({ employeeId, date, change }: DayEdit) => `${change.kind} ${employeeId} ${date}`;

/** Rejects when the back end does not take the value, unless a newer one is on its way. */
export function queueSave(token: string, edit: DayEdit): Promise<void> {
  const key = keyOf(edit);
  const before = saves.get(key)?.done;
  const send = async () => {
    // Whoever asked for it hears of its failure.
    await before?.catch(() => {});
    await saveTimesheetDay(token, edit);
  };
  const save: Save = { edit, author: administrator(), state: 'saving', done: send() };
  saves.set(key, save);
  tell();

  const isNewest = () => saves.get(key) === save;
  return save.done.then(
    () => {
      save.state = 'stored';
      if (isNewest()) tell();
    },
    (failure) => {
      save.state = 'refused';
      if (!isNewest()) return;
      tell();
      throw failure;
    },
  );
}

/** A load that begins now knows of all that is stored. */
export function forgetStored(): void {
  for (const [key, { state }] of saves) if (state === 'stored') saves.delete(key);
  tell();
}

/**
 * What an answer that has just arrived may not know yet. Cells keep what was entered, unless the day has been paid
 * meanwhile; refused marks and costs give way to what the back end has.
 */
export function editsSinceLoad(month: string, answer: TimesheetMonth): DayEdit[] {
  const own = [...saves].filter(([, save]) => save.edit.date.startsWith(month) && !isOthers(save));
  const isTakenBack = ({ state, edit: { employeeId, date, change } }: Save) =>
    state === 'refused' && (change.kind !== 'value' || answer.get(employeeId)?.paidDates.has(date));
  for (const [key, save] of own) if (isTakenBack(save)) saves.delete(key);
  tell();
  return own.filter(([key]) => saves.has(key)).map(([, { edit }]) => edit);
}

/** Ends when the back end has all that was entered for the employee's month; rejects when it does not take something. */
export async function settleSaves(token: string, month: string, employeeId: number): Promise<void> {
  const own = [...saves.values()].filter(
    (save) => save.edit.employeeId === employeeId && save.edit.date.startsWith(month) && !isOthers(save),
  );
  await Promise.all(own.map(({ state, edit, done }) => (state === 'refused' ? queueSave(token, edit) : done)));
}

function tell(): void {
  const now = [...saves.values()].filter((save) => save.state === 'refused' && !isOthers(save)).map(({ edit }) => edit);
  const isSame = now.length === refused.length && now.every((edit, place) => edit === refused[place]);
  if (!isSame) refused = now.length > 0 ? now : NOTHING;
  isSaving = [...saves.values()].some(({ state }) => state === 'saving');
  listeners.tell();
}

/** The newest values that the back end did not take. */
export function useRefusedEdits(): readonly DayEdit[] {
  return useSyncExternalStore(listeners.subscribe, () => refused);
}

export function useIsSaving(): boolean {
  return useSyncExternalStore(listeners.subscribe, () => isSaving);
}
