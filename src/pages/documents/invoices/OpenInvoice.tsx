/*
 * Shows the card of the invoice kept in the catalog's `selectedInvoice`, and nothing while that is
 * null. Closing the card writes null back through `setSelectedInvoice`, so the catalog decides
 * whether a card is open and this component holds no state. The shipments, their payments and the
 * loading flag come from `cargo` and are handed on as they are.
 */
import type { WireRecord } from '@/lib/wire/record';
import { documentNumber } from '../documentRows';
import type { DocumentTabProps } from '../documentTabs';
import { InvoiceDetailModal } from '../InvoiceDetailModal';
import type { InvoicesCatalog } from './useInvoicesCatalog';

interface OpenInvoiceProps
  extends Pick<
      InvoicesCatalog,
      'selectedInvoice' | 'setSelectedInvoice' | 'isInvoiceFavorite' | 'toggleInvoiceFavorite'
    >,
    Pick<DocumentTabProps, 'auth' | 'cargo' | 'effectiveServiceMode' | 'showSums' | 'onOpenCargo'> {
  /** The loaded invoices. */
  items: readonly WireRecord[];
}

/** The card of the chosen invoice over "Счета" or "ЭДО". */
export function OpenInvoice(props: OpenInvoiceProps) {
  const { selectedInvoice, setSelectedInvoice, isInvoiceFavorite, toggleInvoiceFavorite, cargo } = props;
  if (!selectedInvoice) return null;
  // The favourite is read and toggled under this one number, so both always concern the same
  // invoice.
  const number = documentNumber(selectedInvoice);
  return (
    <InvoiceDetailModal
      item={selectedInvoice}
      isOpen
      onClose={() => setSelectedInvoice(null)}
      onOpenCargo={props.onOpenCargo}
      invoices={props.items}
      cargoRows={cargo.perevozkiItems}
      auth={props.auth}
      useServiceRequest={props.effectiveServiceMode}
      showSums={props.showSums}
      cargoStateByNumber={cargo.cargoStateByNumber}
      cargoRouteByNumber={cargo.cargoRouteByNumber}
      payments={cargo.cargoPayments}
      perevozkiLoading={cargo.perevozkiLoading}
      isFavorite={isInvoiceFavorite(number)}
      onToggleFavorite={() => toggleInvoiceFavorite(number)}
    />
  );
}
