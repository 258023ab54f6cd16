import { readCompany } from '@/lib/accounts/accountRules';
import type { AuthRecord, CustomerCompany } from '@/lib/accounts/types';
import type { DateRange } from '@/lib/dates/periods';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { credentialHeaders, fetchJson } from '@/lib/http/request';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { askSummary, isSummaryDirectory } from './summaryApi';
import { readSummaryStatus, type SummaryStatus } from './summaryMailingApi';
import { readSummaryPeriod } from './summaryModel';

export interface SummaryDirectoryUser {
  id: string;
  /** The address of their letters. */
  login: string;
  company_name: string;
  /** Sees every company. */
  access_all_inns: boolean;
  companies: readonly CustomerCompany[];
}

export interface SummaryDirectory {
  users: readonly SummaryDirectoryUser[];
  /** All companies that the accounting system knows. */
  customers: readonly CustomerCompany[];
  status: SummaryStatus;
  defaultPeriod: DateRange | null;
}

const DIRECTORY_PATH = '/api/companies?sandbox=1';

/** Users and companies for whom a letter can be tried. Older back ends tell them under the summaries' own addresses. */
export async function fetchSummaryDirectory(auth: AuthRecord): Promise<SummaryDirectory> {
  const { ok, data } = await fetchJson(DIRECTORY_PATH, { headers: credentialHeaders(auth) });
  if (ok && isSummaryDirectory(data)) return readDirectory(data);
  const refusal = ok ? '' : errorTextFromBody(data, '');
  if (refusal) throw new Error(refusal);
  return readDirectory(await askSummary({ ...auth, isRegisteredUser: true }, 'users'));
}

function readDirectory(answer: WireRecord): SummaryDirectory {
  return {
    users: rowsOf(answer.users).map(({ id, login, company_name, access_all_inns, companies }) => ({
      id: asText(id),
      login: asText(login),
      company_name: asText(company_name),
      access_all_inns: access_all_inns === true,
      companies: rowsOf(companies).map(readCompany),
    })),
    customers: rowsOf(answer.customers).map(readCompany),
    status: readSummaryStatus(answer),
    defaultPeriod: readSummaryPeriod(answer.defaultPeriod),
  };
}

/** Those the user's letters can be about, each with the best name that is known. */
export function companiesOfUser(
  user: SummaryDirectoryUser | undefined,
  customers: readonly CustomerCompany[],
): readonly CustomerCompany[] {
  if (!user) return [];
  const own = user.access_all_inns && customers.length > 0 ? customers : user.companies;
  return own.map(({ inn, name }) => ({
    inn,
    name: name || customers.find((customer) => customer.inn === inn)?.name || inn,
  }));
}
