import { NO_ACCOUNTS } from '@/lib/accounts/accountsState';
import { saveAccountsState } from '@/lib/accounts/accountsStorage';
import { useAuth } from '@/lib/accounts/useAuth';
import { askUser, tellUser } from '@/lib/browser/ask';
import { writeStored } from '@/lib/browser/storage';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { mayLoseUnsavedWork } from '@/lib/forms/unsavedWork';
import { purgePickupCacheForLogins } from '@/lib/pickup/pickupCache';
import { useAppShell } from '@/lib/shell/useAppShell';

/** Signs all saved accounts out at once, unless the person wants to finish work that would be lost. */
export function useLogout(setSearchText: (text: string) => void): () => Promise<void> {
  const { accounts, changeAccounts } = useAuth();
  const { setActiveTab } = useAppShell();
  return async () => {
    if (!mayLoseUnsavedWork() || !(await purgePickupData(accounts.map((account) => account.login)))) return;
    // Written at once: the page may be closed before the next render saves it.
    saveAccountsState(NO_ACCOUNTS);
    changeAccounts(() => NO_ACCOUNTS);
    writeStored(CLAIM_PREFILL_CARGO_KEY, null);
    setActiveTab('cargo');
    setSearchText('');
  };
}

async function purgePickupData(logins: string[]): Promise<boolean> {
  try {
    return await purgePickupCacheForLogins(logins, () =>
      askUser(
        'На устройстве есть неотправленные отметки или черновики с фото. Нажмите «Отмена», чтобы остаться и отправить их. Продолжить выход и удалить эти данные?',
      ),
    );
  } catch {
    tellUser(
      'Не удалось проверить и очистить локальные данные. Выход отменён: повторите после восстановления хранилища.',
    );
    return false;
  }
}
