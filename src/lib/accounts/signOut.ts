import { askUser, tellUser } from '@/lib/browser/ask';
import { mayLoseWorkEverywhere } from '@/lib/forms/unsavedWork';
import { purgePickupCacheForLogins } from '@/lib/pickup/pickupCache';
import { forgetStoredAccounts, savedLogins } from './accountsStorage';

interface PickupTexts {
  question: string;
  /** Said when the data could not be deleted. */
  failure: string;
}

/** Signs all saved accounts out, in every window, unless the person wants to finish work that would be lost. */
export async function signOut(texts: PickupTexts): Promise<void> {
  if ((await mayLoseWorkEverywhere()) && (await purgePickupData(savedLogins(), texts))) forgetStoredAccounts();
}

/** Deletes what the pickup application keeps for the logins. False when they have to stay. */
export async function purgePickupData(logins: readonly string[], texts: PickupTexts): Promise<boolean> {
  try {
    return await purgePickupCacheForLogins(logins, () => askUser(texts.question));
  } catch {
    tellUser(texts.failure);
    return false;
  }
}
