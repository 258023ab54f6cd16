import type { CargoTotals } from '@/lib/cargo/list/totals';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import { TotalsCard } from '@/ui/TotalsCard';

interface CargoSummaryTotalsProps {
  /** Null while nothing is known of the period: a zero would be a figure, too. */
  summary: CargoTotals | null;
  showSums: boolean;
  useServiceRequest: boolean;
  /** Weight, volume and the number of shipments too: the flat table has no group rows that tell them. */
  expandedMetrics?: boolean;
}

export function CargoSummaryTotals({ summary, showSums, ...show }: CargoSummaryTotalsProps) {
  const { expandedMetrics = false, useServiceRequest } = show;
  const figure = (field: keyof CargoTotals, unit?: string) => (summary ? formatWhole(summary[field], unit) : '—');
  const items = [
    showSums && { label: 'Сумма', value: summary ? formatRub(summary.sum, true) : '—' },
    { label: 'Мест', value: figure('mest') },
    { label: 'Плат. вес', value: figure('pw', 'кг') },
    (expandedMetrics || useServiceRequest) && { label: 'Вес', value: figure('w', 'кг') },
    (expandedMetrics || useServiceRequest) && { label: 'Объём', value: figure('vol', 'м³') },
    expandedMetrics && { label: 'Перевозок', value: figure('count') },
  ];
  return <TotalsCard storageKey="quarn.cargo.summaryCollapsedMobile" items={items.filter((item) => item !== false)} />;
}
