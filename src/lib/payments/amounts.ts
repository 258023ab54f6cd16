import { readNumber, readStrictAmount } from '@/lib/wire/numbers';

/** Roubles, 0 when unreadable. */
export function parseAmount(value: unknown): number {
  return readNumber(value) ?? 0;
}

/** Roubles when the whole value is one amount that is not negative, else null: a balance of 0 differs from none. */
export const parseStrictAmount = readStrictAmount;
