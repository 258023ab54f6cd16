import type { CargoTotals } from '@/lib/cargo/list/totals';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';

interface TotalsTilesOptions {
  showSums: boolean;
  /** Weight and volume, too. */
  withMeasures: boolean;
  /** Head of the number of rows; left out, their number is not shown. */
  count?: string;
}

/** The figures of a `TotalsCard`. What is not known yet is a dash: a zero would be a figure, too. */
export function totalsTiles(
  totals: Partial<CargoTotals> | null,
  { showSums, withMeasures, count }: TotalsTilesOptions,
) {
  const tile = (label: string, field: keyof CargoTotals, format: (value: number) => string) => {
    const value = totals?.[field];
    return { label, value: value === undefined ? '—' : format(value) };
  };
  const whole = (unit?: string) => (value: number) => formatWhole(value, unit);
  return [
    ...(showSums ? [tile('Сумма', 'sum', (sum) => formatRub(sum, true))] : []),
    tile('Мест', 'mest', whole()),
    tile('Плат. вес', 'pw', whole('кг')),
    ...(withMeasures ? [tile('Вес', 'w', whole('кг')), tile('Объём', 'vol', whole('м³'))] : []),
    ...(count ? [tile(count, 'count', whole())] : []),
  ];
}
