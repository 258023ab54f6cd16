import type { CargoTotals } from '@/lib/cargo/list/totals';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import { TotalsCard } from '@/ui/TotalsCard';

interface CargoSummaryTotalsProps {
  summary: CargoTotals;
  showSums: boolean;
  useServiceRequest: boolean;
  /** Weight, volume and the number of shipments too: the flat table has no group rows that tell them. */
  expandedMetrics?: boolean;
}

export function CargoSummaryTotals({ summary, showSums, ...show }: CargoSummaryTotalsProps) {
  const { expandedMetrics = false, useServiceRequest } = show;
  const items = [
    showSums && { label: 'Сумма', value: formatRub(summary.sum, true) },
    { label: 'Мест', value: formatWhole(summary.mest) },
    { label: 'Плат. вес', value: formatWhole(summary.pw, 'кг') },
    (expandedMetrics || useServiceRequest) && { label: 'Вес', value: formatWhole(summary.w, 'кг') },
    (expandedMetrics || useServiceRequest) && { label: 'Объём', value: formatWhole(summary.vol, 'м³') },
    expandedMetrics && { label: 'Перевозок', value: formatWhole(summary.count) },
  ];
  return <TotalsCard storageKey="quarn.cargo.summaryCollapsedMobile" items={items.filter((item) => item !== false)} />;
}
