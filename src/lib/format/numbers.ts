const WHOLE = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 0 });

/** "8 420 кг": rounded, thousands apart, the unit on a no-break space. */
export function formatWhole(value: number, unit = ''): string {
  const text = WHOLE.format(value);
  return unit ? `${text}\u00a0${unit}` : text;
}
