import { fetchCustomersForLogin, postPerevozki } from '@/lib/cargo/cargoRequests';
import { getDateRange } from '@/lib/dates/periods';
import { readAnswer } from '@/lib/http/answers';
import { errorTextFromResponseBody, httpStatusMessage, readResponseBody, throwIfNotOk } from '@/lib/http/errorTexts';
import { acceptLegalSilently } from '@/lib/legal/legalClient';
import { customerInnFromRows, customerNameFromRows } from './accountRules';
import { upsertAccount } from './accountsState';
import { companiesFromCustomersAnswer, fetchSavedCompanyInns, saveCompanies } from './companyClient';
import { loginKey } from './loginKey';
import { readTwoFactorSettings, sendTelegramTwoFactorCode } from './twoFactor';
import type { Account, AccountsState, CustomerCompany, TwoFactorMethod } from './types';

// The steps by which a login of the accounting system becomes a saved account, for the sign-in form and for adding a
// further account: find it, refuse a company that is already saved, ask for the second factor, save.
// The accounting system gets the login as typed, the portal gets its login key.

export interface FoundCustomer {
  login: string;
  password: string;
  companies: CustomerCompany[];
}

/** By the customer list; null when it does not know the login. */
export async function findInCustomerList(login: string, password: string): Promise<FoundCustomer | null> {
  const { ok, data } = await fetchCustomersForLogin(login, password);
  const companies = ok ? companiesFromCustomersAnswer(data) : [];
  return companies.length > 0 ? { login, password, companies } : null;
}

/** By the shipments, which may name no company, or one without a tax number. `check` fails when the login is refused. */
export async function findInCargoList(
  login: string,
  password: string,
  check: typeof throwIfNotOk = throwIfNotOk,
): Promise<FoundCustomer> {
  const response = await postPerevozki({ login, password, ...getDateRange('все') });
  await check(response, 'Ошибка авторизации');
  const { accepted, status, data } = await readAnswer(response);
  // Nobody has looked at the password.
  if (!accepted) throw new Error(httpStatusMessage(status));
  const name = customerNameFromRows(data);
  return { login, password, companies: name ? [{ name, inn: customerInnFromRows(data) ?? '' }] : [] };
}

/** For people who are signed in: the accounting system's own reason, which may come with any failed status. */
export async function throwRefusal(response: Response, fallback: string): Promise<void> {
  if (!response.ok) throw new Error(errorTextFromResponseBody(await readResponseBody(response)) || fallback);
}

/** Two accounts must not show the same company. */
export async function refuseSavedCompany({ companies }: FoundCustomer, accounts: readonly Account[]): Promise<void> {
  if (!companies.some(({ inn }) => inn)) return;
  const savedInns = await fetchSavedCompanyInns(accounts);
  if (companies.some(({ inn }) => savedInns.has(inn))) throw new Error('Компания уже в списке');
}

/** The kind of code that this login asks for, after having it sent where it has to be; null when it asks for none. */
export async function startSecondFactor({ login, password }: FoundCustomer): Promise<TwoFactorMethod | null> {
  const { enabled, method } = await readTwoFactorSettings(loginKey(login), password);
  if (!enabled) return null;
  if (method === 'telegram') await sendTelegramTwoFactorCode(loginKey(login), password);
  return method;
}

/** The state with this customer saved and active. */
export function withCustomer(state: AccountsState, { login, password, companies }: FoundCustomer): AccountsState {
  const [company] = companies;
  const fields = {
    password,
    ...(company && { customer: company.name }),
    ...(company?.inn && { customers: companies, activeCustomerInn: company.inn }),
  };
  return upsertAccount(
    state,
    login,
    (account) => ({ ...account, ...fields }),
    () => fields,
  );
}

/** Tells the portal about the saved customer, in the background: the companies and the consent given on the form. */
export function announceCustomer({ login, password, companies }: FoundCustomer): void {
  const key = loginKey(login);
  const customers = companies.length > 0 ? companies : [{ name: login.trim() || 'Компания', inn: '' }];
  void saveCompanies({ login: key, password, customers }).then(({ saved, warning }) => {
    if (saved === 0 && warning) console.warn('companies-save:', warning);
  });
  acceptLegalSilently(key, password);
}
