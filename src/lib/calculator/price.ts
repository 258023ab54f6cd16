const ROUBLES = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 2 });

/** "28 350 ₽", with kopecks only where there are some. */
export function formatPrice(amountRub: number): string {
  return `${ROUBLES.format(amountRub)}\u00a0₽`;
}
