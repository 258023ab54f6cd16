/*
 * Lists shipments paired with their invoices and draws a card for each pair. EdoCargoCardList
 * binds the callbacks to the invoice of the item, and the remaining look props go to the card as
 * they are. The card prefers what the shipment says of date, customer and route and falls back to
 * the invoice, since the shipment record may be null. The same values feed both the card and the
 * text for sharing.
 */
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import { placesLabel } from '@/lib/cargo/places';
import { cargoStatusText } from '@/lib/cargo/statusChain';
import { documentInn, innInSet } from '@/lib/documents/documentNumbers';
import type { InvoiceCargoCard } from '@/lib/documents/documentTotals';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import { asText, firstText, type WireRecord } from '@/lib/wire/record';
import { CargoStatusBadge, RouteLabelBadge } from '@/ui/cargo/badges';
import { CargoNumberLink, InvoiceLink } from '@/ui/cargo/links';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { documentNumber } from '../documentRows';
import { shareDocumentText } from '../shareDocumentText';
import { CardAmount, CardCustomer, EdoDocBadges, InvoiceStatusBadge } from './cardParts';
import { DocumentCardFrame, DocumentCardLine } from './DocumentCardFrame';
import { DocumentCardList } from './DocumentCardList';
import { invoiceFacts } from './documentFacts';

interface EdoCargoCardLook {
  /** For invoices that say nothing of their payment. */
  payments?: ShipmentPayments;
  onOpenCargo: (number: string) => void;
  /** Tax numbers of the customers who take part in the electronic document interchange. */
  edoPartnerInns?: ReadonlySet<string>;
  /**
   * Governs the amount on the card and the sum in the shared text alike.
   */
  showSums: boolean;
}

interface EdoCargoCardListProps extends EdoCargoCardLook {
  items: readonly InvoiceCargoCard[];
  onOpenInvoice: (invoice: WireRecord) => void;
  /**
   * Favorites go by the number of the invoice, so cards of several shipments on one invoice show
   * and toggle the same mark.
   */
  isInvoiceFavorite: (number: string) => boolean;
  onToggleInvoiceFavorite: (number: string) => void;
  docsMotionEnabled: boolean;
}

/**
 * Neither number is enough alone when an invoice covers several shipments: shipment 118361 on
 * invoice 0000-045128 gives "118361 0000-045128". Being declared outside the component, the
 * function keeps its identity, and the memo in DocumentCardList is not recomputed for its sake on
 * every render.
 */
const keyOf = ({ cargoNumber, invoice }: InvoiceCargoCard): string => `${cargoNumber} ${documentNumber(invoice)}`;

export function EdoCargoCardList(props: EdoCargoCardListProps) {
  const { items, onOpenInvoice, isInvoiceFavorite, onToggleInvoiceFavorite, docsMotionEnabled, ...look } = props;
  return (
    <DocumentCardList items={items} keyOf={keyOf} motionEnabled={docsMotionEnabled}>
      {(item) => (
        <EdoCargoCard
          item={item}
          onOpen={() => onOpenInvoice(item.invoice)}
          isFavorite={isInvoiceFavorite(documentNumber(item.invoice))}
          onToggleFavorite={() => onToggleInvoiceFavorite(documentNumber(item.invoice))}
          {...look}
        />
      )}
    </DocumentCardList>
  );
}

interface EdoCargoCardProps extends EdoCargoCardLook {
  item: InvoiceCargoCard;
  onOpen: () => void;
  isFavorite: boolean;
  onToggleFavorite: () => void;
}

/** A shipment and how the papers of its invoice fare; the card opens the invoice, its number the shipment. */
export function EdoCargoCard({ item, onOpenCargo, payments, edoPartnerInns, showSums, ...frame }: EdoCargoCardProps) {
  // cargo may be null while cargoNumber is still there, so the head and its link work without the
  // record.
  const { cargo, cargoNumber, invoice } = item;
  const bill = invoiceFacts(invoice, payments);
  const state = cargoStatusText(cargo?.State);
  // An empty DatePrih falls back too, not just a missing shipment.
  const date = asText(cargo?.DatePrih) || bill.date;
  // The fallback is || and not ??, because a shipment whose customer is blank yields "", and that
  // must give way to the customer of the invoice.
  const customer = (cargo && stripCompanyForm(firstText(cargo, ['Customer', 'customer']))) || bill.customer;
  const route = (cargo && placesLabel(cargo)) || placesLabel(invoice);
  const sum = formatRub(invoiceSum(invoice));
  // Here the order is reversed: the invoice is asked first, then the shipment. With neither, the
  // number is "".
  const inn = documentInn(invoice) || (cargo ? documentInn(cargo) : '');
  // A part without a value stays in the array as a falsy entry instead of a line with an empty
  // label, and shareDocumentText receives it so. The sum is formatted in any case, but showSums
  // decides whether it gets in.
  const shareLines = [
    `Перевозка: ${formatCargoNumber(cargoNumber)}`,
    bill.number && `Счёт: ${formatCargoNumber(bill.number)}`,
    customer && `Заказчик: ${customer}`,
    state && `Статус: ${cargoStatusDisplay(state)}`,
    showSums && `Сумма: ${sum}`,
    date && `Дата: ${date}`,
    route && `Маршрут: ${route}`,
  ];
  // frame holds onOpen, isFavorite and onToggleFavorite. The invoice link inside the card reuses
  // frame.onOpen, so it leads to the same place as the card itself.
  return (
    <DocumentCardFrame
      head={<CargoNumberLink number={cargoNumber} onOpen={onOpenCargo} />}
      date={date}
      openTitle="Открыть счёт"
      onShare={() => shareDocumentText(`Перевозка ${formatCargoNumber(cargoNumber)}`, shareLines)}
      {...frame}
    >
      <DocumentCardLine end={showSums && <CardAmount>{sum}</CardAmount>}>
        {state && <CargoStatusBadge status={state} />}
        <InvoiceStatusBadge status={bill.status} />
      </DocumentCardLine>
      <DocumentCardLine
        parted
        end={
          <>
            {route && <RouteLabelBadge route={route} />}
            <TransportIcon {...(cargo ? { item: cargo } : { ak: invoice.AK })} size={20} />
          </>
        }
      >
        <CardCustomer name={customer} isEdoPartner={innInSet(edoPartnerInns, inn)} />
      </DocumentCardLine>
      <DocumentCardLine wraps end={<EdoDocBadges row={invoice} />}>
        {bill.number && (
          <span>
            Счёт: <InvoiceLink number={bill.number} invoice={invoice} onOpen={frame.onOpen} />
          </span>
        )}
      </DocumentCardLine>
    </DocumentCardFrame>
  );
}
