import { loginKey } from '@/lib/accounts/loginKey';

// Drafts hold chosen files, so they live in memory and end with the page.
const drafts = new Map<string, { login: string; value: unknown }>();

/** One draft for each login, company and customer. */
export function unsavedFormKey(login: string, inn?: string | null, customer?: string | null): string {
  return JSON.stringify([loginKey(login), inn ?? '', customer ?? '']);
}

export function setUnsavedForm(key: string, login: string, value: unknown): void {
  drafts.set(key, { login: loginKey(login), value });
  guardPage();
}

export function getUnsavedForm(key: string): unknown {
  return drafts.get(key)?.value;
}

export function clearUnsavedForm(key: string): void {
  drafts.delete(key);
  guardPage();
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
  guardPage();
}

/** The browser asks before the page is left while a draft exists. Adding the same listener again changes nothing. */
function guardPage(): void {
  if (hasUnsavedForms()) window.addEventListener('beforeunload', askBeforeLeaving);
  else window.removeEventListener('beforeunload', askBeforeLeaving);
}

/** Lets the browser ask whether the page may be left. */
export function askBeforeLeaving(event: BeforeUnloadEvent): void {
  event.preventDefault();
  // Older web views ask only when this is set.
  event.returnValue = '';
}
