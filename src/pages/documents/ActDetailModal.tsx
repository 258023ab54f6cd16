/*
 * Shows one UPD in a card layer, with its facts, downloads and line items, and lets it be shared
 * as text. The outer component decides whether there is anything to show, and the inner one reads
 * the facts from the raw record and looks for the matching invoice. That invoice feeds the link,
 * the invoice download and the status row. A record with neither a date nor a `List` gets only the
 * title and the downloads, without empty fields.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { useAuthOnScreen } from '@/lib/accounts/useAuthOnScreen';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { findActInvoice } from '@/lib/documents/actInvoice';
import { invoiceLines } from '@/lib/documents/documentNumbers';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { InvoiceLink } from '@/ui/cargo/links';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { DetailField, DetailFields } from '@/ui/DetailField';
import { CardLayer } from '@/ui/layers/CardLayer';
import { DocumentDownloads } from './cards/DocumentDownloads';
import { DocumentLineCards, type LineCargoLookups } from './cards/DocumentLineCards';
import { actFacts } from './cards/documentFacts';
import { actPaper, invoicePaper } from './cards/downloadable';
import { EntityModalHeader } from './cards/EntityModalHeader';
import styles from './DocumentModal.module.css';
import { documentNumber } from './documentRows';
import { shareDocumentText } from './shareDocumentText';

export interface ActDetailModalProps extends LineCargoLookups {
  /**
   * Raw data: anything that isn't a record is treated as nothing to show.
   */
  item: unknown;
  isOpen: boolean;
  onClose: () => void;
  /**
   * Without it the invoice number is still shown, but the link gets no `onOpen`.
   */
  onOpenInvoice?: (invoice: WireRecord) => void;
  onOpenCargo: (number: string) => void;
  /** Among them may be the invoice of the UPD. */
  invoices?: readonly WireRecord[];
  /** Those of the list from which it is opened. */
  acts?: readonly WireRecord[];
  cargoRows?: readonly Perevozka[];
  auth?: AuthRecord;
  useServiceRequest?: boolean;
  showSums?: boolean;
}

/**
 * Holds no hooks itself, so the early return is allowed; those of the card run in `OpenAct`, which
 * unmounts on closing and loses its state.
 */
export function ActDetailModal({ isOpen, item, ...card }: ActDetailModalProps) {
  if (!isOpen || !isRecord(item)) return null;
  // Another UPD is another card: nothing of the last one may stay.
  return <OpenAct key={documentNumber(item)} item={item} {...card} />;
}

type OpenActProps = Omit<ActDetailModalProps, 'isOpen' | 'item'> & { item: WireRecord };

/**
 * Offered in this order. Only 'СЧЕТ' is treated apart: it is taken from the linked invoice if one
 * was found, and otherwise asked for through the act like the rest.
 */
const PAPERS = ['ЭР', 'АПП', 'СЧЕТ', 'УПД'];

function OpenAct(props: OpenActProps) {
  const { item, auth: account, useServiceRequest = false, invoices, acts, cargoRows, ...others } = props;
  // What is left in `lines` is spread onto `DocumentLineCards`, `onOpenCargo` among it. A new prop
  // of the modal ends up there too unless it is taken out here.
  const { onClose, onOpenInvoice, ...lines } = others;
  // Read without being removed, because the line cards get it as well. The default applies only in
  // this component; an omitted value is passed on as omitted.
  const { showSums = true } = lines;
  // The account prop is optional, and if this yields nothing the downloads are left out while the
  // rest of the card stays.
  const auth = useAuthOnScreen({ auth: account, effectiveServiceMode: useServiceRequest });
  const { title, date, sum, number, invoiceNumber } = actFacts(item);
  // A shipment opens its UPD by the number alone.
  const isWhole = Boolean(date || item.List);
  // May find nothing, so each use below has a fallback: a link that doesn't open, the paper of the
  // act, and the act's own status row if the record is whole.
  const invoice = findActInvoice(item, invoices);
  // Asks the parent to open the invoice first and then closes this card, so the two don't stay
  // open together.
  const openInvoice = (linked: WireRecord) => {
    onOpenInvoice?.(linked);
    onClose();
  };
  // A part without a value stays in the array as a falsy entry, and `shareDocumentText` receives
  // it that way. The sum follows `showSums`, so the text gives it only where the card does.
  const shareLines = [
    `УПД: ${formatCargoNumber(number)}`,
    date && `Дата: ${date}`,
    showSums && sum && `Сумма: ${sum}`,
    invoiceNumber && `Счёт: ${formatCargoNumber(invoiceNumber)}`,
  ];
  return (
    <CardLayer label={title} onClose={onClose} fillsPhone className={styles.card}>
      <EntityModalHeader
        icon={<TransportIcon ak={item.AK} size={24} />}
        badge="Заказчик"
        onClose={onClose}
        onShare={() => shareDocumentText(title, shareLines)}
      />
      <h2 className={styles.title}>{title}</h2>
      <div className={styles.parts}>
        {isWhole && (
          <DetailFields>
            <DetailField label="Дата УПД" value={date ? <DateWithWeekday value={date} /> : '—'} />
            {showSums && <DetailField label="Сумма" value={sum || '—'} />}
            {invoiceNumber && (
              <DetailField
                label="Счёт"
                value={
                  <InvoiceLink
                    number={invoiceNumber}
                    invoice={invoice}
                    onOpen={invoice && onOpenInvoice ? openInvoice : undefined}
                  />
                }
              />
            )}
          </DetailFields>
        )}
        {auth && (
          <DocumentDownloads
            types={PAPERS}
            showSums={showSums}
            paperOf={(type) =>
              type === 'СЧЕТ' && invoice ? invoicePaper(invoice, type, invoices) : actPaper(item, type, acts)
            }
            statusRow={invoice ?? (isWhole ? item : null)}
            cargoRows={cargoRows}
            auth={auth}
            failureText="Ошибка скачивания"
          />
        )}
        {isWhole && <DocumentLineCards rows={invoiceLines(item)} emptyText="Нет табличной части" {...lines} />}
      </div>
    </CardLayer>
  );
}
