import { loginKey } from '@/lib/accounts/loginKey';
import { createPageGuard } from './pageGuard';

// Drafts hold chosen files, so they live in memory and end with the page.
const drafts = new Map<string, { login: string; value: unknown }>();
const guardPage = createPageGuard();

/** One draft for each login, company and customer. */
export function unsavedFormKey(login: string, inn?: string | null, customer?: string | null): string {
  return JSON.stringify([loginKey(login), inn ?? '', customer ?? '']);
}

export function setUnsavedForm(key: string, login: string, value: unknown): void {
  drafts.set(key, { login: loginKey(login), value });
  guardPage(hasUnsavedForms());
}

export function getUnsavedForm(key: string): unknown {
  return drafts.get(key)?.value;
}

export function clearUnsavedForm(key: string): void {
  drafts.delete(key);
  guardPage(hasUnsavedForms());
}

export function hasUnsavedForms(): boolean {
  return drafts.size > 0;
}

/** Drops the drafts of every login that is not given. */
export function pruneUnsavedForms(logins: readonly string[]): void {
  const kept = new Set(logins.map(loginKey));
  for (const [key, draft] of drafts) {
    if (!kept.has(draft.login)) drafts.delete(key);
  }
  guardPage(hasUnsavedForms());
}
