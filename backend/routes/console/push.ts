/*
 * Lets superadministrators see who has push devices, read the control journal, edit the wording of
 * event templates and send a message to an audience. Preview and sending both resolve the audience
 * with audienceOf and match it with devicesByLogin, so they start from the same accounts. Sending
 * then narrows and cuts that list, records one message for each login reached and leaves an audit
 * entry. Nothing here contacts a push service: a send is a record in push.sent.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { asText, isRecord, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { noteChange } from '../../sample/audit';
import type { Login } from '../../sample/logins';
import { eventsOf, type PushDevice, pushCompanies } from '../../sample/push';
import type { StoredPushTemplate } from '../../sample/pushTemplates';
import type { Sample } from '../../sample/sample';
import { currentStage } from '../../sample/shipments';
import type { StageKey } from '../../sample/stages';

/**
 * Caps the limit a sender may ask for: 9000 becomes 5000, while a missing or zero limit means 500.
 */
const MOST_RECIPIENTS = 5000;

/** Where the cargo has to be for an audience. */
const CARGO_AUDIENCES: Readonly<Record<string, readonly StageKey[]>> = {
  cargo_in_transit: ['loaded', 'sent'],
  cargo_accepted: ['received', 'measured', 'consolidated', 'arrived'],
  cargo_delivered: ['delivered'],
};

