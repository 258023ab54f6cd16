import type { CargoTotals } from '@/lib/cargo/list/totals';
import { totalsTiles } from '@/ui/cargo/totalsTiles';
import { TotalsCard } from '@/ui/TotalsCard';

interface CargoSummaryTotalsProps {
  /** Null while nothing is known of the period. */
  summary: CargoTotals | null;
  showSums: boolean;
  useServiceRequest: boolean;
  /** Weight, volume and the number of shipments too: the flat table has no group rows that tell them. */
  expandedMetrics?: boolean;
}

export function CargoSummaryTotals({ summary, showSums, ...show }: CargoSummaryTotalsProps) {
  const { expandedMetrics = false, useServiceRequest } = show;
  const items = totalsTiles(summary, {
    showSums,
    withMeasures: expandedMetrics || useServiceRequest,
    count: expandedMetrics ? 'Перевозок' : undefined,
  });
  return <TotalsCard storageKey="quarn.cargo.summaryCollapsedMobile" items={items} />;
}
