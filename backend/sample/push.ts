import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerCompany } from '@/lib/accounts/types';
import {
  isPushEventEnabled,
  type NotificationPreferences,
  PUSH_EVENT_IDS,
  type PushPreferences,
} from '@/lib/push/pushEvents';
import type { Login } from './logins';
import { once } from './once';
import { buildPushTemplates, type StoredPushTemplate } from './pushTemplates';
import { createRandom } from './random';
import { createStore, type Store } from './store';

/** A phone with the application. Whoever registered it last gets its notifications. */
export interface PushDevice {
  /** The token under which the messaging service knows it. */
  id: string;
  login: string;
  platform: string;
  lastSeen: string;
  /** The messaging service has forgotten the token. */
  expired?: boolean;
}

/** What a login has said about its notifications. */
export interface PushOwner {
  /** The key of the login. */
  id: string;
  preferences?: NotificationPreferences;
  /** The company that it looked at last. */
  selectedInn?: string;
  /** The events in the registry; none until the first registration or saved choice. */
  activeEvents?: readonly string[];
}

export interface PushJournalEntry {
  id: number;
  createdAt: string;
  login: string;
  inn: string;
  action: 'fcm_subscribe' | 'fcm_unsubscribe' | 'prefs_save' | 'activation_sync';
  deviceTokenSuffix?: string;
  platform?: string;
  eventId?: string;
  enabled?: boolean | null;
  meta?: { enabled_events: readonly string[] };
}

/** A notification that has reached a login. */
export interface SentPush {
  id: number;
  login: string;
  createdAt: string;
  title: string;
  body: string;
}

export interface PushStore {
  readonly devices: Store<PushDevice>;
  readonly owners: Store<PushOwner>;
  readonly journal: Store<PushJournalEntry>;
  readonly templates: Store<StoredPushTemplate>;
  /** By hand, from the console. What shipments tell by themselves is worked out of their stages. */
  readonly sent: Store<SentPush>;
}

export function createPushStore(now: Date, logins: Store<Login>): PushStore {
  // Made once: the journal may be opened only after the first changes, which are no part of its past.
  const devices = once(() => buildDevices(now, logins.oldestFirst()));
  const owners = once(() => buildOwners(devices()));
  return {
    devices: createStore(devices),
    owners: createStore(owners),
    journal: createStore(() => buildJournal(devices(), owners(), logins.newestFirst())),
    templates: createStore(() => buildPushTemplates(now)),
    sent: createStore(),
  };
}

/** The events of which these choices let the application tell. */
export function eventsOf(preferences: PushPreferences | undefined): string[] {
  return PUSH_EVENT_IDS.filter((id) => isPushEventEnabled(preferences, id));
}

/** Of which companies documents are told: the one chosen in the portal, else the first one. Staff gets none of them. */
export function pushCompanies({ companies, accessAllInns }: Login, owner: PushOwner | undefined): CustomerCompany[] {
  if (accessAllInns) return [];
  const selected = owner?.selectedInn;
  if (!selected) return companies.filter(({ inn }) => inn).slice(0, 1);
  return [companies.find(({ inn }) => inn === selected) ?? { inn: selected, name: selected }];
}

const HOUR_MS = 3_600_000;
/** Their phones were set up anew, and nothing reaches the old tokens. */
const LOST_PHONES = new Set(['vera@otdel.example']);

/** Everybody who has been in the portal has the application, and some have it twice. */
function buildDevices(now: Date, logins: readonly Login[]): PushDevice[] {
  const random = createRandom(1610);
  return logins.flatMap(({ login, kind, createdAt, lastLoginAt, active }) => {
    // The logins for trying things out have no history, but a phone.
    const isKnown = kind === 'customer' || !createdAt || lastLoginAt;
    if (!isKnown || active === false) return [];
    const lastSeen = lastLoginAt ?? new Date(now.getTime() - random.whole(1, 200) * HOUR_MS).toISOString();
    const device = (platform: string) => ({
      id: Array.from({ length: 4 }, () => random.whole(0x100000, 0xffffff).toString(16)).join(''),
      login,
      platform,
      lastSeen,
      ...(LOST_PHONES.has(login) && { expired: true }),
    });
    const first = device(random.chance(0.7) ? 'android' : 'ios');
    return random.chance(0.15) ? [first, device('android')] : [first];
  });
}

const HABITS: readonly [PushPreferences, ...PushPreferences[]] = [
  {},
  { sent: true, arrived: true, delivered: true },
  { received_at_warehouse: true, sent: true, delivered: true, daily_summary: false },
  { delivered: true, app_update: false, planned_delivery_date: false },
];

function buildOwners(devices: readonly PushDevice[]): PushOwner[] {
  const random = createRandom(1611);
  return devices.map(({ login }) => ({
    id: loginKey(login),
    // A few registered before there was a registry.
    ...(random.chance(0.92) && { activeEvents: eventsOf(random.pick(HABITS)) }),
  }));
}

const JOURNAL_LENGTH = 400;

/** The last registrations and choices, the oldest first. */
function buildJournal(devices: readonly PushDevice[], owners: readonly PushOwner[], logins: readonly Login[]) {
  const random = createRandom(1612);
  const accountOf = new Map(logins.map((account) => [account.login, account]));
  const ownerOf = new Map(owners.map((owner) => [owner.id, owner]));
  const past = devices.slice(0, JOURNAL_LENGTH).map((device): Omit<PushJournalEntry, 'id'> => {
    const { login, platform, lastSeen } = device;
    const owner = ownerOf.get(loginKey(login));
    const account = accountOf.get(login);
    const inn = (account && pushCompanies(account, owner)[0]?.inn) ?? '';
    const entry = { createdAt: lastSeen, login, inn };
    const phone = { deviceTokenSuffix: tokenSuffix(device.id), platform };
    const enabled_events = owner?.activeEvents ?? [];
    if (random.chance(0.5)) return { ...entry, ...phone, action: 'fcm_subscribe', meta: { enabled_events } };
    const oldPhone = { deviceTokenSuffix: tokenSuffix(device.id.slice(0, -8)), platform };
    if (random.chance(0.2)) return { ...entry, ...oldPhone, action: 'fcm_unsubscribe' };
    if (random.chance(0.2)) return { ...entry, action: 'activation_sync', eventId: 'app_update', enabled: null };
    if (random.chance(0.5)) return { ...entry, action: 'prefs_save', meta: { enabled_events } };
    return { ...entry, action: 'prefs_save', eventId: random.pick(['sent', 'delivered']), enabled: random.chance(0.7) };
  });
  return past
    .sort((one, other) => one.createdAt.localeCompare(other.createdAt))
    .map((entry, index) => ({ id: index + 1, ...entry }));
}

/** As much of a token as the journal shows. */
export function tokenSuffix(token: string): string {
  return token.slice(-8);
}
