/*
 * Puts the filtered invoices into the common list frame and draws them in the view that the frame
 * asks for: cards, or tiles above a table. Shipments and partners are reported to the frame as
 * side lists, apart from the state of the invoices themselves. Cards and tables pass a pressed
 * invoice to setSelectedInvoice, and OpenInvoice, which stands beside the list, receives the same
 * catalog.
 */
import type { WireRecord } from '@/lib/wire/record';
import { EdoCargoCardList } from '../cards/EdoCargoCard';
import { InvoiceCardList } from '../cards/InvoiceCard';
import { cargoSideList, DocumentList } from '../DocumentList';
import type { DocumentTabProps } from '../documentTabs';
import { OpenInvoice } from '../invoices/OpenInvoice';
import type { InvoicesCatalog } from '../invoices/useInvoicesCatalog';
import { EdoMonitorTable } from './EdoMonitorTable';
import { EdoSummaryTiles } from './EdoSummaryTiles';
import type { EdoCatalog } from './useEdoCatalog';

interface EdoSectionProps
  extends DocumentTabProps,
    EdoCatalog,
    Pick<InvoicesCatalog, 'selectedInvoice' | 'setSelectedInvoice' | 'isInvoiceFavorite' | 'toggleInvoiceFavorite'> {
  /** The loaded invoices and the state of their list. */
  items: readonly WireRecord[];
  /**
   * This state and the three below it belong to the invoices alone; the partners' list brings its
   * own.
   */
  loading: boolean;
  error: string | null;
  stale: boolean;
  onRetry: () => unknown;
}

/** The invoices of the period by what became of their papers in the electronic document interchange. */
export function EdoSection(props: EdoSectionProps) {
  const { filteredEdoItems, edoCargoCardItems, edoPartnerInns, docsMotionEnabled, showSums } = props;
  // With 'all' the rows don't depend on the partners, so a failure of their list is held back and
  // the list doesn't decide. Its loading is reported only while no partner is known, so a repeated
  // request with known partners goes on quietly.
  const choosesPartners = props.edoCounterpartyFilter !== 'all';
  const cards = {
    onOpenInvoice: props.setSelectedInvoice,
    isInvoiceFavorite: props.isInvoiceFavorite,
    onToggleInvoiceFavorite: props.toggleInvoiceFavorite,
    docsMotionEnabled,
    edoPartnerInns,
    payments: props.cargo.cargoPayments,
    showSums,
  };
  return (
    <>
      <DocumentList
        {...props}
        sideLists={[
          cargoSideList(props, props.hangsOnCargo),
          {
            name: 'partners',
            loading: props.edoPartnersLoading && edoPartnerInns.size === 0,
            error: choosesPartners ? props.edoPartnersError : null,
            onRetry: props.reloadEdoPartners,
            decides: choosesPartners,
          },
        ]}
        loadedRows={props.items}
        rows={filteredEdoItems}
        loadingText="Загружаем счета…"
        emptyTitle="Нет счетов за выбранный период"
      >
        {(view) => {
          // useEdoCatalog builds the shipment cards only when its showsCards is set, and the
          // totals only when it isn't, so that flag has to agree with this view. If no shipment
          // cards come out, the invoices get cards of their own.
          if (view === 'cards') {
            return edoCargoCardItems.length > 0 ? (
              <EdoCargoCardList {...cards} items={edoCargoCardItems} onOpenCargo={props.onOpenCargo} />
            ) : (
              <InvoiceCardList {...cards} items={filteredEdoItems} showEdoCornerBadges />
            );
          }
          // Tiles and table take the same totals and therefore can't disagree.
          return (
            <>
              <EdoSummaryTiles totals={props.mergedInvoicesEdoTotals} invoicesCount={filteredEdoItems.length} />
              <EdoMonitorTable
                {...props}
                groups={props.sortedGroupedByCustomer}
                totals={props.mergedInvoicesEdoTotals}
                flatItems={view === 'flat' ? filteredEdoItems : undefined}
                onOpenInvoice={props.setSelectedInvoice}
              />
            </>
          );
        }}
      </DocumentList>
      <OpenInvoice {...props} />
    </>
  );
}
