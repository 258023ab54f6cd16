import { useInsertionEffect } from 'react';
import { askUser } from '@/lib/browser/ask';
import { isSignedOut } from '@/lib/browser/storage';
import { answerOtherWindows, questionsElsewhere } from './unsavedElsewhere';

// The one answer to "what is unsaved or still running?". Leaving the page or a tab of the console, signing out and the reload
// after a deployment ask here, and whoever holds something that would be lost with the page says so here.

const SIGN_OUT_QUESTION = 'Есть несохранённые изменения или незаконченные действия. Всё равно выйти?';
const LEAVING_QUESTION = 'Несохранённые изменения пропадут. Продолжить?';

interface SourceDetails {
  /** How signing out asks about it, where the common question says too little. */
  question?: string;
  /** It is lost with its screen, not only with the page. */
  endsWithScreen?: boolean;
  /** Drops what belongs to none of these logins: their owners have signed out. */
  prune?: (logins: readonly string[]) => void;
}

/** Tells whether it holds something; where a login is given, something that is lost with it. */
type IsUnsaved = (login?: string) => boolean;

const sources = new Map<IsUnsaved, SourceDetails>();

function askBeforeLeaving(event: BeforeUnloadEvent): void {
  if (!hasUnsavedWork()) return;
  event.preventDefault();
  // Older web views ask only when this is set.
  event.returnValue = '';
}

/** Adds something that may hold unsaved work or run unseen. Gives the function that takes it off again. */
export function addUnsavedSource(isUnsaved: IsUnsaved, details: SourceDetails = {}): () => void {
  sources.set(isUnsaved, details);
  // Adding the same listener again changes nothing.
  globalThis.window?.addEventListener('beforeunload', askBeforeLeaving);
  return () => sources.delete(isUnsaved);
}

/** Whether anything is unsaved or still running, anywhere in the portal. After a sign-out nobody is asked any more. */
export function hasUnsavedWork(): boolean {
  return !isSignedOut() && [...sources.keys()].some((isUnsaved) => isUnsaved());
}

/** For a screen with something typed that is not saved yet, or with a run that would end with the page. */
export function useUnsavedWork(unsaved: boolean): void {
  // Other effects end while an `Activity` hides the screen, but what was typed in it is still there.
  useInsertionEffect(() => (unsaved ? addUnsavedSource(() => true, { endsWithScreen: true }) : undefined), [unsaved]);
}

/** The same for work that goes on when its screen is left. */
export async function holdPageDuring<Result>(work: () => Promise<Result>): Promise<Result> {
  const release = addUnsavedSource(() => true);
  try {
    return await work();
  } finally {
    release();
  }
}

/** Whose screens this window shows: they lose nothing with another account. */
let shownLogin: string | null = null;

function signOutQuestions(login?: string): string[] {
  const leavesScreens = Boolean(login) && shownLogin !== null && login !== shownLogin;
  const unsaved = [...sources].filter(
    ([isUnsaved, { endsWithScreen }]) => !(leavesScreens && endsWithScreen) && isUnsaved(login),
  );
  return unsaved.map(([, { question = SIGN_OUT_QUESTION }]) => question);
}

/** Asks whether this window's unsaved work may be lost with the sign-out: of one login, or of all. True when there is none. */
export function mayLoseUnsavedWork(login?: string): boolean {
  return [...new Set(signOutQuestions(login))].every(askUser);
}

/** The same for the unsaved work of all windows. */
export async function mayLoseWorkEverywhere(login?: string): Promise<boolean> {
  const elsewhere = await questionsElsewhere(login);
  return [...new Set([...signOutQuestions(login), ...elsewhere])].every(askUser);
}

/** As long as this window would end with a sign-out in another one. `login`: the key of the active account's. */
export function tellUnsavedWork(login: string): () => void {
  shownLogin = login;
  return answerOtherWindows(signOutQuestions);
}

/** Asks whether what is typed on the screen may be lost, before another one takes its place. True when there is nothing. */
export function mayLeaveScreen(): boolean {
  const isHeld = [...sources].some(([isUnsaved, { endsWithScreen }]) => endsWithScreen && isUnsaved());
  return !isHeld || askUser(LEAVING_QUESTION);
}

/** For a page whose people have left: nobody can be asked any more. */
export function giveUpUnsavedWork(): void {
  sources.clear();
}

/** Drops the unsaved work of every login that is not given. */
export function pruneUnsavedWork(logins: readonly string[]): void {
  for (const { prune } of sources.values()) prune?.(logins);
}
