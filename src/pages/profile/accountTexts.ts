import type { Account } from '@/lib/accounts/types';
import { pluralForm } from '@/lib/format/plurals';

/** The account as its owner knows it: by the company, else by the login. */
export function accountName({ customer, login }: Account): string {
  return customer?.trim() || login;
}

export function companiesText({ accessAllInns, customers = [] }: Account): string {
  if (accessAllInns) return 'Все компании';
  const count = customers.length;
  return count > 0 ? `${count} ${pluralForm(count, 'компания', 'компании', 'компаний')}` : '';
}

export function twoFactorText({ twoFactorEnabled, twoFactorMethod }: Account): string {
  if (twoFactorEnabled === undefined) return '';
  if (!twoFactorEnabled) return 'Выключена';
  return twoFactorMethod === 'google' ? 'Включена, код из приложения' : 'Включена, код из Telegram';
}
