/*
 * Shows the contracts of the catalog as a `PaperList`, which gets both a set of table columns and
 * a card renderer, so each contract can appear in either form. Rows, loading state, error and
 * files come from the catalog hook through props; favourites come from the frame around the
 * section. Service mode decides in the table, the card and the shared text alike whether the
 * customer is named.
 */
import { edoStatusOfDocument } from '@/lib/documents/edoStatus';
import type { Dogovor } from '@/lib/documents/papers';
import { EdoDocBadge, EdoStatusBadge } from '@/ui/documents/EdoBadges';
import type { Column } from '@/ui/tables/columns';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { PaperList, type PaperSectionProps } from '../papers/PaperList';
import { customerText, dayCell } from '../papers/paperCells';
import { shareDocumentText } from '../shareDocumentText';
import type { DogovorsCatalog } from './useDogovorsCatalog';

const COLUMNS: readonly Column<Dogovor>[] = [
  { key: 'docNumber', title: 'Номер', width: 6, cell: ({ docNumber }) => docNumber || '—' },
  { key: 'docDate', title: 'Дата', width: 7, cell: ({ docDate }) => dayCell(docDate) },
  { key: 'customerName', title: 'Контрагент', width: 9, cell: customerText },
  { key: 'title', title: 'Наименование', width: 14, cell: ({ title }) => title || '—' },
  { key: 'edo', title: 'ЭДО', width: 9, cell: (row) => <EdoStatusBadge info={edoStatusOfDocument(row)} wraps /> },
];
/**
 * Derived by key, so a change to a shared column reaches both tables; renaming the `customerName`
 * key would bring the customer back into this one.
 */
const OWN_COLUMNS = COLUMNS.filter(({ key }) => key !== 'customerName');

export function DogovorsSection(props: PaperSectionProps & DogovorsCatalog) {
  const { effectiveServiceMode, isDocFavorite, toggleDocFavorite } = props;
  // The spread stands first, so the props named after it win over any of the same name.
  return (
    <PaperList
      {...props}
      choices={[props.dogovorsCustomerFilter]}
      label="Договоры"
      rows={props.filteredDogovors}
      loading={props.dogovorsLoading}
      loadingText="Загрузка договоров..."
      error={props.dogovorsError}
      onRetry={props.reloadDogovors}
      emptyText="Нет данных по договорам"
      columns={effectiveServiceMode ? COLUMNS : OWN_COLUMNS}
      files={props.dogovorsFiles}
      card={(contract, download) => (
        <DocumentCardFrame
          head={contract.docNumber || '—'}
          date={contract.docDate}
          onShare={() => shareDogovor(contract, effectiveServiceMode)}
          isFavorite={isDocFavorite('contracts', contract.id)}
          onToggleFavorite={() => toggleDocFavorite('contracts', contract.id)}
        >
          {effectiveServiceMode && <DocumentCardLine>{`Контрагент: ${customerText(contract)}`}</DocumentCardLine>}
          <DocumentCardLine>{contract.title || '—'}</DocumentCardLine>
          <DocumentCardLine end={download}>
            <EdoDocBadge info={edoStatusOfDocument(contract)} />
          </DocumentCardLine>
        </DocumentCardFrame>
      )}
    />
  );
}

/**
 * Number and title always give a line, with a dash when empty. The other entries turn falsy
 * instead: outside service mode, a contract without date and `edo.raw` passes two texts and three
 * falsy values.
 */
function shareDogovor(contract: Dogovor, withCustomer: boolean) {
  const edo = edoStatusOfDocument(contract);
  return shareDocumentText(`Договор ${contract.docNumber}`, [
    `Договор: ${contract.docNumber || '—'}`,
    contract.docDate && `Дата: ${contract.docDate}`,
    withCustomer && `Контрагент: ${customerText(contract)}`,
    `Наименование: ${contract.title || '—'}`,
    edo.raw && `ЭДО: ${edo.label}`,
  ]);
}
