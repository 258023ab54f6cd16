/*
 * Lets a login manage its API keys, and lets a partner read lists with such a key. The managing
 * routes sign in by headers and work on the login's own keys. The partner routes find the key in
 * the same store, then ask the portal's list in the name of the key's owner, so the portal's
 * checks of company and role apply as they stand. A key is withdrawn by marking it, not by
 * removing it.
 */
import { type Context, Hono } from 'hono';
import { hasDocumentPermission } from '@/lib/accounts/permissionRules';
import type { Permissions } from '@/lib/accounts/types';
import { withoutMoney } from '@/lib/cargo/money';
import { allowedDocumentSections } from '@/lib/documents/documentSections';
import { PARTNER_API_SCOPES } from '@/lib/partnerApi/scopes';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { loginScope, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import type { StoredApiKey } from '../sample/apiKeys';
import { findLogin } from '../sample/logins';
import type { Sample } from '../sample/sample';
import cargoRoutes from './cargo';
import documentRoutes from './documents';
import sendingRoutes from './sendings';

/**
 * The fixed start of a key takes six characters, so six of its random part are shown.
 */
const PREFIX_LENGTH = 12;

/**
 * What an owner sees of a key later: its beginning, never the whole. A key not yet used gets null,
 * because JSON would drop an undefined field.
 */
export function shownKey({
  id,
  createdAt,
  label,
  key,
  scopes,
  allowedInns,
  enabled,
  lastUsedAt,
}: StoredApiKey): WireRecord {
  return {
    id,
    created_at: createdAt,
    label,
    key_prefix: key.slice(0, PREFIX_LENGTH),
    scopes,
    allowed_inns: allowedInns,
    enabled,
    last_used_at: lastUsedAt ?? null,
  };
}

export default function apiKeyRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const { apiKeys } = sample;
  const now = () => sample.clock().toISOString();

  // Signs in first, so bad credentials give 401 before any key is looked up. An unknown, foreign
  // or withdrawn key gives the same 404.
  const ownKey = (c: Context, id: unknown): StoredApiKey => {
    const { login } = signedInByHeaders(sample, c);
    const key = apiKeys.find(id);
    if (!key || key.login !== login || key.revokedAt) throw new ApiError(404, 'Ключ не найден');
    return key;
  };

  routes.get('/my-api-keys', (c) => {
    const { login } = signedInByHeaders(sample, c);
    const keys = apiKeys.newestFirst().filter((key) => key.login === login && !key.revokedAt);
    return c.json({ keys: keys.map(shownKey) });
  });

  routes.post('/my-api-keys', async (c) => {
    const owner = signedInByHeaders(sample, c);
    const body = await readBody(c);
    const scopes = textsOf(body.scopes);
    const allowedInns = textsOf(body.allowed_inns);
    const scope = loginScope(owner);
    if (owner.financialAccess === false) throw new ApiError(403, 'Ключи выпускают те, кто видит суммы');
    if (!asText(body.label)) throw new ApiError(400, 'Укажите название ключа');
    // A key without rights is refused. "sendings:read" is accepted beside the shared list of
    // scopes.
    if (scopes.length === 0 || scopes.some((one) => !PARTNER_API_SCOPES.includes(one) && one !== 'sendings:read')) {
      throw new ApiError(400, 'Неизвестные права ключа');
    }
    // An empty list passes and sets no limit of its own: the key then covers whatever its owner
    // may see.
    if (scope !== 'all' && allowedInns.some((inn) => !scope.has(inn))) {
      throw new ApiError(403, 'Нет доступа к этой компании');
    }
    // The answer to this request is the one place where the whole key is given out; the list shows
    // its prefix.
    const { key } = apiKeys.save({
      id: apiKeys.nextId(),
      login: owner.login,
      key: `quarn_${crypto.randomUUID().replaceAll('-', '')}`,
      label: asText(body.label),
      scopes,
      allowedInns,
      enabled: true,
      createdAt: now(),
    });
    return c.json({ key });
  });

  routes.patch('/my-api-keys', async (c) => {
    const { id, enabled } = await readBody(c);
    // Just a literal `true` switches the key on; a request without `enabled` switches it off.
    // Other fields of the body are ignored.
    apiKeys.save({ ...ownKey(c, id), enabled: enabled === true });
    return c.json({ ok: true });
  });

  routes.delete('/my-api-keys', (c) => {
    // The record stays in the store with the time of withdrawal. From then on `ownKey`, the list
    // and the partner routes pass it over, so a second attempt gets 404.
    apiKeys.save({ ...ownKey(c, c.req.query('id')), revokedAt: now() });
    return c.json({ ok: true });
  });

  routes.get('/partner/v1/health', (c) => c.json({ ok: true, time: now() }));

  /** The list that the portal itself shows to the owner of the key, as far as the key goes. */
  const partnerList = ({ path, portal, portalPath, isOpenTo = () => true, rowOf = (row) => row }: PartnerList) => {
    // One name gives both scope and address: "cargo" makes "cargo:read" and /partner/v1/cargo.
    const scope = `${path}:read`;
    // What the portal refuses is refused here too.
    portal.onError((refusal) => {
      // Thrown again, the error leaves `portal.request` and reaches the handler of the outer app
      // with its own status. Hono's default handler would turn it into a plain 500.
      throw refusal;
    });
    routes.post(`/partner/v1/${path}`, async (c) => {
      const text = (c.req.header('authorization') ?? '').replace(/^Bearer /, '');
      const key = apiKeys.newestFirst().find((one) => one.key === text && one.enabled && !one.revokedAt);
      // The owner is looked up at each request, so switching off a login closes its keys at once,
      // and changed rights count from the next request.
      const owner = key && findLogin(sample.logins, key.login);
      if (!key || !owner || owner.active === false) throw new ApiError(401, 'Ключ не найден или выключен');
      if (!key.scopes.includes(scope) || !isOpenTo(owner.permissions)) {
        throw new ApiError(403, `У ключа нет права ${scope}`);
      }
      // `serviceMode` is taken out so that a key cannot ask for the rows of every customer. The
      // rest, such as the period, goes on to the portal.
      const { inn, serviceMode: _never, ...body } = await readBody(c);
      if (asText(inn) && key.allowedInns.length > 0 && !key.allowedInns.includes(asText(inn))) {
        throw new ApiError(403, 'Ключ не действует для этой компании');
      }
      // A named company is asked for alone; otherwise each company of the key gets a request of
      // its own, so two allowed ones mean two. With neither, the empty string counts as no choice
      // in `companyScope`, which then covers all that the owner may see.
      const companies = asText(inn) ? [asText(inn)] : key.allowedInns.length > 0 ? key.allowedInns : [''];
      const { login, password, kind } = owner;
      const items: WireRecord[] = [];
      for (const company of companies) {
        // The owner's fields come after `body`, so a partner cannot replace them by sending a
        // `login` or `inn` of its own.
        const asked = { ...body, inn: company, login, password, isRegisteredUser: kind === 'user' };
        // If the portal refuses one company, the whole request fails: rows gathered so far are
        // dropped and `lastUsedAt` is not updated.
        const answer = await portal.request(portalPath, { method: 'POST', body: JSON.stringify(asked) });
        items.push(...rowsOf(await answer.json()).map(rowOf));
      }
      // It may have been switched off meanwhile.
      apiKeys.save({ ...(apiKeys.find(key.id) ?? key), lastUsedAt: now() });
      // Such an owner gets no new keys, but may have lost the sight of sums after this one was
      // issued.
      return c.json({ items: owner.financialAccess === false ? withoutMoney(items) : items });
    });
  };
  partnerList({
    path: 'cargo',
    portal: cargoRoutes(sample),
    portalPath: '/perevozki',
    isOpenTo: (rights) => !rights || rights.cargo === true,
    rowOf: withNumbers,
  });
  partnerList({
    path: 'orders',
    portal: documentRoutes(sample),
    portalPath: '/orders',
    // Both are needed: a right to documents at all, and the section of orders among those that are
    // left.
    isOpenTo: (rights) => hasDocumentPermission(rights) && allowedDocumentSections(rights, false).includes('Заявки'),
  });
  // Without `isOpenTo` the scope of the key decides here, and the portal's route does the rest.
  partnerList({ path: 'sendings', portal: sendingRoutes(sample), portalPath: '/sendings' });

  return routes;
}

interface PartnerList {
  path: string;
  portal: Hono;
  portalPath: string;
  /** Customers have no rights of their own and may ask for everything. */
  isOpenTo?: (rights: Permissions | undefined) => boolean;
  rowOf?: (row: WireRecord) => WireRecord;
}

const AMOUNTS = new Set(['Sum', 'Sum_paid', 'PickupCost', 'PW', 'W', 'Value', 'Mest']);

/** The accounting system writes some amounts for people, as "1 140,00". */
function withNumbers(row: WireRecord): WireRecord {
  // For example "1 140,00" becomes 1140. Fields outside AMOUNTS keep their form, so a shipment's
  // `Number` stays text with its leading zeros.
  return Object.fromEntries(
    Object.entries(row).map(([name, value]) => [name, AMOUNTS.has(name) ? readNumber(value) : value]),
  );
}
