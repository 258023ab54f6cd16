import { loginKey } from '@/lib/accounts/loginKey';
import { addUnsavedSource } from './unsavedWork';

// Drafts hold chosen files, so they live in memory and end with the page.
const drafts = new Map<string, { login: string; value: unknown }>();

addUnsavedSource(hasUnsavedForms, {
  question: 'Есть незавершённые заявки. Выйти и удалить их черновики и выбранные файлы?',
  prune: pruneUnsavedForms,
});

/** One draft for each login, company and customer. */
export function unsavedFormKey(login: string, inn?: string | null, customer?: string | null): string {
  return JSON.stringify([loginKey(login), inn ?? '', customer ?? '']);
}

export function setUnsavedForm(key: string, login: string, value: unknown): void {
  drafts.set(key, { login: loginKey(login), value });
}

export function getUnsavedForm(key: string): unknown {
  return drafts.get(key)?.value;
}

export function clearUnsavedForm(key: string): void {
  drafts.delete(key);
}

/** Whether there are drafts, of one login where one is given. */
function hasUnsavedForms(login?: string): boolean {
  return [...drafts.values()].some((draft) => !login || draft.login === loginKey(login));
}

/** Drops the drafts of every login that is not given. */
export function pruneUnsavedForms(logins: readonly string[]): void {
  const kept = new Set(logins.map(loginKey));
  for (const [key, draft] of drafts) {
    if (!kept.has(draft.login)) drafts.delete(key);
  }
}
