import { readNumber, readStrictAmount } from '@/lib/wire/numbers';

/** The number at the start of a value, 0 when there is none. */
export function parseAmount(value: unknown): number {
  return readNumber(value) ?? 0;
}

/** Roubles when the whole value is one amount that is not negative, else null: a balance of 0 differs from none. */
export const parseStrictAmount = readStrictAmount;
