import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';

const WITH_KOPECKS = new Intl.NumberFormat('ru-RU', { style: 'currency', currency: 'RUB' });
const WHOLE_ROUBLES = new Intl.NumberFormat('ru-RU', { style: 'currency', currency: 'RUB', maximumFractionDigits: 0 });

/** "1 234,50 ₽"; "-" for nothing; a text that holds no number as it is. */
export function formatRub(amount: unknown, whole = false): string {
  if (amount === undefined || amount === null || String(amount).trim() === '') return '-';
  const roubles = readNumber(amount);
  if (roubles === null) return String(amount);
  return (whole ? WHOLE_ROUBLES : WITH_KOPECKS).format(roubles);
}

/** Whole roubles; "—" for nothing, 0 included in what is something. */
export function roublesOrDash(amount: unknown): string {
  return asText(amount) ? formatRub(amount, true) : '—';
}
