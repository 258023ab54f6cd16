/*
 * Answers which customer companies a login may see and remembers the ones it chose to keep. Each
 * handler first resolves the login from the request body, then replies with that login's companies
 * in the shape its route promises. Saved choices sit in one map inside the router, keyed by
 * `loginKey`, so what `/companies-save` stores decides what a later `/companies` returns, until
 * the router is built anew.
 */
import { Hono } from 'hono';
import { readCompany } from '@/lib/accounts/accountRules';
import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerCompany } from '@/lib/accounts/types';
import { rowsOf } from '@/lib/wire/record';
import { checkPassword, signedIn, signedInToAccounting } from '../access';
import { ApiError, readBody } from '../request';
import { ALL_COMPANIES } from '../sample/companies';
import type { Login } from '../sample/logins';
import type { Sample } from '../sample/sample';

export default function companyRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const saved = new Map<string, CustomerCompany[]>();

  routes.post('/getcustomers', async (c) => {
    const body = await readBody(c);
    const account = signedInToAccounting(sample, body);
    if (account.kind === 'user') {
      const { companies, accessAllInns } = account;
      // `source` tells the two lists apart: the login's own companies, or every row of
      // `sample.customers` with `customer_name` renamed to `name`.
      if (!accessAllInns) return c.json({ customers: companies, source: 'account_companies' });
      const customers = sample.customers.map(({ inn, customer_name }) => ({ inn, name: customer_name }));
      return c.json({ customers, source: 'cache_customers' });
    }
    if (account.cargoListOnly) throw new ApiError(404, 'Список заказчиков для этого логина не настроен');
    return c.json({ Customers: account.companies.map(({ inn, name }) => ({ Name: name, INN: inn })) });
  });

  routes.post('/companies', async (c) => {
    const { accounts } = await readBody(c);
    const companies = rowsOf(accounts).flatMap(({ login, password }) => {
      // One outdated password must not hide the companies of the other accounts.
      const account = checkPassword(sample, login, password);
      if (!account) return [];
      const key = loginKey(account.login);
      // A saved choice wins over the full list. The map never holds an empty list, because saving
      // one is refused below, so `??` is enough.
      return (saved.get(key) ?? knownCompanies(account)).map(({ inn, name }) => ({ login: key, inn, name }));
    });
    return c.json({ companies });
  });

  routes.post('/companies-save', async (c) => {
    const body = await readBody(c);
    const account = signedIn(sample, body);
    const own = new Set(account.companies.map((company) => company.inn));
    const companies = rowsOf(body.customers)
      .map(readCompany)
      .filter(({ inn }) => own.has(inn));
    // Returning before `set` leaves an earlier choice as it was; a successful save replaces it
    // whole.
    if (companies.length === 0) return c.json({ saved: 0, warning: 'Нет компаний с ИНН этого логина' });
    saved.set(loginKey(account.login), companies);
    return c.json({ saved: companies.length });
  });

  return routes;
}

function knownCompanies(account: Login): readonly CustomerCompany[] {
  return account.accessAllInns ? ALL_COMPANIES : account.companies;
}
