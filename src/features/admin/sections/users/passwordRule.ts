const MIN_LENGTH = 8;

/** Refused in any letter case. */
export const WEAK_PASSWORDS: ReadonlySet<string> = new Set([
  '123',
  '1234',
  '12345',
  '123456',
  '1234567',
  '12345678',
  'password',
  'qwerty',
  'admin',
  'letmein',
]);

type PasswordVerdict = { ok: true } | { ok: false; message: string };

/** Whether a password typed by an administrator may be given to a user. */
export function checkPasswordStrength(password: string): PasswordVerdict {
  if (password.length < MIN_LENGTH) return { ok: false, message: `Минимум ${MIN_LENGTH} символов` };
  if (WEAK_PASSWORDS.has(password.toLowerCase())) return { ok: false, message: 'Пароль слишком простой' };
  if (!/[a-z]/i.test(password) || !/\d/.test(password)) return { ok: false, message: 'Нужны буквы и цифры' };
  return { ok: true };
}
