import { readNumber } from '@/lib/wire/numbers';

const WITH_KOPECKS = new Intl.NumberFormat('ru-RU', { style: 'currency', currency: 'RUB' });
const WHOLE_ROUBLES = new Intl.NumberFormat('ru-RU', { style: 'currency', currency: 'RUB', maximumFractionDigits: 0 });

/** "1 234,50 ₽"; "-" for nothing; a text that holds no number as it is. */
export function formatRub(amount: unknown, whole = false): string {
  if (amount === undefined || amount === null || String(amount).trim() === '') return '-';
  const roubles = readNumber(amount);
  if (roubles === null) return String(amount);
  return (whole ? WHOLE_ROUBLES : WITH_KOPECKS).format(roubles);
}
