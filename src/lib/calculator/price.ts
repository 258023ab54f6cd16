import { ruNumber } from '@/lib/format/numbers';

/** "28 350 ₽", with kopecks only where there are some. */
export function formatPrice(amountRub: number): string {
  return `${ruNumber(amountRub, 2)}\u00a0₽`;
}
