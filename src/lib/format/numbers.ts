import { readNumber } from '@/lib/wire/numbers';

const formats = new Map<string, Intl.NumberFormat>();

/** Halves are rounded away from zero, and what rounds to zero has no sign. */
function format(value: number, minimumFractionDigits: number, maximumFractionDigits: number): string {
  const key = `${minimumFractionDigits}-${maximumFractionDigits}`;
  let numbers = formats.get(key);
  if (!numbers) {
    numbers = new Intl.NumberFormat('ru-RU', {
      minimumFractionDigits,
      maximumFractionDigits,
      signDisplay: 'negative',
    });
    formats.set(key, numbers);
  }
  return numbers.format(value);
}

/** "1 234,5": thousands apart, at most so many decimals. */
export function ruNumber(value: number, maxDecimals: number): string {
  return format(value, 0, maxDecimals);
}

/** "1 234,50": thousands apart, exactly so many decimals. */
export function fixedRu(value: number, digits: number): string {
  return format(value, digits, digits);
}

/** "8 420 кг": rounded, thousands apart, the unit on a no-break space. */
export function formatWhole(value: number, unit = ''): string {
  const text = ruNumber(value, 0);
  return unit ? `${text}\u00a0${unit}` : text;
}

/** `formatWhole` for a field as it came; "—" when it holds no number. */
export function wholeOrDash(value: unknown, unit?: string): string {
  const number = readNumber(value);
  return number === null ? '—' : formatWhole(number, unit);
}
