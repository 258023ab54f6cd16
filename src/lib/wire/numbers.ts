/** Blanks, no-break and thin blanks, and line ends, which the accounting system writes between thousands. */
const BLANKS = /[\s\u00a0\u2007\u2009\u202f]+/g;
const LEADING_NUMBER = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)/;

/** Reads "1 234,5" as 1234.5; takes the leading number of a text; null when there is none. */
export function readNumber(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  if (typeof value !== 'string') return null;
  const match = LEADING_NUMBER.exec(value.replace(BLANKS, '').replace(',', '.'));
  return match ? Number(match[0]) : null;
}

/** Like `readNumber`, but the whole text has to be one number that is not negative. */
export function readStrictAmount(value: unknown): number | null {
  const number = readNumber(value);
  if (number === null || number < 0) return null;
  if (typeof value === 'string') {
    const text = value.replace(BLANKS, '').replace(',', '.');
    if (LEADING_NUMBER.exec(text)?.[0] !== text) return null;
  }
  return number;
}
