/*
 * Checks that the two texts about two-factor sign-in agree in grammatical gender with what they
 * describe, for the switched-off state and for both sources of the code.
 */
import { expect, test } from 'vitest';
import type { Account } from '@/lib/accounts/types';
import { loginCodeText, twoFactorText } from './accountTexts';

test.each<[Partial<Account>, string, string]>([
  [{ twoFactorEnabled: false }, 'Выключена', 'Выключен'],
  [{ twoFactorEnabled: true, twoFactorMethod: 'google' }, 'Включена, код из приложения', 'Включён, из приложения'],
  [{ twoFactorEnabled: true, twoFactorMethod: 'telegram' }, 'Включена, код из Telegram', 'Включён, из Telegram'],
])('%j: protection and code each in their own gender', (flags, protection, code) => {
  // The flags are spread last, over the bare minimum of an account.
  const account = { id: 'a', login: 'a', password: 'a', ...flags };
  expect(twoFactorText(account)).toBe(protection);
  expect(loginCodeText(account)).toBe(code);
});
