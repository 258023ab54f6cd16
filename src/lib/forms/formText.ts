import { parseJson } from '@/lib/wire/json';

/** NaN stands for a text that is no amount. JSON has no word for it, and would give back an empty field. */
const NO_AMOUNT = '\u0000NaN';

/** A form as text, to keep it or to compare it with another one. */
export function formText(form: unknown): string {
  return JSON.stringify(form, (_, value) => (Number.isNaN(value) ? NO_AMOUNT : value));
}

/** What `formText` has written down; null for any other text that is no JSON. */
export function readFormText(text: string | null): unknown {
  return withFaultyAmounts(parseJson(text ?? '') ?? null);
}

function withFaultyAmounts(value: unknown): unknown {
  if (value === NO_AMOUNT) return Number.NaN;
  if (Array.isArray(value)) return value.map(withFaultyAmounts);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, withFaultyAmounts(part)]));
}
