import { totalsTiles } from '@/ui/cargo/totalsTiles';
import { TotalsCard } from '@/ui/TotalsCard';
import type { ListedSummary } from './useListedSummary';

/** Phones fold the totals of invoices and UPD and those of the EDO tab alike. */
export const SUMMARY_COLLAPSED_KEY = 'quarn.documents.summaryCollapsedMobile';

interface DocumentsSummaryCardProps {
  /** Null while nothing is known of the listed papers. */
  summary: ListedSummary | null;
  showSums: boolean;
  useServiceRequest: boolean;
  /** Weight and volume, too. */
  expandedMetrics?: boolean;
}

/** Totals of the listed invoices or UPD and of the shipments that they name. */
export function DocumentsSummaryCard(props: DocumentsSummaryCardProps) {
  const { summary, showSums, useServiceRequest, expandedMetrics = false } = props;
  const items = totalsTiles(summary, {
    showSums,
    withMeasures: expandedMetrics || useServiceRequest,
    count: 'Документов',
  });
  return <TotalsCard storageKey={SUMMARY_COLLAPSED_KEY} items={items} />;
}
