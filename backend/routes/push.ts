/*
 * Serves the push calls made for a login: preferences, registering and removing devices, the
 * selected company, and the history of notifications. Settings are kept per login in `owners` and
 * devices under their token, while changes of preferences and devices are also written to the
 * journal through `note`. Handlers that save an owner spread the existing record first, so each
 * call replaces only its own fields. The history is put together at reading time from messages
 * sent by hand and the stages of the account's shipments.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { type NotificationPreferences, readPushPreferences } from '@/lib/push/pushEvents';
import { asText, isRecord } from '@/lib/wire/record';
import { inScope, loginScope } from '../access';
import { ApiError, readBody } from '../request';
import { findLogin, type Login } from '../sample/logins';
import { eventsOf, type PushJournalEntry, type PushOwner, pushCompanies, tokenSuffix } from '../sample/push';
import type { Sample } from '../sample/sample';
import { historyText } from '../sample/stages';

/** Push calls carry the login alone, without a password. */
export default function pushRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { devices, owners, journal, sent } = sample.push;

  // An account without stored settings gets a bare owner with only an id. It is not saved here, so
  // merely reading preferences leaves no record behind.
  function ownerOf(login: unknown): { account: Login; owner: PushOwner } {
    const account = findLogin(sample.logins, asText(login));
    if (!account) throw new ApiError(404, 'Логин не найден');
    const id = loginKey(account.login);
    return { account, owner: owners.find(id) ?? { id } };
  }

  function note(account: Login, entry: Pick<PushJournalEntry, 'action'> & Partial<PushJournalEntry>): void {
    // Reads the owner again instead of taking it from the caller, so handlers call `note` after
    // saving and the entry is based on the new settings.
    const owner = owners.find(loginKey(account.login));
    journal.save({
      id: journal.nextId(),
      createdAt: sample.clock().toISOString(),
      login: account.login,
      inn: pushCompanies(account, owner)[0]?.inn ?? '',
      ...entry,
    });
  }

  routes.get('/webpush-preferences', (c) => {
    return c.json(ownerOf(c.req.query('login')).owner.preferences ?? { push: {}, email: {} });
  });

  routes.post('/webpush-preferences', async (c) => {
    const { login, preferences: wanted } = await readBody(c);
    if (!isRecord(wanted)) throw new ApiError(400, 'Нет настроек уведомлений');
    const { account, owner } = ownerOf(login);
    const preferences: NotificationPreferences = {
      push: readPushPreferences(wanted.push),
      email: readPushPreferences(wanted.email),
    };
    // The recorded list of active events is the base for comparison; it is derived from the
    // preferences only if none has been recorded. This has to be read before the save below.
    const before = owner.activeEvents ?? eventsOf(owner.preferences?.push);
    const activeEvents = eventsOf(preferences.push);
    owners.save({ ...owner, preferences, activeEvents });

    // Keeps what stands in just one of the lists: before [a, b] and now [b, c] give [a, c]. An
    // event in both drops out, so nothing is counted twice.
    const changed = [...before, ...activeEvents].filter((id) => before.includes(id) !== activeEvents.includes(id));
    const [eventId = ''] = changed;
    // A single change is journalled with its event and new state. With none or several, the entry
    // carries the whole list of active events instead.
    note(account, {
      action: 'prefs_save',
      ...(changed.length === 1
        ? { eventId, enabled: activeEvents.includes(eventId) }
        : { meta: { enabled_events: activeEvents } }),
    });
    return c.json({ ok: true });
  });

  routes.post('/fcm-subscribe', async (c) => {
    const { login, token, platform: named, inn } = await readBody(c);
    const { account, owner } = ownerOf(login);
    const id = asText(token);
    // The login is looked up first, so an unknown one gets 404 even when the token is missing too.
    if (!id) throw new ApiError(400, 'Нет токена устройства');
    const platform = asText(named);
    const activeEvents = eventsOf(owner.preferences?.push);
    devices.save({ id, login: account.login, platform, lastSeen: sample.clock().toISOString() });
    // An absent or empty `inn` keeps the earlier selection, unlike /push-selected-inn, which
    // stores whatever it is given, even an empty text.
    owners.save({ ...owner, activeEvents, selectedInn: asText(inn) || owner.selectedInn });
    const meta = { enabled_events: activeEvents };
    note(account, { action: 'fcm_subscribe', deviceTokenSuffix: tokenSuffix(id), platform, meta });
    return c.json({ ok: true });
  });

  routes.post('/fcm-unsubscribe', async (c) => {
    const { login, token } = await readBody(c);
    // Looked up directly and not through ownerOf, because an unknown login should not fail here:
    // the call answers ok whether or not there was anything to remove.
    const account = findLogin(sample.logins, asText(login));
    const device = devices.find(token);
    // The token must belong to the named account; a device registered under another login stays.
    if (account && device?.login === account.login) {
      devices.remove(device.id);
      const { id, platform } = device;
      note(account, { action: 'fcm_unsubscribe', deviceTokenSuffix: tokenSuffix(id), platform });
    }
    return c.json({ ok: true });
  });

  routes.post('/push-selected-inn', async (c) => {
    const { login, inn } = await readBody(c);
    const { owner } = ownerOf(login);
    const selectedInn = asText(inn);
    owners.save({ ...owner, selectedInn });
    return c.json({ push_inns: [selectedInn] });
  });

  routes.get('/push-history', (c) => {
    const { account } = ownerOf(c.req.query('login'));
    // A missing, zero or unreadable limit becomes 50, and 500 is cut to 200.
    const limit = Math.min(Number(c.req.query('limit')) || 50, 200);
    const byHand = sent
      .newestFirst()
      .filter(({ login }) => login === account.login)
      .map(({ id, createdAt, title, body }) => ({ id: `sent-${id}`, createdAt, title, body }));
    // Both lists are merged and sorted before the cut, so the newest win whatever their source.
    // ISO times in UTC sort correctly as text. Cutting the stages to `limit` beforehand loses
    // nothing, as no more than that many can appear.
    const items = [...byHand, ...newestStages(account, limit)]
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
      .slice(0, limit);
    return c.json({ items });
  });

  /** What the shipments of an account have told by themselves. */
  function newestStages(account: Login, limit: number) {
    // The scope comes from the account, so stages of shipments for customers outside it never
    // reach the list. Stages of all remaining shipments are sorted together before the cut, so one
    // shipment may fill several places.
    const scope = loginScope(account);
    return sample.shipments
      .filter((shipment) => inScope(scope, shipment.customer))
      .flatMap((shipment) => shipment.stages.map((stage) => ({ shipment, stage })))
      .sort((a, b) => b.stage.at.getTime() - a.stage.at.getTime())
      .slice(0, limit)
      .map(({ shipment, stage }) => ({
        id: `${shipment.number}-${stage.key}`,
        createdAt: stage.at.toISOString(),
        title: `Перевозка ${Number(shipment.number)}`,
        body: historyText(stage.key, shipment.transport),
        cargoNumber: shipment.number,
      }));
  }

  return routes;
}
