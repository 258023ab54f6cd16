/*
 * Turns the counts by paper type into one card of totals: the number of invoices first, then a
 * signed ratio for each type in the order of EDO_DOC_TYPES.
 */
import { EDO_DOC_TYPES, type EdoSummary, formatSignedRatio } from '@/lib/documents/edoStatus';
import { formatWhole } from '@/lib/format/numbers';
import { TotalsCard } from '@/ui/TotalsCard';
import { SUMMARY_COLLAPSED_KEY } from '../DocumentsSummaryCard';
import { typeInPlural } from './EdoMonitorTable';

interface EdoSummaryTilesProps {
  totals: EdoSummary['byDoc'];
  invoicesCount: number;
}

/** How many of the listed papers are signed. */
export function EdoSummaryTiles({ totals, invoicesCount }: EdoSummaryTilesProps) {
  const signed = EDO_DOC_TYPES.map((type) => ({
    label: typeInPlural(type),
    value: formatSignedRatio(totals[type].signed, totals[type].total),
    title: 'Подписано / всего по ЭДО',
  }));
  // The storage key is the one exported by DocumentsSummaryCard, not a separate key for this card.
  return (
    <TotalsCard
      storageKey={SUMMARY_COLLAPSED_KEY}
      caption="Итого по ЭДО"
      folds="итоги ЭДО"
      items={[{ label: 'Счетов', value: formatWhole(invoicesCount) }, ...signed]}
    />
  );
}
