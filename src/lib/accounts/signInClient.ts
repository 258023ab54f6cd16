import { errorTextFromBody, httpStatusMessage } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { fetchJson, requestJson } from '@/lib/http/request';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { normalizePermissions } from './accountRules';
import type { Account, CustomerCompany, Permissions } from './types';

/** The ways to sign in that are switched on, in the order in which they are tried. */
export interface AuthConfig {
  /** Users of the portal itself. */
  cms: boolean;
  /** Customers, by the accounting system's list of companies. */
  api_v2: boolean;
  /** Customers, by their shipments. */
  api_v1: boolean;
}

/** Null when the settings cannot be read: all ways are on then. */
export async function fetchAuthConfig(): Promise<AuthConfig | null> {
  try {
    const answer = await requestJson('/api/auth-config', { failure: '' });
    const { cms, api_v2, api_v1 } = isRecord(answer) && isRecord(answer.config) ? answer.config : {};
    return { cms: cms !== false, api_v2: api_v2 !== false, api_v1: api_v1 !== false };
  } catch {
    return null;
  }
}

/** A user as the portal knows it. */
export interface RegisteredUser {
  inn: string;
  companyName: string;
  accessAllInns: boolean;
  // Undefined when the answer did not say: what is known stays.
  inCustomerDirectory?: boolean;
  permissions?: Permissions;
  financialAccess?: boolean;
}

/** Signs a user of the portal in; a refusal comes as a text. "silent" marks a refresh in the background. */
export async function registeredLogin(body: {
  email: string;
  password: string;
  activity?: 'silent';
}): Promise<{ user: RegisteredUser } | { user: null; error: string }> {
  const { accepted, ok, status, data } = await fetchJson('/api/auth-registered-login', jsonPost(body));
  const answer = isRecord(data) ? data : {};
  if (accepted && answer.ok === true && isRecord(answer.user)) return { user: readUser(answer.user) };
  const refusal = 'Неверный email или пароль';
  if (accepted) return { user: null, error: refusal };
  // A web page with a good status says nothing about the password.
  return { user: null, error: errorTextFromBody(data, ok ? httpStatusMessage(status) : refusal) };
}

function readUser(user: WireRecord): RegisteredUser {
  return {
    inn: asText(user.inn),
    companyName: asText(user.companyName),
    accessAllInns: user.accessAllInns === true,
    inCustomerDirectory: readFlag(user.inCustomerDirectory),
    permissions: normalizePermissions(user.permissions),
    financialAccess: readFlag(user.financialAccess),
  };
}

function readFlag(value: unknown): boolean | undefined {
  return typeof value === 'boolean' ? value : undefined;
}

/** The user's own company as a list; empty for staff without one. */
export function companiesOfUser({ inn, companyName }: RegisteredUser): CustomerCompany[] {
  return inn ? [{ name: companyName || inn, inn }] : [];
}

/** What a portal account holds right after signing in. */
export function accountFieldsOfUser(user: RegisteredUser, password: string): Omit<Account, 'id' | 'login'> {
  const { inn, companyName, accessAllInns, inCustomerDirectory = false, permissions, financialAccess } = user;
  return {
    password,
    customers: companiesOfUser(user),
    activeCustomerInn: inn,
    customer: companyName,
    isRegisteredUser: true,
    accessAllInns,
    inCustomerDirectory,
    ...(permissions && { permissions }),
    financialAccess,
  };
}
