/*
 * Signs registered users in, answers password reminders and handles the second factor. The
 * second-factor requests carry the credentials again and are checked by signedIn each time, so no
 * session is kept between them. For Telegram a code has to be requested before one is accepted,
 * and a set shared by the requests remembers who has asked. Google codes need no such step, and
 * both kinds end in checkCode.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { asText } from '@/lib/wire/record';
import { checkPassword, signedIn } from '../access';
import { ApiError, readBody } from '../request';
import { findLogin, type Login } from '../sample/logins';
import type { Sample } from '../sample/sample';

export default function signInRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const telegramCodesSent = new Set<string>();

  routes.get('/auth-config', (c) => c.json({ config: { cms: true, api_v2: true, api_v1: true } }));

  routes.post('/auth-registered-login', async (c) => {
    const { email, password } = await readBody(c);
    const account = checkPassword(sample, email, password);
    // An unknown login, a wrong password and an account of another kind get the same answer.
    if (account?.kind !== 'user') throw new ApiError(401, 'Неверный email или пароль');
    // Saves a copy with the new sign-in time; the answer is built from the account as it was
    // before, which makes no difference to its fields.
    sample.logins.save({ ...account, lastLoginAt: sample.clock().toISOString() });
    return c.json({ ok: true, user: userRecord(account) });
  });

  routes.post('/forgot-password', async (c) => {
    const { login } = await readBody(c);
    if (!findLogin(sample.logins, asText(login))) {
      return c.json({ ok: false, emailSent: false, error: 'Пользователь с таким email не найден' }, 404);
    }
    // Nothing is sent, and the sample password stays as it is.
    return c.json({ ok: true, emailSent: true });
  });

  routes.post('/2fa', async (c) => {
    const body = await readBody(c);
    const { secondFactor } = signedIn(sample, body);
    if (body.action !== 'read') throw new ApiError(400, 'Неизвестное действие');
    // A login without a second factor is shown as not enabled with google as the method, while
    // both detail flags stay false.
    return c.json({
      ok: true,
      settings: {
        enabled: Boolean(secondFactor),
        method: secondFactor?.method ?? 'google',
        telegramLinked: secondFactor?.method === 'telegram',
        googleSecretSet: secondFactor?.method === 'google',
      },
    });
  });

  routes.post('/2fa-telegram', async (c) => {
    const body = await readBody(c);
    const account = signedIn(sample, body);
    // Sending and checking must use the same key, or a requested code would not be recognised.
    const key = loginKey(account.login);
    if (body.action === 'send') {
      if (account.secondFactor?.method !== 'telegram') throw new ApiError(400, 'Telegram не привязан к этому логину');
      telegramCodesSent.add(key);
      return c.json({ ok: true });
    }
    if (!telegramCodesSent.has(key)) throw new ApiError(400, 'Сначала запросите код');
    return c.json(checkCode(account, 'telegram', body.code));
  });

  routes.post('/2fa-google', async (c) => {
    const body = await readBody(c);
    return c.json(checkCode(signedIn(sample, body), 'google', body.code));
  });

  routes.post('/app-activity-beacon', (c) => c.body(null, 204));

  return routes;
}

/**
 * Describes the first company only, even if the login has several. Missing settings fall to
 * different sides: access to all companies is off by default, sight of finances is on.
 */
function userRecord(account: Login) {
  const [company] = account.companies;
  return {
    inn: company?.inn ?? '',
    companyName: company?.name ?? 'QUARN',
    accessAllInns: account.accessAllInns ?? false,
    inCustomerDirectory: Boolean(company),
    permissions: account.permissions ?? {},
    financialAccess: account.financialAccess ?? true,
  };
}

/** A wrong code is refused with a good status, as the real service does. */
function checkCode({ secondFactor }: Login, method: string, code: unknown) {
  // Without a second factor the method is undefined and matches neither kind, so such a login is
  // refused whatever code it sends.
  const right = secondFactor?.method === method && asText(code) === secondFactor.code;
  return right ? { ok: true } : { ok: false, error: 'Неверный код' };
}
