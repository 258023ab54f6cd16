import { formatPrice } from './price';

/** The rate that the calculator's prices include. */
export const DEFAULT_VAT_PERCENT = 5;

/** The tax contained in a gross amount, rounded to kopecks. */
export function vatIncludedAmount(grossRub: number, ratePercent = DEFAULT_VAT_PERCENT): number {
  if (!Number.isFinite(grossRub) || grossRub <= 0) return 0;
  const rate = Math.max(0, ratePercent);
  // Whole kopecks: a half of one would else get lost in the binary fraction.
  return Math.round((Math.round(grossRub * 100) * rate) / (100 + rate)) / 100;
}

export function formatVatIncludedLine(grossRub: number, ratePercent = DEFAULT_VAT_PERCENT): string {
  return `в том числе НДС ${ratePercent}% ${formatPrice(vatIncludedAmount(grossRub, ratePercent))}`;
}
