/*
 * Builds the sample list of API keys: in use, switched off, revoked, bound to one company or left
 * without scopes. A local helper fills in the common fields and each entry overrides only what
 * sets it apart. Times are counted back from the `now` passed in, so the list ages with it.
 */
import { PARTNER_API_SCOPES } from '@/lib/partnerApi/scopes';
import { shiftDay } from './calendar';
import { COMPANIES } from './companies';

/** A key with which a customer's own program asks. */
export interface StoredApiKey {
  id: number;
  login: string;
  ownerName?: string;
  /** The whole key; its owner has seen it once. */
  key: string;
  label: string;
  scopes: readonly string[];
  /** Tax numbers; none for every company of the owner. */
  allowedInns: readonly string[];
  enabled: boolean;
  createdAt: string;
  lastUsedAt?: string;
  revokedAt?: string;
}

const READ = ['cargo:read', 'orders:read', 'sendings:read'];

export function buildApiKeys(now: Date): StoredApiKey[] {
  // `shiftDay` sets the hours to zero, so this is local midnight; written in UTC it can show the
  // day before, as 21:00 does for Moscow.
  const daysAgo = (days: number) => shiftDay(now, -days).toISOString();
  // `fields` is spread last, so it beats every default. Age follows the id: key 4 is created 120
  // days back, which leaves room for its revocation 3 days back.
  const key = (id: number, login: string, label: string, fields: Partial<StoredApiKey>): StoredApiKey => ({
    id,
    login,
    key: `quarn_sample${id}_${'0'.repeat(24)}`,
    label,
    scopes: READ,
    allowedInns: [],
    enabled: true,
    createdAt: daysAgo(30 * id),
    ...fields,
  });
  return [
    key(1, 'two@client.example', 'Учётная система', { lastUsedAt: now.toISOString() }),
    key(2, 'two@client.example', 'Склад', { allowedInns: [COMPANIES.yantar.inn], scopes: ['cargo:read'] }),
    key(3, 'two@client.example', 'Старый сайт', { enabled: false, lastUsedAt: daysAgo(200) }),
    key(4, 'one@client.example', 'Проба', { revokedAt: daysAgo(3), lastUsedAt: daysAgo(4) }),
    key(5, 'code@client.example', 'Интернет-магазин', {
      ownerName: 'Ольга Дроздова',
      scopes: PARTNER_API_SCOPES,
      lastUsedAt: daysAgo(1),
    }),
    key(6, 'parcels@client.example', 'Обмен с постаматами', {
      ownerName: 'Кирилл Ветров',
      scopes: ['orders:read', 'orders:write'],
      lastUsedAt: daysAgo(2),
    }),
    // Its right has since been given up.
    key(7, 'telegram@client.example', 'Касса', { scopes: ['stock:read'], enabled: false }),
    key(8, 'list@client.example', 'Расчёт доставки', { scopes: [], revokedAt: daysAgo(160) }),
  ];
}
