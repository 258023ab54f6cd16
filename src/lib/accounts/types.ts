/** One company of an account. `inn`, the tax number, may be empty when the company came from a cargo row without one. */
export interface CustomerCompany {
  name: string;
  inn: string;
}

export type PermissionKey =
  | 'cms_access'
  | 'accounting'
  | 'home'
  | 'dashboard'
  | 'cargo'
  | 'doc_invoices'
  | 'doc_acts'
  | 'doc_orders'
  | 'doc_sendings'
  | 'doc_claims'
  | 'doc_contracts'
  | 'doc_acts_settlement'
  | 'doc_tariffs'
  | 'analytics'
  | 'supervisor'
  | 'eor'
  | 'wb'
  | 'wb_admin'
  | 'red_returns'
  | 'quarn'
  | 'service_mode'
  | 'driver'
  | 'dispatcher';

/** Rights of a portal user; an absent right is not granted. Rights this build does not know are kept as they come. */
export type Permissions = { [key in PermissionKey]?: boolean } & { [key: string]: boolean | undefined };

export type TwoFactorMethod = 'google' | 'telegram';

export interface Account {
  id: string;
  /** Trimmed and lower-cased for portal users; exactly as typed for customer logins. */
  login: string;
  /** Kept in protected storage, never beside the other fields. */
  password: string;
  customer?: string;
  customers?: CustomerCompany[];
  activeCustomerInn?: string;
  isRegisteredUser?: boolean;
  accessAllInns?: boolean;
  inCustomerDirectory?: boolean;
  permissions?: Permissions;
  /** Sums are shown unless this is false. */
  financialAccess?: boolean;
  /** Which cargo roles the user wants to see; absent counts as on. */
  roleCustomer?: boolean;
  roleSender?: boolean;
  roleReceiver?: boolean;
  twoFactorEnabled?: boolean;
  twoFactorMethod?: TwoFactorMethod;
  twoFactorTelegramLinked?: boolean;
  twoFactorGoogleSecretSet?: boolean;
  isSuperAdmin?: boolean;
}

/** Credentials handed to every data call. */
export interface AuthRecord {
  login: string;
  password: string;
  inn?: string;
  isRegisteredUser?: true;
}

export interface AccountsState {
  accounts: Account[];
  activeAccountId: string | null;
  selectedAccountIds: string[];
}
