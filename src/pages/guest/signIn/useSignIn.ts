/*
 * Signs a person in as a registered user of the portal or as a customer, and keeps the state of
 * the code step between the two halves of a customer's login. A submit tries the portal first,
 * then the customer list, then the cargo list, skipping what is switched off. A registered user is
 * stored at once; a customer is stored directly or waits in `pending` until the code is verified.
 * Refusals travel as thrown errors, which `run` turns into the form's error.
 */
import { useState } from 'react';
import { upsertAccount } from '@/lib/accounts/accountsState';
import {
  announceCustomer,
  type FoundCustomer,
  findInCargoList,
  findInCustomerList,
  refuseSavedCompany,
  startSecondFactor,
  withCustomer,
} from '@/lib/accounts/customerLogin';
import { loginKey } from '@/lib/accounts/loginKey';
import { pickupProfileViewForPermissions } from '@/lib/accounts/permissionRules';
import { type AuthConfig, accountFieldsOfUser, fetchAuthConfig, registeredLogin } from '@/lib/accounts/signInClient';
import { sendTelegramTwoFactorCode, verifyTwoFactorCode } from '@/lib/accounts/twoFactor';
import type { TwoFactorMethod } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import { useAsyncEffect } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { answerText } from '@/lib/http/errorTexts';
import { acceptLegalSilently } from '@/lib/legal/legalClient';
import { persistProfileView } from '@/lib/profileView';
import { useAppShell } from '@/lib/shell/useAppShell';
import type { Consents } from '@/ui/legal/ConsentSwitches';

const CONSENT_MISSING = 'Подтвердите согласие на обработку персональных данных';
const OFFER_MISSING = 'Подтвердите согласие с публичной офертой';
const ALL_METHODS: AuthConfig = { cms: true, api_v2: true, api_v1: true };

/** A customer who is known but still has to enter a code. */
interface PendingSignIn {
  customer: FoundCustomer;
  method: TwoFactorMethod;
}

/** Tries the ways to sign in that are switched on, one after another; the root leaves the guest site by itself. */
export function useSignIn() {
  const { accounts, changeAccounts } = useAuth();
  const { setActiveTab } = useAppShell();
  // Until the configuration arrives, or if none is given, all three methods count as switched on.
  const [methods, setMethods] = useState(ALL_METHODS);
  const { busyKey, error, run } = useAction();
  const [pending, setPending] = useState<PendingSignIn | null>(null);

  useAsyncEffect(async (isCurrent) => {
    const config = await fetchAuthConfig();
    // `isCurrent` keeps an answer that comes too late from being written to the state.
    if (config && isCurrent()) setMethods(config);
  }, []);

  /** Customers get here only with both consents given, so their acceptance is recorded too. */
  const save = (customer: FoundCustomer) => {
    changeAccounts((state) => withCustomer(state, customer));
    announceCustomer(customer);
  };

  /** Gives the text of a refusal, or nothing when the user is in. */
  const signInRegisteredUser = async (login: string, password: string, consents: Consents): Promise<string> => {
    const answer = await registeredLogin({ email: login, password });
    if (!answer.user) return answer.error;
    const { permissions } = answer.user;
    // Missing permissions count as not staff, so the consents are required.
    const isStaff = permissions?.service_mode === true;
    // Checked after the login answer, because only that answer tells staff from other users.
    // Nothing has been stored yet at this point.
    if (!isStaff && !consents.offer) return OFFER_MISSING;
    if (!isStaff && !consents.consent) return CONSENT_MISSING;

    const fields = accountFieldsOfUser(answer.user, password);
    // An account already saved under this login keeps its other fields and the company chosen in
    // it: a saved `activeCustomerInn` of '111' stays even if the answer brings '222', which is
    // used only when the saved one is empty.
    changeAccounts((state) =>
      upsertAccount(
        state,
        login,
        (account) => ({
          ...account,
          ...fields,
          activeCustomerInn: account.activeCustomerInn || fields.activeCustomerInn,
        }),
        () => fields,
      ),
    );
    const pickupView = pickupProfileViewForPermissions(permissions);
    // Without a view for these permissions, neither the stored view nor the active tab is changed.
    if (pickupView) {
      persistProfileView(pickupView, 'quarn');
      setActiveTab('profile');
    }
    if (!isStaff) acceptLegalSilently(login, password);
    return '';
  };

  const signInCustomer = async (customer: FoundCustomer) => {
    // Awaited before the second factor starts, so a rejection here means that no code is requested
    // and nothing is saved.
    await refuseSavedCompany(customer, accounts);
    const method = await startSecondFactor(customer);
    // No method means no code is needed, and the customer is saved straight away.
    if (method) setPending({ customer, method });
    else save(customer);
  };

  /** Fails with the text to show; otherwise the person is in or has to enter a code. */
  const tryMethods = async (login: string, password: string, consents: Consents): Promise<void> => {
    if (!login || !password) throw new Error('Введите логин и пароль');
    const missingConsent = consentError(consents);
    // With the portal switched off only customers can sign in, so the consents are settled before
    // any request. With it on, the check waits, as the person may be staff.
    if (!methods.cms && missingConsent) throw new Error(missingConsent);
    if (!methods.cms && !methods.api_v2 && !methods.api_v1) throw new Error('Недоступны способы авторизации');

    // Shown if nobody is found. When the portal was asked, its own refusal takes the place of this
    // text.
    let refusal = 'Неверный логин или пароль';
    if (methods.cms) {
      refusal = await signInRegisteredUser(loginKey(login), password, consents);
      if (!refusal) return;
      // The portal has refused and customer lookups would come next; they don't start without both
      // consents.
      if ((methods.api_v2 || methods.api_v1) && missingConsent) throw new Error(missingConsent);
    }
    // The cargo list is asked only if the customer list is switched off or finds nobody. An error
    // thrown by the first lookup ends the attempt without trying the second.
    const customer =
      (methods.api_v2 && (await findInCustomerList(login, password))) ||
      (methods.api_v1 && (await findInCargoList(login, password)));
    if (!customer) throw new Error(refusal);
    await signInCustomer(customer);
  };

  return {
    busy: busyKey !== null,
    error: error && answerText(error),
    submit: (login: string, password: string, consents: Consents) =>
      run('signIn', () => tryMethods(login, password, consents), 'Ошибка сети.'),
    codeMethod: pending?.method ?? null,
    // Doesn't go through `run`: a rejected code reaches the caller of `submitCode` and leaves
    // `busy` and `error` as they were. `pending` is cleared only after verification and saving, so
    // another code can be entered after a failure.
    submitCode: async (code: string) => {
      if (!pending) return;
      const { customer, method } = pending;
      await verifyTwoFactorCode(method, loginKey(customer.login), code, customer.password);
      save(customer);
      setPending(null);
    },
    resendCode: async () => {
      if (pending) await sendTelegramTwoFactorCode(loginKey(pending.customer.login), pending.customer.password);
    },
    leaveCodeStep: () => setPending(null),
  };
}

/**
 * With both consents missing, the one for personal data is named; an empty string means that both
 * are given.
 */
function consentError({ offer, consent }: Consents): string {
  if (!consent) return CONSENT_MISSING;
  return offer ? '' : OFFER_MISSING;
}
