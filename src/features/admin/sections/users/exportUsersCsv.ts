/*
 * Turns users into CSV text and saves it under a fixed name. Building the text is separate from
 * saving, so it can be checked without a download.
 */
import { formatDisplayDate } from '@/lib/dates/format';
import { csvText } from '@/lib/format/csv';
import { saveCsv } from '../../saveCsv';
import { userCompanies } from '../../users/userRules';
import type { AdminUser } from '../../users/usersApi';

const HEADERS = ['Логин', 'Заказчики', 'Права', 'Активен', 'Дата регистрации'];

/** The file's text: every value in quotes, a comma between them. */
export function usersCsv(users: readonly AdminUser[]): string {
  // The values must stay in the order of the headers. Only rights that are on are named, by their
  // keys.
  const lines = users.map((user) => [
    user.login,
    userCompanies(user)
      .map(({ inn, name }) => `${name} (${inn})`)
      .join('; '),
    Object.keys(user.permissions)
      .filter((key) => user.permissions[key])
      .join('; '),
    user.active ? 'да' : 'нет',
    user.created_at && formatDisplayDate(user.created_at),
  ]);
  return [HEADERS, ...lines].map((values) => values.map(quote).join(',')).join('\r\n');
}

/**
 * Quotes inside are doubled last, so a"b becomes "a""b".
 */
const quote = (value: string) => `"${csvText(value).replaceAll('"', '""')}"`;

export function exportUsersCsv(users: readonly AdminUser[]): void {
  saveCsv('пользователи', usersCsv(users));
}
