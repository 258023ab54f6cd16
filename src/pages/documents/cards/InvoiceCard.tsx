/*
 * Lists invoices as cards and draws a single one. InvoiceCardList ties the callbacks to a row and
 * its number, then hands the look props on. InvoiceCard takes its wording from invoiceFacts, so
 * the status, its color and the date to pay by come from one reading of the row and the payments.
 * The text for sharing is put together when the share action runs.
 */
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { placesLabel } from '@/lib/cargo/places';
import { documentInn, innInSet } from '@/lib/documents/documentNumbers';
import { formatRub } from '@/lib/format/money';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { paymentBadgeColors } from '@/lib/payments/paymentText';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { documentNumber } from '../documentRows';
import { shareDocumentText } from '../shareDocumentText';
import { CardAmount, CardCustomer, EdoDocBadges, InvoiceStatusBadge, PayTill } from './cardParts';
import { DocumentCardFrame, DocumentCardLine } from './DocumentCardFrame';
import { DocumentCardList } from './DocumentCardList';
import { invoiceFacts, invoiceShareLines } from './documentFacts';

interface InvoiceCardLook {
  /**
   * Off unless asked for; the partner badge beside the customer does not depend on it.
   */
  showEdoCornerBadges?: boolean;
  /** Tax numbers of the customers who take part in the electronic document interchange. */
  edoPartnerInns?: ReadonlySet<string>;
  /** For invoices that say nothing of their payment. */
  payments?: ShipmentPayments;
  showSums: boolean;
}

interface InvoiceCardListProps extends InvoiceCardLook {
  items: readonly WireRecord[];
  onOpenInvoice: (invoice: WireRecord) => void;
  /**
   * Asked by number and not by row, so invoices that share a number also share the mark.
   */
  isInvoiceFavorite: (number: string) => boolean;
  onToggleInvoiceFavorite: (number: string) => void;
  docsMotionEnabled: boolean;
}

export function InvoiceCardList(props: InvoiceCardListProps) {
  // look ends up with the fields of InvoiceCardLook; a field added there reaches the card without
  // a change here.
  const { items, onOpenInvoice, isInvoiceFavorite, onToggleInvoiceFavorite, docsMotionEnabled, ...look } = props;
  return (
    <DocumentCardList items={items} keyOf={documentNumber} motionEnabled={docsMotionEnabled}>
      {(row) => (
        <InvoiceCard
          row={row}
          onOpen={() => onOpenInvoice(row)}
          isFavorite={isInvoiceFavorite(documentNumber(row))}
          onToggleFavorite={() => onToggleInvoiceFavorite(documentNumber(row))}
          {...look}
        />
      )}
    </DocumentCardList>
  );
}

interface InvoiceCardProps extends InvoiceCardLook {
  row: WireRecord;
  onOpen: () => void;
  isFavorite: boolean;
  onToggleFavorite: () => void;
}

export function InvoiceCard(props: InvoiceCardProps) {
  // frame is left with onOpen, isFavorite and onToggleFavorite, which the card frame takes as they
  // are. A new look prop must be picked out here, or it slips into the frame.
  const { row, showEdoCornerBadges = false, edoPartnerInns, payments, showSums, ...frame } = props;
  // The rest object keeps payTill and payTillColor together in the shape that PayTill expects,
  // hence payTill.payTill below.
  const { number, date, customer, title, status, ...payTill } = invoiceFacts(row, payments);
  const route = placesLabel(row);
  // The last line of the card is drawn when there is a date to pay by or the interchange badges
  // are wanted; without either, no empty line is left behind.
  return (
    <DocumentCardFrame
      head={formatCargoNumber(number)}
      headTone={paymentBadgeColors(status)}
      date={date}
      onShare={() => shareDocumentText(title, invoiceShareLines(row, showSums))}
      {...frame}
    >
      <DocumentCardLine end={showSums && <CardAmount>{formatRub(invoiceSum(row))}</CardAmount>}>
        <InvoiceStatusBadge status={status} />
      </DocumentCardLine>
      <DocumentCardLine
        parted
        end={
          <>
            {route && <RouteLabelBadge route={route} />}
            <TransportIcon ak={row.AK} size={20} />
          </>
        }
      >
        <CardCustomer name={customer} isEdoPartner={innInSet(edoPartnerInns, documentInn(row))} />
      </DocumentCardLine>
      {(payTill.payTill || showEdoCornerBadges) && (
        <DocumentCardLine wraps end={showEdoCornerBadges && <EdoDocBadges row={row} />}>
          <PayTill {...payTill} />
        </DocumentCardLine>
      )}
    </DocumentCardFrame>
  );
}
