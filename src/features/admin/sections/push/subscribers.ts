import { readCompany } from '@/lib/accounts/accountRules';
import type { CustomerCompany } from '@/lib/accounts/types';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';

/** A user with the application on a phone that takes notifications. */
export interface PushSubscriber {
  login: string;
  companyName: string;
  /** A service account, which sees all companies. */
  serviceWide: boolean;
  /** The company of the notifications was taken from the user's profile. */
  boundFromProfile: boolean;
  /** Of whose documents the user is told. */
  pushCompanies: CustomerCompany[];
  /** All that the user's account has. */
  accountCompanies: CustomerCompany[];
  /** Ids of events. */
  enabledEvents: string[];
  deviceCount: number;
  platforms: string[];
  lastSeen: string;
}

export function readSubscriber(row: WireRecord): PushSubscriber {
  return {
    login: asText(row.login),
    companyName: asText(row.companyName),
    serviceWide: row.serviceWide === true,
    boundFromProfile: row.boundFromProfile === true,
    pushCompanies: rowsOf(row.pushCompanies).map(readCompany),
    accountCompanies: rowsOf(row.accountCompanies).map(readCompany),
    enabledEvents: readList(row.enabledEvents),
    deviceCount: readNumber(row.deviceCount) ?? 0,
    platforms: readList(row.platforms),
    lastSeen: asText(row.lastSeen),
  };
}

function readList(list: unknown): string[] {
  return Array.isArray(list) ? list.map(asText) : [];
}

/** Name and tax number; one of them when the other is the same or missing. */
export function companyLabel({ inn, name }: CustomerCompany): string {
  return [...new Set([name, inn])].filter(Boolean).join(' · ');
}

/** What the account has besides the companies of the notifications. */
export function otherCompanies({ pushCompanies, accountCompanies }: PushSubscriber): CustomerCompany[] {
  const told = new Set(pushCompanies.map(({ inn }) => inn));
  return accountCompanies.filter(({ inn }) => !told.has(inn));
}

const searchText = rememberObjects(({ login, companyName, pushCompanies, accountCompanies }: PushSubscriber) => {
  const companies = [...pushCompanies, ...accountCompanies].flatMap(({ inn, name }) => [inn, name]);
  return [login, companyName, ...companies].join(' ').toLowerCase();
});

export function matchesSubscriberSearch(subscriber: PushSubscriber, query: string): boolean {
  return searchText(subscriber).includes(query.trim().toLowerCase());
}
