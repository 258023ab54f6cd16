import { asText } from '@/lib/wire/record';

// One cargo has many spellings: "0000-012345", "000012345", "12345". Each function below makes one form of them.

const LONG_PREFIX = '0000-';

function withoutLongPrefix(text: string): string {
  return text.startsWith(LONG_PREFIX) ? text.slice(LONG_PREFIX.length).trim() : text;
}

/** The form that the back end is asked with: nine digits, or more when the number is longer. */
export function canonicalCargoNumber(value: unknown): string {
  const text = asText(value);
  const digits = withoutLongPrefix(text).replace(/\D/g, '');
  if (!digits) return text;
  const significant = digits.replace(/^0+/, '');
  return significant.length <= 9 ? significant.padStart(9, '0') : digits;
}

/** The form that people see; "—" for none. */
export function formatCargoNumber(value: unknown): string {
  return asText(value) ? cargoNumberKey(value) : '—';
}

/** The form for comparing and for maps. Nothing gives "", a blank text gives "0". */
export function cargoNumberKey(value: unknown): string {
  if (value === undefined || value === null) return '';
  return withoutLongPrefix(asText(value)).replace(/^0+/, '') || '0';
}

export function longCargoNumber(value: unknown): string {
  return LONG_PREFIX + (cargoNumberKey(value) || '0').padStart(6, '0');
}

/**
 * What all spellings of one number share: "0000-0123" and "123А" are both "123". Long barcodes are compared as text,
 * they outgrow numbers. "" for an empty number.
 */
export function numberIdentity(value: unknown): string {
  if (!asText(value)) return '';
  const key = cargoNumberKey(value);
  return /^\d+/.exec(key)?.[0] ?? key;
}

/** Two empty numbers are the same here; `documentNumbersEqual` sees that differently. */
export function sameCargoNumber(first: unknown, second: unknown): boolean {
  return numberIdentity(first) === numberIdentity(second);
}

export interface CargoNumberToken {
  type: 'text' | 'cargo';
  value: string;
}

/** Digits before "руб." or "кг" are an amount. */
const IN_TEXT = /(?:0000-\d{4,8}|\d{5,9})(?!\d*(?:[.,]\d+)?\s*(?:₽|(?:руб(?:л\p{L}*)?|р\.|кг)(?!\p{L})))/giu;

/** Cuts a text into cargo numbers, without "0000-" but with their zeros, and what stands between them. */
export function splitCargoNumberTokens(value: unknown): CargoNumberToken[] {
  if (typeof value !== 'string' || !value) return [{ type: 'text', value: asText(value) }];
  const tokens: CargoNumberToken[] = [];
  let end = 0;
  for (const match of value.matchAll(IN_TEXT)) {
    if (match.index > end) tokens.push({ type: 'text', value: value.slice(end, match.index) });
    tokens.push({ type: 'cargo', value: withoutLongPrefix(match[0]) });
    end = match.index + match[0].length;
  }
  if (end < value.length) tokens.push({ type: 'text', value: value.slice(end) });
  return tokens;
}

const INVISIBLE = /\ufeff|\u00ad|\u2060|[\u200b-\u200d]/g;

/** Numbers from marketplace workbooks: digits only, padded to the width. Unlike the canonical form, zeros count. */
export function normalizeMarketplaceCargoNumber(value: unknown, width = 9): string {
  const text = asText(asText(value).replace(INVISIBLE, ''));
  const digits = text.replace(/\D/g, '');
  return digits ? digits.padStart(width, '0') : text;
}
