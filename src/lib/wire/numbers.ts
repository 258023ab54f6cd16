/** The exponent belongs to the number: "1,5E+3" is 1500. */
const LEADING_NUMBER = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:e[+-]?\d+)?/i;
const NOTHING_BUT_NUMBER = new RegExp(`${LEADING_NUMBER.source}$`, 'i');
const PLAIN_NUMBER = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)$/;

/** Without the blanks between thousands, also no-break and thin ones, and with a decimal point. */
const unspaced = (text: string): string => text.replace(/\s+/g, '').replace(',', '.');

/** Reads "1 234,5" as 1234.5; takes the leading number of a text; null when there is none. */
export function readNumber(value: unknown): number | null {
  const number = typeof value === 'string' ? Number(LEADING_NUMBER.exec(unspaced(value))?.[0] ?? Number.NaN) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** Like `readNumber`, but the whole text has to be the number: "12 кг" is none. */
export function readPlainNumber(value: unknown): number | null {
  return typeof value === 'string' && !NOTHING_BUT_NUMBER.test(unspaced(value)) ? null : readNumber(value);
}

/** Like `readPlainNumber`, but without an exponent, and not negative: an amount as people write it. */
export function readStrictAmount(value: unknown): number | null {
  if (typeof value === 'string' && !PLAIN_NUMBER.test(unspaced(value))) return null;
  const number = readNumber(value);
  return number !== null && number >= 0 ? number : null;
}
