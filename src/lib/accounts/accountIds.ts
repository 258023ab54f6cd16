import { randomId } from '@/lib/browser/randomId';
import { readStoredJson } from '@/lib/browser/storage';
import { asText, rowsOf } from '@/lib/wire/record';

export const ACCOUNTS_KEY = 'quarn.accounts';

/** Another window may have signed in the same login: the two share one account then. */
export function accountIdOf(login: string): string {
  const saved = rowsOf(readStoredJson(ACCOUNTS_KEY)).find((account) => account.login === login);
  return asText(saved?.id) || `acc_${Date.now()}_${randomId(9)}`;
}
