/*
 * Lists acts as UPD cards and draws a single one. UpdCardList binds the callbacks to the act and
 * its number and passes the invoices on to each card. The card reads its own facts from the act,
 * but takes the interchange state from the invoice that findActInvoice picks for it. Head, amount
 * and shared text all rest on one call of actFacts.
 */
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { placesLabel } from '@/lib/cargo/places';
import { findActInvoice } from '@/lib/documents/actInvoice';
import type { WireRecord } from '@/lib/wire/record';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { documentNumber } from '../documentRows';
import { shareDocumentText } from '../shareDocumentText';
import { CardAmount, CardCustomer, EdoDocBadges } from './cardParts';
import { DocumentCardFrame, DocumentCardLine } from './DocumentCardFrame';
import { DocumentCardList } from './DocumentCardList';
import { actFacts } from './documentFacts';

interface UpdCardLook {
  /** Among them are the invoices of the acts. */
  invoices: readonly WireRecord[];
  /**
   * Sums and interchange badges are shown by default, so a caller that must hide them has to pass
   * false.
   */
  showSums?: boolean;
  showEdoBadges?: boolean;
}

interface UpdCardListProps extends UpdCardLook {
  /**
   * Acts may share a number; DocumentCardList makes the keys unique, but favorites cannot tell
   * such acts apart.
   */
  acts: readonly WireRecord[];
  onOpenAct: (act: WireRecord) => void;
  isActFavorite: (number: string) => boolean;
  onToggleActFavorite: (number: string) => void;
  docsMotionEnabled: boolean;
}

export function UpdCardList(props: UpdCardListProps) {
  const { acts, onOpenAct, isActFavorite, onToggleActFavorite, docsMotionEnabled, ...look } = props;
  return (
    <DocumentCardList items={acts} keyOf={documentNumber} motionEnabled={docsMotionEnabled}>
      {(act) => (
        <UpdCard
          act={act}
          onOpen={() => onOpenAct(act)}
          isFavorite={isActFavorite(documentNumber(act))}
          onToggleFavorite={() => onToggleActFavorite(documentNumber(act))}
          {...look}
        />
      )}
    </DocumentCardList>
  );
}

interface UpdCardProps extends UpdCardLook {
  act: WireRecord;
  onOpen: () => void;
  isFavorite: boolean;
  onToggleFavorite: () => void;
}

export function UpdCard({ act, invoices, showSums = true, showEdoBadges = true, ...frame }: UpdCardProps) {
  const { number, date, customer, title, sum, invoiceNumber } = actFacts(act);
  // Formatted for reading; favorites and keys go by the stored number.
  const shownNumber = formatCargoNumber(number);
  // Stands where the route would be when placesLabel finds none. With no invoice number it is "",
  // and that place stays empty.
  const invoice = invoiceNumber && `Счёт ${formatCargoNumber(invoiceNumber)}`;
  const route = placesLabel(act);
  // An act without a sum shares no sum line, whereas its card shows a dash. showSums guards both.
  const shareLines = [
    `УПД: ${shownNumber}`,
    customer && `Заказчик: ${customer}`,
    showSums && sum && `Сумма: ${sum}`,
    date && `Дата: ${date}`,
    invoiceNumber && `Счёт: ${formatCargoNumber(invoiceNumber)}`,
  ];
  // If no invoice matches, the badges are read from the act row itself, so the line is there in
  // either case. The lookup is made anew for each card on each render.
  return (
    <DocumentCardFrame
      head={shownNumber}
      date={date}
      openTitle="Открыть УПД"
      onShare={() => shareDocumentText(title, shareLines)}
      {...frame}
    >
      {showSums && <DocumentCardLine end={<CardAmount>{sum || '—'}</CardAmount>} />}
      <DocumentCardLine
        parted
        end={
          <>
            {route ? <RouteLabelBadge route={route} /> : invoice}
            <TransportIcon ak={act.AK} size={20} />
          </>
        }
      >
        <CardCustomer name={customer} />
      </DocumentCardLine>
      {showEdoBadges && (
        <DocumentCardLine>
          <EdoDocBadges row={findActInvoice(act, invoices) ?? act} />
        </DocumentCardLine>
      )}
    </DocumentCardFrame>
  );
}
