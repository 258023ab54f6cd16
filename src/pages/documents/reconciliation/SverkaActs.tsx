/*
 * Hands PaperList the filtered acts with their load state, a set of columns and a builder for
 * cards, so the same rows can be drawn in either form. The table, the card and the shared text all
 * read the exchange state through edoStatusOfDocument and therefore agree on it. Service mode
 * decides in all three whether the customer is named.
 */
import { edoStatusOfDocument } from '@/lib/documents/edoStatus';
import type { Sverka } from '@/lib/documents/papers';
import { EdoDocBadge, EdoStatusBadge } from '@/ui/documents/EdoBadges';
import type { Column } from '@/ui/tables/columns';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { PaperList, type PaperSectionProps } from '../papers/PaperList';
import { customerText, dayCell } from '../papers/paperCells';
import { shareDocumentText } from '../shareDocumentText';
import type { SverkiCatalog } from './useSverkiCatalog';

type SverkaActsProps = PaperSectionProps & SverkiCatalog;

const COLUMNS: readonly Column<Sverka>[] = [
  { key: 'docNumber', title: 'Номер', width: 6, cell: ({ docNumber }) => docNumber || '—' },
  { key: 'docDate', title: 'Дата', width: 7, cell: ({ docDate }) => dayCell(docDate) },
  { key: 'periodFrom', title: 'Период с', width: 7, cell: ({ periodFrom }) => dayCell(periodFrom) },
  { key: 'periodTo', title: 'Период по', width: 7, cell: ({ periodTo }) => dayCell(periodTo) },
  { key: 'customerName', title: 'Контрагент', width: 9, cell: customerText },
  { key: 'edo', title: 'ЭДО', width: 9, cell: (act) => <EdoStatusBadge info={edoStatusOfDocument(act)} wraps /> },
];
/**
 * Outside service mode the customer column is left out and the other columns keep their widths.
 * Both sets are built once, when the module loads, so a render picks between two fixed arrays
 * instead of making a new one.
 */
const OWN_COLUMNS = COLUMNS.filter(({ key }) => key !== 'customerName');

export function SverkaActs(props: SverkaActsProps) {
  const { effectiveServiceMode, isDocFavorite, toggleDocFavorite } = props;
  return (
    <PaperList
      {...props}
      choices={[props.sverkiCustomerFilter]}
      label="Акты сверок"
      rows={props.filteredSverki}
      loading={props.sverkiLoading}
      loadingText="Загрузка актов сверок..."
      error={props.sverkiError}
      onRetry={props.reloadSverki}
      emptyText="Нет данных по актам сверок"
      columns={effectiveServiceMode ? COLUMNS : OWN_COLUMNS}
      files={props.sverkiFiles}
      card={(act, download) => {
        // Acts and orders are both marked under 'reconciliation', so the prefix keeps equal ids
        // apart: act 7 is "act-7" and order 7 is "request-7".
        const id = `act-${act.id}`;
        return (
          <DocumentCardFrame
            head={act.docNumber || '—'}
            date={act.docDate}
            onShare={() => shareAct(act, effectiveServiceMode)}
            isFavorite={isDocFavorite('reconciliation', id)}
            onToggleFavorite={() => toggleDocFavorite('reconciliation', id)}
          >
            <DocumentCardLine>
              <span>С: {dayCell(act.periodFrom)}</span>
              <span>По: {dayCell(act.periodTo)}</span>
            </DocumentCardLine>
            {effectiveServiceMode && <DocumentCardLine>{`Контрагент: ${customerText(act)}`}</DocumentCardLine>}
            <DocumentCardLine end={download}>
              <EdoDocBadge info={edoStatusOfDocument(act)} />
            </DocumentCardLine>
          </DocumentCardFrame>
        );
      }}
    />
  );
}

/**
 * A date or period that is empty passes its falsy value in place of a line. The exchange line
 * depends on the raw state and not on the label.
 */
function shareAct(act: Sverka, withCustomer: boolean) {
  const edo = edoStatusOfDocument(act);
  return shareDocumentText(`Акт сверки ${act.docNumber}`, [
    `Акт сверки: ${act.docNumber || '—'}`,
    act.docDate && `Дата: ${act.docDate}`,
    act.periodFrom && `Период с: ${act.periodFrom}`,
    act.periodTo && `Период по: ${act.periodTo}`,
    withCustomer && `Контрагент: ${customerText(act)}`,
    edo.raw && `ЭДО: ${edo.label}`,
  ]);
}
