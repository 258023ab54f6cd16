import { writeStored } from '@/lib/browser/storage';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { mayLoseWorkEverywhere } from '@/lib/forms/unsavedWork';
import { removeAccount, switchAccount, toggleSelectedAccount, updateAccount } from './accountsState';
import { savedLogins } from './accountsStorage';
import {
  announceCustomer,
  type FoundCustomer,
  findInCargoList,
  findInCustomerList,
  refuseSavedCompany,
  startSecondFactor,
  throwRefusal,
  withCustomer,
} from './customerLogin';
import { loginKey } from './loginKey';
import { registeredLogin } from './signInClient';
import { purgePickupData, signOut } from './signOut';
import { verifyTwoFactorCode } from './twoFactor';
import type { Account, TwoFactorMethod } from './types';
import { useAuth } from './useAuth';

const PICKUP_TEXTS = {
  question:
    'Есть неотправленные отметки или черновики водителя. Удалить аккаунт вместе с этими данными? Нажмите «Отмена», чтобы сначала отправить их.',
  failure: 'Не удалось очистить локальные данные. Удаление аккаунта отменено.',
};

/** Asks the person for the code of the second factor; nothing when they gave up. */
export type RequestCode = (method: TwoFactorMethod) => Promise<string | null | undefined>;

/** What a signed-in person may do with the saved accounts. */
export function useAccountActions() {
  const { accounts, changeAccounts, setAccounts } = useAuth();

  return {
    handleSwitchAccount: (id: string) => changeAccounts((state) => switchAccount(state, id)),
    handleToggleSelectedAccount: (id: string) => changeAccounts((state) => toggleSelectedAccount(state, id)),
    handleUpdateAccount: (id: string, changes: Partial<Account>) =>
      setAccounts((saved) => updateAccount(saved, id, (account) => ({ ...account, ...changes }))),

    handleRemoveAccount: async (id: string): Promise<void> => {
      if (!accounts.some((account) => account.id === id)) return;
      // Another window may have added some that this one doesn't list.
      if (savedLogins().length === 1) return signOut(PICKUP_TEXTS);
      if (!(await giveUpData(accounts, id))) return;
      changeAccounts((state) => removeAccount(state, id));
      writeStored(CLAIM_PREFILL_CARGO_KEY, null);
    },

    /**
     * True when the account was added, false when the person gave the code up or no longer waits: they may work with
     * another account by then, or have signed out. Fails with a text for them.
     */
    handleAddAccount: async (
      login: string,
      password: string,
      requestCode: RequestCode,
      isAwaited: () => boolean = () => true,
    ): Promise<boolean> => {
      if (accounts.some((account) => account.login === login)) {
        throw new Error('Аккаунт с таким логином уже добавлен');
      }
      const customer =
        (await findInCustomerList(login, password)) ??
        (await findInCargoList(login, password, throwRefusal).catch((refusal) => refuse(login, password, refusal)));
      await refuseSavedCompany(customer, accounts);
      if (!(await passSecondFactor(customer, requestCode)) || !isAwaited()) return false;
      changeAccounts((state) => withCustomer(state, customer));
      announceCustomer(customer);
      return true;
    },
  };
}

/** The accounting system does not know the users of the portal: with the right password, too, it calls it a wrong one. */
async function refuse(login: string, password: string, refusal: unknown): Promise<never> {
  const asked = registeredLogin({ email: loginKey(login), password, activity: 'silent' });
  const { user } = await asked.catch(() => ({ user: null }));
  throw user ? new Error('Этот пользователь входит отдельно: выйдите и войдите с его логином.') : refusal;
}

async function passSecondFactor(customer: FoundCustomer, requestCode: RequestCode): Promise<boolean> {
  const method = await startSecondFactor(customer);
  if (!method) return true;
  const code = await requestCode(method);
  if (!code) return false;
  await verifyTwoFactorCode(method, loginKey(customer.login), code, customer.password);
  return true;
}

/** Gives up what is kept for the login, unless another account shares it. False when the account has to stay. */
async function giveUpData(accounts: readonly Account[], id: string): Promise<boolean> {
  const login = loginKey(accounts.find((account) => account.id === id)?.login ?? '');
  if (accounts.some((account) => account.id !== id && loginKey(account.login) === login)) return true;
  return (await mayLoseWorkEverywhere(login)) && purgePickupData([login], PICKUP_TEXTS);
}
