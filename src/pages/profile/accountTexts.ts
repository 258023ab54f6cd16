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

export function twoFactorText(account: Account): string {
  if (account.twoFactorEnabled === undefined) return '';
  return account.twoFactorEnabled ? `Включена, код ${codeSource(account)}` : 'Выключена';
}

/** The same, said of the code itself. */
export function loginCodeText(account: Account): string {
  return account.twoFactorEnabled ? `Включён, ${codeSource(account)}` : 'Выключен';
}

function codeSource({ twoFactorMethod }: Account): string {
  return twoFactorMethod === 'google' ? 'из приложения' : 'из Telegram';
}
