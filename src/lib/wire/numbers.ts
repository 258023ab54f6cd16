/** The exponent belongs to the number: "1,5E+3" is 1500. */
const LEADING_NUMBER = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:e[+-]?\d+)?/i;
const NOTHING_BUT_NUMBER = new RegExp(`${LEADING_NUMBER.source}$`, 'i');
/** Blanks stand between thousands only: "1500 50" is no amount. */
const AMOUNT = /^(?=.*\d)(?:\d{1,3}(?:\s+\d{3})+|\d*)(?:[.,]\d*)?$/;

/** Without what stands between thousands, blanks of any kind or the commas of "1,500.50", and with a decimal point. */
const unspaced = (text: string): string =>
  text
    .replace(/\s+/g, '')
    .replace(/,(?=(?:\d{3},)*\d{3}\.\d)/g, '')
    .replace(',', '.');

/** Reads "1 234,5" as 1234.5; takes the leading number of a text; null when there is none. */
export function readNumber(value: unknown): number | null {
  const number = typeof value === 'string' ? Number(LEADING_NUMBER.exec(unspaced(value))?.[0] ?? Number.NaN) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** Like `readNumber`, but the whole text has to be the number: "12 кг" is none. */
export function readPlainNumber(value: unknown): number | null {
  if (typeof value !== 'string') return readNumber(value);
  const text = unspaced(value);
  return NOTHING_BUT_NUMBER.test(text) ? readNumber(Number(text)) : null;
}

/** An amount as people write it, never negative: "1 234,50" and "1234.5", and nothing else around it. */
export function readStrictAmount(value: unknown): number | null {
  if (typeof value === 'string' && !AMOUNT.test(value.trim())) return null;
  const number = readNumber(value);
  return number !== null && number >= 0 ? number : null;
}

/** What the text of a field stands for: `none` when it is empty, NaN when it is no amount. */
export function readTypedAmount<None>(typed: string, none: None): number | None {
  return typed.trim() ? (readStrictAmount(typed) ?? Number.NaN) : none;
}

/** Whether somewhere in a form, or in what is made of it, the NaN of a text stands that is no amount. */
export function holdsFaultyAmount(value: unknown): boolean {
  if (typeof value === 'object' && value !== null) return Object.values(value).some(holdsFaultyAmount);
  return Number.isNaN(value);
}
