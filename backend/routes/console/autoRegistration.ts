/*
 * Finds customers whose e-mail could become a login and registers them in batches. Both routes
 * start from `directory`, which compares the customers with the logins as they are at that moment,
 * so a registered customer drops out of the next answer by itself. Listing changes nothing, while
 * the POST needs a super admin, saves users and writes one audit entry for each.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { isEmail } from '@/lib/format/email';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { readBody } from '../../request';
import { noteChange } from '../../sample/audit';
import { findCompanies } from '../../sample/companySearch';
import type { CustomerRow } from '../../sample/customers';
import { mailedPassword } from '../../sample/portalUsers';
import { CUSTOMER_RIGHTS } from '../../sample/presets';
import type { Sample } from '../../sample/sample';

/**
 * With `Required` the e-mail is no longer optional, so `register` can use it as the login without
 * checking again.
 */
type Candidate = Required<CustomerRow>;

/** Of the candidates the one whose letter cannot be delivered. */
const CLOSED_MAILBOX = 'office@company3.example';

/** Customers who could have a user of their own, and the batches that register them. */
export default function autoRegistrationRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { logins } = sample;

  function directory() {
    // Both sides of the comparison go through `loginKey`, so a customer counts as registered under
    // the same rule by which logins are matched elsewhere.
    const known = new Set(logins.newestFirst().map(({ login }) => loginKey(login)));
    const withEmail = sample.customers.filter((customer): customer is Candidate => Boolean(customer.email));
    const valid = withEmail.filter(({ email }) => isEmail(email));
    const candidates = valid.filter(({ email }) => !known.has(loginKey(email)));
    return { withEmail, valid, candidates };
  }

  routes.get('/admin-auto-register-candidates', (c) => {
    const { withEmail, valid, candidates } = directory();
    // The search narrows the list only; the figures cover all customers. With 10 valid addresses
    // and 4 candidates, 6 are already registered.
    return c.json({
      candidates: findCompanies(candidates, ({ customer_name }) => customer_name, c.req.query('q')),
      stats: {
        total: sample.customers.length,
        withEmail: withEmail.length,
        validEmail: valid.length,
        alreadyRegistered: valid.length - candidates.length,
      },
      auto_mode_enabled: true,
    });
  });

  routes.post('/admin-auto-register-candidates', async (c) => {
    requireSuperAdmin(c);
    // A limit that is missing, zero or not a number becomes 20.
    const limit = Number((await readBody(c)).limit) || 20;
    const { candidates } = directory();
    const batch = candidates.slice(0, limit);
    // `register` saves the user as it runs, and its result only says whether the letter went out.
    // If one letter of 20 fails, 20 are created, 19 sent and 1 failed.
    const sent = batch.map(register).filter(Boolean).length;
    return c.json({
      processed: batch.length,
      created: batch.length,
      skipped_existing: 0,
      email_sent: sent,
      email_failed: batch.length - sent,
      remaining_candidates: candidates.length - batch.length,
      run_limit: limit,
      email_delay_ms: 1500,
      email_jitter_ms: 500,
    });
  });

  /** Gives whether the letter with the password could be sent. */
  function register({ inn, customer_name, email }: Candidate): boolean {
    const emailSent = email !== CLOSED_MAILBOX;
    // The user is saved even when the letter fails, and then carries `trouble: 'mail'`.
    const { id } = logins.save({
      id: logins.nextId(),
      kind: 'user',
      login: email,
      password: mailedPassword(email),
      companies: [{ inn, name: customer_name }],
      permissions: CUSTOMER_RIGHTS,
      createdAt: sample.clock().toISOString(),
      ...(!emailSent && { trouble: 'mail' }),
    });
    noteChange(sample, {
      action: 'user_register',
      target_type: 'user',
      target_id: id,
      details: { login: email, auto: true, emailSent },
    });
    return emailSent;
  }

  return routes;
}