export default function consolePushRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { logins, push } = sample;
  const { devices, owners, journal, templates } = push;

  routes.get('/admin-push-subscribers', (c) => {
    requireSuperAdmin(c);
    const phones = devicesByLogin();
    // Accounts without a device drop out here, so the totals below cover subscribers and not every
    // login.
    const subscribers = logins
      .newestFirst()
      .flatMap((account) => {
        const own = phones.get(account.login);
        return own ? [subscriberRow(account, own)] : [];
      })
      .sort((one, other) => other.lastSeen.localeCompare(one.lastSeen));
    // Counted by INN in a set, so a company shared by two logins counts once.
    const companies = new Set(subscribers.flatMap(({ pushCompanies }) => pushCompanies.map(({ inn }) => inn)));
    return c.json({
      users: subscribers.length,
      devices: subscribers.reduce((sum, { deviceCount }) => sum + deviceCount, 0),
      companies: companies.size,
      subscribers,
    });
  });

  function devicesByLogin(): Map<string, PushDevice[]> {
    const byLogin = new Map<string, PushDevice[]>();
    for (const device of devices.newestFirst()) {
      // The key is the login exactly as the device holds it, so lookups use account.login
      // unchanged. The owners, in contrast, are looked up through loginKey. Expired devices are
      // included too.
      byLogin.set(device.login, [...(byLogin.get(device.login) ?? []), device]);
    }
    return byLogin;
  }

  function subscriberRow(account: Login, phones: readonly PushDevice[]) {
    const owner = owners.find(loginKey(account.login));
    const [company] = account.companies;
    // Without an owner record enabledEvents is undefined and disappears from the JSON. The latest
    // lastSeen is found by sorting text, which needs all devices to write their times in one
    // format.
    return {
      login: account.login,
      ...(company && { companyName: company.name }),
      serviceWide: account.accessAllInns === true,
      boundFromProfile: account.ownCompany === true && !account.accessAllInns && !owner?.selectedInn,
      pushCompanies: pushCompanies(account, owner),
      accountCompanies: account.companies.map(({ inn, name }) => ({ inn, name })),
      enabledEvents: owner?.activeEvents,
      deviceCount: phones.length,
      platforms: [...new Set(phones.map(({ platform }) => platform))],
      lastSeen:
        phones
          .map(({ lastSeen }) => lastSeen)
          .sort()
          .at(-1) ?? '',
    };
  }

  routes.get('/admin-push-control-journal', (c) => {
    requireSuperAdmin(c);
    const { login = '', inn = '', action = '', limit } = c.req.query();
    // Empty filters let everything through, since every string includes the empty one. The cut
    // comes last, so limit counts matching entries; a missing, zero or unreadable limit gives 100.
    const entries = journal
      .newestFirst()
      .filter((entry) => entry.login.toLowerCase().includes(login.toLowerCase()))
      .filter((entry) => entry.inn.includes(inn))
      .filter((entry) => !action || entry.action === action)
      .slice(0, Number(limit) || 100);
    return c.json({ count: entries.length, entries });
  });

  routes.get('/admin-push-templates', (c) => {
    requireSuperAdmin(c);
    return c.json(templatesAnswer());
  });

  routes.put('/admin-push-templates', async (c) => {
    requireSuperAdmin(c);
    // All rows are checked before the first is saved, so one unknown event refuses the whole
    // request and leaves the templates as they were.
    const changes = rowsOf(await readBody(c), ['templates']).map((row) => {
      const known = templates.find(row.eventId);
      if (!known) throw new ApiError(400, `Неизвестное событие: ${asText(row.eventId)}`);
      return withWording(known, row);
    });
    const updated = { updatedAt: sample.clock().toISOString(), updatedBy: c.get('administrator').login };
    for (const changed of changes) {
      // Compares by reference, not by content: withWording hands back the very template it was
      // given when nothing differs. Such a template keeps its old updatedAt and updatedBy.
      if (changed !== templates.find(changed.id)) templates.save({ ...changed, ...updated });
    }
    return c.json(templatesAnswer());
  });

  function templatesAnswer() {
    const rows = templates.oldestFirst();
    // The stored id travels as eventId, the name under which the PUT expects it back.
    return { templates: rows.map(({ id, ...template }) => ({ eventId: id, ...template })) };
  }

  routes.post('/admin-push-preview', async (c) => {
    requireSuperAdmin(c);
    const { audience } = await readBody(c);
    const accounts = audienceOf(audience);
    const phones = devicesByLogin();
    // Any device counts here, even an expired one. A login with nothing but expired devices is
    // therefore reachable in the preview and ends up among the failures of a real send.
    const reachable = accounts.filter(({ login }) => phones.has(login));
    return c.json({
      recipientsTotal: accounts.length,
      withToken: reachable.length,
      withoutToken: accounts.length - reachable.length,
      fcmConfigured: true,
      sampleLogins: reachable.slice(0, 5).map(({ login }) => login),
    });
  });

  routes.post('/admin-push-send', async (c) => {
    requireSuperAdmin(c);
    const { audience, title: typedTitle, body: typedBody, dryRun, limit, event } = await readBody(c);
    const title = asText(typedTitle);
    const body = asText(typedBody);
    if (!title || !body) throw new ApiError(400, 'Укажите заголовок и текст уведомления');
    const most = Math.min(Number(limit) || 500, MOST_RECIPIENTS);
    // Whoever has switched off app_update leaves the audience before anything is counted, and so
    // does not appear in skippedNoToken either.
    const accounts = audienceOf(audience).filter(({ login }) => event !== 'app_update' || wantsVersions(login));
    const phones = devicesByLogin();
    const reachable = accounts.filter(({ login }) => phones.has(login));
    const recipients = reachable.slice(0, most);
    // With 700 accounts, 600 of them with devices, and no limit given, selected is 500,
    // skippedNoToken is 100 and truncated is true.
    const answer = {
      dryRun: dryRun === true,
      selected: recipients.length,
      sent: 0,
      failed: 0,
      devicesSent: 0,
      skippedNoToken: accounts.length - reachable.length,
      truncated: reachable.length > recipients.length,
    };
    // A dry run ends before the first write: no message is stored, no audit entry is made, and
    // sent and failed stay 0.
    if (answer.dryRun) return c.json(answer);

    const failures: { login: string; error: string }[] = [];
    for (const { login } of recipients) {
      // People and devices are counted apart: a login with two working phones and one expired adds
      // 1 to sent and 2 to devicesSent, and gets one stored message.
      const reached = phones.get(login)?.filter(({ expired }) => !expired) ?? [];
      if (reached.length > 0) {
        answer.sent += 1;
        answer.devicesSent += reached.length;
        push.sent.save({ id: push.sent.nextId(), login, createdAt: sample.clock().toISOString(), title, body });
      } else {
        failures.push({ login, error: 'Токен устройства больше не действует' });
      }
    }
    answer.failed = failures.length;
    noteChange(sample, {
      action: 'admin_push_send',
      target_type: 'settings',
      details: { audience: isRecord(audience) ? audience.type : '', title, sent: answer.sent, failed: answer.failed },
    });
    return c.json({ ...answer, failures });
  });

  function wantsVersions(login: string): boolean {
    // Someone without an owner record, or without a choice of events in it, is judged by what
    // eventsOf gives for an empty record.
    return (owners.find(loginKey(login))?.activeEvents ?? eventsOf({})).includes('app_update');
  }

  function audienceOf(audience: unknown): Login[] {
    const { type, logins: names, inns }: WireRecord = isRecord(audience) ? audience : {};
    // An account without the active field counts as active; an explicit false excludes it.
    const active = logins.newestFirst().filter((account) => account.active !== false);
    if (type === 'all_with_token') {
      const phones = devicesByLogin();
      return active.filter(({ login }) => phones.has(login));
    }
    if (type === 'logins') {
      // Both sides go through loginKey, so a typed login matches by its key and not by its exact
      // spelling. Names that match no active account are passed over without an error.
      const wanted = new Set(textsOf(names).map(loginKey));
      return active.filter(({ login }) => wanted.has(loginKey(login)));
    }
    // Whatever is not one of the types above is taken for a cargo audience, so a missing or
    // unknown type ends in the 400 of companiesWithCargo.
    const wanted = new Set(type === 'inns' ? textsOf(inns) : companiesWithCargo(asText(type)));
    // One matching company is enough, and an account with several matches still appears once
    // because the accounts themselves are filtered.
    return active.filter(({ companies }) => companies.some(({ inn }) => wanted.has(inn)));
  }

  function companiesWithCargo(audience: string): string[] {
    const stages = CARGO_AUDIENCES[audience];
    if (!stages) throw new ApiError(400, 'Неизвестная аудитория');
    // The current stage decides, not the stages passed before. A customer with several such
    // shipments is repeated here, and the caller's set removes the repeats.
    return sample.shipments
      .filter((shipment) => stages.includes(currentStage(shipment)))
      .map(({ customer }) => customer.inn);
  }

  return routes;
}

/** The same template when nothing differs. */
function withWording(template: StoredPushTemplate, row: WireRecord): StoredPushTemplate {
  // A row has to carry the full wording: a missing title or body becomes empty text, and a missing
  // enabled switches the template off.
  const titleTemplate = String(row.titleTemplate ?? '');
  const bodyTemplate = String(row.bodyTemplate ?? '');
  const enabled = row.enabled === true;
  const isSame =
    titleTemplate === template.titleTemplate && bodyTemplate === template.bodyTemplate && enabled === template.enabled;
  return isSame ? template : { ...template, titleTemplate, bodyTemplate, enabled };
}
