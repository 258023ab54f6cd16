import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerCompany, Permissions, TwoFactorMethod } from '@/lib/accounts/types';
import { COMPANIES } from './companies';
import type { Store } from './store';

/** Somebody who can sign in. */
export interface Login {
  id: number;
  login: string;
  password: string;
  /** Customers are known to the accounting system, users to the portal itself. */
  kind: 'customer' | 'user';
  companies: readonly CustomerCompany[];
  /** The accounting system gives no list of companies for this login: only its shipments tell. */
  cargoListOnly?: boolean;
  secondFactor?: { method: TwoFactorMethod; code: string };
  permissions?: Permissions;
  accessAllInns?: boolean;
  /** False hides every sum. */
  financialAccess?: boolean;
  /** False: switched off, cannot sign in. */
  active?: boolean;
  createdAt?: string;
  /** Of a portal user; absent until the first time. */
  lastLoginAt?: string;
  /** The company is no assigned one, but stands in the user's own record. */
  ownCompany?: boolean;
  /** What the console fails at: any change of this user, or a letter to it. */
  trouble?: 'locked' | 'mail';
  /** An administrator of the console who may do everything there. */
  superAdmin?: boolean;
  /** How long a session in the console lasts, where that is not the usual time. */
  consoleSessionMs?: number;
}

/** One that is there from the start. */
export interface SampleLogin extends Omit<Login, 'id'> {
  /** Shown beside the login when the server starts. */
  purpose: string;
}

const ALL_DOCUMENTS = {
  doc_invoices: true,
  doc_acts: true,
  doc_orders: true,
  doc_sendings: true,
  doc_claims: true,
  doc_contracts: true,
  doc_acts_settlement: true,
  doc_tariffs: true,
} satisfies Permissions;

const STAFF = {
  ...ALL_DOCUMENTS,
  home: true,
  dashboard: true,
  cargo: true,
  analytics: true,
  quarn: true,
  service_mode: true,
  supervisor: true,
  eor: true,
  wb: true,
  driver: true,
  dispatcher: true,
} satisfies Permissions;

const ADMINISTRATOR = {
  ...STAFF,
  accounting: true,
  cms_access: true,
  wb_admin: true,
  red_returns: true,
} satisfies Permissions;

/** The password is always the name before the @. */
export const SAMPLE_LOGINS = {
  twoCompanies: {
    login: 'two@client.example',
    password: 'two',
    purpose: 'customer with two companies',
    kind: 'customer',
    companies: [COMPANIES.yantar, COMPANIES.mebel],
  },
  oneCompany: {
    login: 'one@client.example',
    password: 'one',
    purpose: 'customer with one company',
    kind: 'customer',
    companies: [COMPANIES.tkach],
  },
  cargoListOnly: {
    login: 'list@client.example',
    password: 'list',
    purpose: 'customer known to the cargo list only',
    kind: 'customer',
    companies: [COMPANIES.prichal],
    cargoListOnly: true,
  },
  authenticator: {
    login: 'code@client.example',
    password: 'code',
    purpose: 'customer with a code from an authenticator',
    kind: 'customer',
    companies: [COMPANIES.svet],
    secondFactor: { method: 'google', code: '123456' },
  },
  telegram: {
    login: 'telegram@client.example',
    password: 'telegram',
    purpose: 'customer with a code from Telegram',
    kind: 'customer',
    companies: [COMPANIES.apteka],
    secondFactor: { method: 'telegram', code: '2468' },
  },
  partner: {
    login: 'parcels@client.example',
    password: 'parcels',
    purpose: 'parcel partner with pick-up points',
    kind: 'customer',
    companies: [COMPANIES.parcels],
  },
  user: {
    login: 'user@portal.example',
    password: 'user',
    purpose: 'portal user: cargo, invoices, acts, orders',
    kind: 'user',
    companies: [COMPANIES.yantar],
    permissions: { cargo: true, doc_invoices: true, doc_acts: true, doc_orders: true },
  },
  withoutSums: {
    login: 'nosums@portal.example',
    password: 'nosums',
    purpose: 'portal user who sees no sums',
    kind: 'user',
    companies: [COMPANIES.mebel],
    permissions: { cargo: true, dashboard: true, doc_invoices: true, doc_acts: true },
    financialAccess: false,
  },
  staff: {
    login: 'staff@quarn.example',
    password: 'staff',
    purpose: 'staff: service mode, analytics, all documents',
    kind: 'user',
    companies: [],
    permissions: STAFF,
    accessAllInns: true,
  },
  driver: {
    login: 'driver@quarn.example',
    password: 'driver',
    purpose: 'pickup driver',
    kind: 'user',
    companies: [],
    permissions: { driver: true },
  },
  dispatcher: {
    login: 'dispatcher@quarn.example',
    password: 'dispatcher',
    purpose: 'pickup dispatcher',
    kind: 'user',
    companies: [],
    permissions: { dispatcher: true },
  },
  returns: {
    login: 'returns@quarn.example',
    password: 'returns',
    purpose: 'returns only',
    kind: 'user',
    companies: [],
    permissions: { red_returns: true },
  },
  marketplace: {
    login: 'wb@quarn.example',
    password: 'wb',
    purpose: 'marketplace only',
    kind: 'user',
    companies: [COMPANIES.yantar],
    permissions: { wb: true },
  },
  admin: {
    login: 'admin@quarn.example',
    password: 'admin',
    purpose: 'administrator, also of the console at /admin, who may do everything there',
    kind: 'user',
    companies: [],
    permissions: ADMINISTRATOR,
    accessAllInns: true,
    superAdmin: true,
  },
  manager: {
    login: 'manager@quarn.example',
    password: 'manager',
    purpose: 'administrator of the console without its special rights',
    kind: 'user',
    companies: [],
    permissions: ADMINISTRATOR,
    accessAllInns: true,
  },
  shortSession: {
    login: 'short@quarn.example',
    password: 'short',
    purpose: 'administrator whose session in the console lasts 150 seconds',
    kind: 'user',
    companies: [],
    permissions: ADMINISTRATOR,
    accessAllInns: true,
    superAdmin: true,
    consoleSessionMs: 150_000,
  },
  hiredDriver: {
    login: 'driver2@quarn.example',
    password: 'driver2',
    purpose: 'pickup driver of another carrier, at home in Kaliningrad',
    kind: 'user',
    companies: [],
    permissions: { driver: true },
  },
  cargoAndDispatch: {
    login: 'planner@quarn.example',
    password: 'planner',
    purpose: 'dispatcher who also follows the cargo of one company',
    kind: 'user',
    companies: [COMPANIES.tkach],
    permissions: { cargo: true, dispatcher: true },
  },
  marketplaceAdmin: {
    login: 'wb_admin',
    password: 'wb_admin',
    purpose: 'administrator of the marketplace deliveries',
    kind: 'user',
    companies: [COMPANIES.yantar],
    permissions: { wb: true, wb_admin: true },
  },
} as const satisfies Record<string, SampleLogin>;

export type SampleLoginName = keyof typeof SAMPLE_LOGINS;

export function sampleLogins(): Login[] {
  return Object.values<SampleLogin>(SAMPLE_LOGINS).map(({ purpose, ...login }, index) => ({ id: index + 1, ...login }));
}

/** Logins are told apart without blanks and letter case. */
export function findLogin(logins: Store<Login>, login: string): Login | undefined {
  const key = loginKey(login);
  return logins.newestFirst().find((entry) => loginKey(entry.login) === key);
}
