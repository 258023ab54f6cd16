import type { Context } from 'hono';
import type { CustomerCompany } from '@/lib/accounts/types';
import { asText, type WireRecord } from '@/lib/wire/record';
import { ApiError } from './request';
import { findLogin, type Login } from './sample/logins';
import type { Sample } from './sample/sample';

/** The login with this password; none when either is wrong or the login is switched off. */
export function checkPassword({ logins }: Sample, login: unknown, password: unknown): Login | undefined {
  const found = findLogin(logins, asText(login));
  return found && found.password === password && found.active !== false ? found : undefined;
}

/** Who asks, by `login` and `password` of a body. */
export function signedIn(sample: Sample, body: WireRecord): Login {
  const found = checkPassword(sample, body.login, body.password);
  if (!found) throw new ApiError(401, 'Неверный логин или пароль');
  return found;
}

/** Who asks the accounting system. It knows customers only: the portal marks the requests of its own users. */
export function signedInToAccounting(sample: Sample, body: WireRecord): Login {
  const account = signedIn(sample, body);
  if (account.kind === 'user' && body.isRegisteredUser !== true) throw new ApiError(401, 'Неверный логин или пароль');
  return account;
}

/** Who asks, by the headers `x-login` and `x-password`. */
export function signedInByHeaders(sample: Sample, c: Context): Login {
  return signedIn(sample, { login: c.req.header('x-login'), password: c.req.header('x-password') });
}

/** One of the rights is enough. */
export function requirePermission({ permissions }: Login, ...rights: readonly string[]): void {
  if (!rights.some((right) => permissions?.[right])) throw new ApiError(403, 'Недостаточно прав');
}

/** The companies whose rows an answer may hold, by tax number; "all" for staff. */
export type CompanyScope = ReadonlySet<string> | 'all';

/** Everything the login may see: a single shipment or document is found whichever company is chosen. */
export function loginScope(account: Login): CompanyScope {
  return account.accessAllInns ? 'all' : new Set(account.companies.map((company) => company.inn));
}

/** What a list covers: every customer in service mode, otherwise the chosen company, or all of the login's own. */
export function companyScope(
  sample: Sample,
  body: WireRecord,
  account = signedInToAccounting(sample, body),
): CompanyScope {
  if (body.serviceMode === true) {
    requirePermission(account, 'service_mode');
    return 'all';
  }
  const scope = loginScope(account);
  const inn = asText(body.inn);
  if (!inn) return scope;
  if (scope !== 'all' && !scope.has(inn)) throw new ApiError(403, 'Нет доступа к этой компании');
  return new Set([inn]);
}

export function inScope(scope: CompanyScope, ...companies: readonly CustomerCompany[]): boolean {
  return scope === 'all' || companies.some((company) => scope.has(company.inn));
}

export interface Period {
  from: string;
  to: string;
}

/** "YYYY-MM-DD" */
export const DAY = /^\d{4}-\d{2}-\d{2}$/;

export function readPeriod(body: WireRecord): Period {
  const from = asText(body.dateFrom);
  const to = asText(body.dateTo);
  if (!DAY.test(from) || !DAY.test(to)) throw new ApiError(400, 'Укажите период: dateFrom и dateTo');
  return { from, to };
}

/** Both ends count. `day` is "YYYY-MM-DD" or empty, which no period holds. */
export function inPeriod(day: string, period: Period): boolean {
  return day !== '' && period.from <= day && day <= period.to;
}
