import { shiftDay } from './calendar';
import { COMPANIES } from './companies';

/** A key with which a customer's own program asks. */
export interface StoredApiKey {
  id: number;
  login: string;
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
  const daysAgo = (days: number) => shiftDay(now, -days).toISOString();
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
  ];
}
