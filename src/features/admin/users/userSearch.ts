import { rememberTexts } from '@/lib/wire/remember';
import type { AdminUser } from './usersApi';

/** A name without letter case, quotes and punctuation. */
export const normalizeSearchText = rememberTexts((text) =>
  text
    .toLowerCase()
    .replace(/[.,;:()"'`«»]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim(),
);

export function keepDigits(text: string): string {
  return text.replace(/\D/g, '');
}

/** A tax number also matches when it was typed with blanks or hyphens, from three digits on. */
export function matchesInnOrText(value: string, query: string): boolean {
  const text = query.trim().toLowerCase();
  if (!text) return true;
  const known = value.trim().toLowerCase();
  if (!known) return false;
  if (known.includes(text)) return true;
  const digits = keepDigits(text);
  return digits.length >= 3 && keepDigits(known).includes(digits);
}

/** The typed words may come in any order, each as the beginning of a word of the name. */
export function matchesNameWords(name: string, query: string): boolean {
  const text = normalizeSearchText(query);
  if (!text) return true;
  const known = normalizeSearchText(name);
  if (!known) return false;
  if (known.includes(text)) return true;
  const words = known.split(' ');
  return text.split(' ').every((typed) => words.some((word) => word.startsWith(typed)));
}

/** By login, or by the tax number or name of a company. */
export function userMatchesSearch(user: AdminUser, query: string): boolean {
  const text = query.trim();
  return (
    !text ||
    user.login.toLowerCase().includes(text.toLowerCase()) ||
    user.companies.some((company) => companyMatchesSearch(company, text)) ||
    companyMatchesSearch({ inn: user.inn, name: user.company_name }, text)
  );
}

export function companyMatchesSearch({ inn, name }: { inn: string; name: string }, query: string): boolean {
  return matchesInnOrText(inn, query) || matchesNameWords(name, query);
}
