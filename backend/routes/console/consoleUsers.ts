import { type Context, Hono } from 'hono';
import { readCompany } from '@/lib/accounts/accountRules';
import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerCompany, Permissions } from '@/lib/accounts/types';
import { isEmail } from '@/lib/format/email';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { noteChange } from '../../sample/audit';
import { findLogin, type Login } from '../../sample/logins';
import { mailedPassword } from '../../sample/portalUsers';
import { CUSTOMER_RIGHTS } from '../../sample/presets';
import { renameLogin } from '../../sample/renameLogin';
import type { Sample } from '../../sample/sample';

/** Rights that only a superadministrator gives. The sendings others may at least take away. */
const RESERVED = [
  'cms_access',
  'service_mode',
  'analytics',
  'quarn',
  'red_returns',
  'eor',
  'accounting',
  'wb',
  'wb_admin',
  'doc_sendings',
];

/** The portal's users. They live among the logins: whoever is registered here can sign in to the portal. */
export default function consoleUserRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { logins } = sample;

  routes.get('/admin-users', (c) => {
    const users = logins.newestFirst().filter(({ kind }) => kind === 'user');
    return c.json({ users: users.map(userRecord), last_login_available: true });
  });

  routes.post('/admin-register-user', async (c) => {
    const body = await readBody(c);
    const login = newLogin(body.login ?? body.email);
    const permissions = readPermissions(body.permissions);
    const accessAllInns = body.access_all_inns === true;
    guardRights(c, { permissions: permissions ?? {}, accessAllInns });
    const password = body.send_email === true ? mailedPassword(login) : body.password;
    if (typeof password !== 'string' || !password) throw new ApiError(400, 'Нет пароля');
    const user = logins.save({
      id: logins.nextId(),
      kind: 'user',
      login,
      password,
      companies: readCompanies(body.customers) ?? readCompanies([{ inn: body.inn, name: body.company_name }]) ?? [],
      permissions: permissions ?? CUSTOMER_RIGHTS,
      accessAllInns,
      financialAccess: body.financial_access !== false,
      createdAt: sample.clock().toISOString(),
    });
    note('user_register', user, { emailSent: body.send_email === true });
    return c.json({ ok: true, id: user.id });
  });

  routes.patch('/admin-user-update', async (c) => {
    const user = logins.find(c.req.query('id'));
    if (user?.kind !== 'user') throw new ApiError(404, 'Пользователь не найден');
    if (user.trouble === 'locked') throw new ApiError(409, 'Пользователь заблокирован обменом с 1С');
    const body = await readBody(c);
    // With one of these anybody could sign in as a superadministrator, or shut one out.
    const isAboutSignIn = ['reset_password', 'login', 'active'].some((key) => body[key] !== undefined);
    if (user.superAdmin && isAboutSignIn) requireSuperAdmin(c);
    if (body.reset_password === true) return c.json(resetPassword(user, body.send_password_to_email === true));
    if (body.delete_profile === true) {
      requireSuperAdmin(c);
      note('user_archived', logins.save({ ...user, active: false }));
    } else {
      const changes = readChanges(c, user, body);
      const { active, login, permissions } = changes;
      if (login) renameLogin(sample, user.login, login);
      note('user_update', logins.save({ ...user, ...changes }), {
        ...(active !== undefined && { active }),
        ...(login && { old_login: user.login }),
        // Of rights and customers only that they were changed.
        ...(permissions && Object.fromEntries(Object.keys(body).map((key) => [key, true]))),
      });
    }
    return c.json({ ok: true });
  });

  function readChanges(c: Context<ConsoleEnv>, user: Login, body: WireRecord): Partial<Login> {
    if (typeof body.active === 'boolean') return { active: body.active };
    if (body.login !== undefined) return { login: newLogin(body.login, user) };
    const permissions = readPermissions(body.permissions);
    if (!permissions) throw new ApiError(400, 'Нечего менять');
    const accessAllInns = body.access_all_inns === true;
    guardRights(c, { permissions, accessAllInns }, user);
    const companies = readCompanies(body.customers);
    return {
      permissions,
      accessAllInns,
      financialAccess: body.financial_access === true,
      ...(companies && { companies, ownCompany: false }),
    };
  }

  function resetPassword(user: Login, byMail: boolean) {
    const emailSent = byMail && user.trouble !== 'mail';
    const password = emailSent ? mailedPassword(user.login) : `quarn${100_000 + Math.floor(Math.random() * 900_000)}`;
    note('user_update', logins.save({ ...user, password }), { reset_password: true, emailSent });
    if (emailSent) return { emailSent };
    return { password, emailSent, ...(byMail && { emailError: 'Почтовый ящик не принимает письма' }) };
  }

  /** The text as a login that nobody else has. */
  function newLogin(value: unknown, owner?: Login): string {
    const login = loginKey(asText(value));
    if (!isEmail(login)) throw new ApiError(400, 'Некорректный email');
    const known = findLogin(logins, login);
    if (known && known.id !== owner?.id) throw new ApiError(409, 'Пользователь с таким email уже существует');
    return login;
  }

  function note(action: 'user_register' | 'user_update' | 'user_archived', { id, login }: Login, facts?: WireRecord) {
    noteChange(sample, { action, target_type: 'user', target_id: id, details: { login, ...facts } });
  }

  return routes;
}

function userRecord(user: Login) {
  const [own] = user.companies;
  return {
    id: user.id,
    login: user.login,
    active: user.active ?? true,
    created_at: user.createdAt,
    last_login_at: user.lastLoginAt ?? null,
    permissions: user.permissions ?? {},
    financial_access: user.financialAccess ?? true,
    access_all_inns: user.accessAllInns ?? false,
    companies: user.ownCompany ? [] : user.companies.map(({ inn, name }) => ({ inn, name })),
    ...(user.ownCompany && { inn: own?.inn, company_name: own?.name }),
  };
}

/** Ordinary administrators may send the reserved rights only as they are stored. */
function guardRights(
  c: Context<ConsoleEnv>,
  wanted: { permissions: Permissions; accessAllInns: boolean },
  user?: Login,
): void {
  if (c.get('administrator').superAdmin) return;
  const stored = user?.permissions ?? {};
  const allCustomers = [user?.accessAllInns ?? false, stored.service_mode];
  const isKept = RESERVED.every((key) => {
    const value = wanted.permissions[key] ?? false;
    return value === (stored[key] ?? false) || (key === 'doc_sendings' && !value);
  });
  if (!isKept || !allCustomers.includes(wanted.accessAllInns)) {
    throw new ApiError(403, 'Эти права меняет только суперадминистратор');
  }
}

function readPermissions(value: unknown): Permissions | null {
  if (!isRecord(value)) return null;
  return Object.fromEntries(Object.entries(value).map(([key, flag]) => [key, flag === true]));
}

function readCompanies(value: unknown): CustomerCompany[] | null {
  if (!Array.isArray(value)) return null;
  return rowsOf(value)
    .map(readCompany)
    .filter(({ inn }) => inn);
}
