/*
 * Shows the filtered invoices in the common list frame, as cards or as a table. The frame calls
 * back with the view to draw; any view but 'cards' goes to InvoiceTables, which is told whether it
 * is the flat one. A pressed invoice is kept in the catalog by setSelectedInvoice, and OpenInvoice
 * receives that same catalog.
 */
import type { WireRecord } from '@/lib/wire/record';
import type { ColumnSort } from '@/ui/tables/columns';
import { InvoiceCardList } from '../cards/InvoiceCard';
import { cargoSideList, DocumentList } from '../DocumentList';
import type { DocumentTabProps } from '../documentTabs';
import { InvoiceTables } from './InvoiceTables';
import { OpenInvoice } from './OpenInvoice';
import type { InvoicesCatalog } from './useInvoicesCatalog';

export interface InvoicesSectionProps extends DocumentTabProps, InvoicesCatalog {
  /** The loaded invoices and the state of their list. */
  items: readonly WireRecord[];
  /**
   * This and the next three describe the request for the invoices; the shipments report theirs
   * through cargoSideList.
   */
  loading: boolean;
  error: string | null;
  stale: boolean;
  onRetry: () => unknown;
  innerTableSort: ColumnSort;
}

/** The invoices of the period. */
export function InvoicesSection(props: InvoicesSectionProps) {
  const { filteredInvoiceItems, showSums, docsMotionEnabled } = props;
  // OpenInvoice stands outside the list, so it is rendered whichever view the list draws, and even
  // if the filters leave no rows.
  return (
    <>
      <DocumentList
        {...props}
        sideLists={[cargoSideList(props, props.hangsOnCargo)]}
        loadedRows={props.items}
        rows={filteredInvoiceItems}
        loadingText="Загружаем счета…"
        emptyTitle="Нет счетов за выбранный период"
      >
        {(view) =>
          view === 'cards' ? (
            <InvoiceCardList
              items={filteredInvoiceItems}
              onOpenInvoice={props.setSelectedInvoice}
              isInvoiceFavorite={props.isInvoiceFavorite}
              onToggleInvoiceFavorite={props.toggleInvoiceFavorite}
              docsMotionEnabled={docsMotionEnabled}
              showEdoCornerBadges
              payments={props.cargo.cargoPayments}
              showSums={showSums}
            />
          ) : (
            <InvoiceTables {...props} flat={view === 'flat'} />
          )
        }
      </DocumentList>
      <OpenInvoice {...props} />
    </>
  );
}
