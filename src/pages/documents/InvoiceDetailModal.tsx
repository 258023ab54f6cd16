/*
 * Shows one invoice in a layer: its title and payment state, downloads, a QR block for payment and
 * its lines. The caller may hand over a complete invoice or just a row that refers to it. The head
 * is drawn from the row at once, while the other parts wait for the full invoice. Payments come
 * from the caller or, failing that, are asked for here, and the facts in the head are worked out
 * again when either arrives.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { useAuthOnScreen } from '@/lib/accounts/useAuthOnScreen';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { invoiceLines } from '@/lib/documents/documentNumbers';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { CardLayer } from '@/ui/layers/CardLayer';
import { Spinner } from '@/ui/Spinner';
import { PayTill } from './cards/cardParts';
import { DocumentDownloads } from './cards/DocumentDownloads';
import { DocumentLineCards, type LineCargoLookups } from './cards/DocumentLineCards';
import { invoiceFacts, invoiceShareLines } from './cards/documentFacts';
import { invoicePaper } from './cards/downloadable';
import { EntityModalHeader } from './cards/EntityModalHeader';
import { InvoicePaymentQrBlock } from './cards/InvoicePaymentQrBlock';
import { useFullInvoice } from './cards/useFullInvoice';
import { useShipmentPayments } from './cards/useShipmentPayments';
import styles from './DocumentModal.module.css';
import { documentNumber } from './documentRows';
import { shareDocumentText } from './shareDocumentText';

export interface InvoiceDetailModalProps extends LineCargoLookups {
  /** A row without its lines is a reference: the card loads the invoice. */
  item: unknown;
  isOpen: boolean;
  onClose: () => void;
  onOpenCargo: (number: string) => void;
  /** Those of the list from which it is opened. */
  invoices?: readonly WireRecord[];
  /**
   * Passed on to the downloads, which stay usable without them.
   */
  cargoRows?: readonly Perevozka[];
  /** Absent over another section's screen, which has no list of shipments: they are asked for one by one. */
  payments?: ShipmentPayments;
  /**
   * Only a first candidate: the auth used for loading comes from `useAuthOnScreen`. Without any,
   * downloads and the QR block are left out.
   */
  auth?: AuthRecord;
  useServiceRequest?: boolean;
  isFavorite?: boolean;
  onToggleFavorite?: () => void;
  /**
   * Shown unless told otherwise. False also stops the request for payments and removes the QR
   * block.
   */
  showSums?: boolean;
}

export function InvoiceDetailModal({ isOpen, item, ...card }: InvoiceDetailModalProps) {
  // `item` may be anything, so it is checked before its number is read. Returning null unmounts
  // the open card, and the next opening starts from fresh state.
  if (!isOpen || !isRecord(item)) return null;
  // Another invoice is another card: nothing of the last one may stay.
  return <OpenInvoice key={documentNumber(item)} item={item} {...card} />;
}

/**
 * `item` is a record from here on, so the hooks below need no check and can run unconditionally.
 */
type OpenInvoiceProps = Omit<InvoiceDetailModalProps, 'isOpen' | 'item'> & { item: WireRecord };

/**
 * The kinds offered for download, in this order; `invoicePaper` is asked with each name as it
 * stands, so the spelling matters.
 */
const PAPERS = ['ЭР', 'АПП', 'СЧЕТ', 'УПД', 'Реестр'];

function OpenInvoice(props: OpenInvoiceProps) {
  const { item, onClose, onOpenCargo, useServiceRequest = false, showSums = true } = props;
  const auth = useAuthOnScreen({ auth: props.auth, effectiveServiceMode: useServiceRequest });
  const { invoice, error, reload } = useFullInvoice(item, auth, useServiceRequest);
  // Until the invoice is loaded, or if that fails, the row stands in for it, so title and icon do
  // not have to wait.
  const shown = invoice ?? item;
  // Hooks cannot be skipped, so null says that there is nothing to ask: when the caller gave
  // payments, when sums are hidden, and while the invoice is still loading.
  const asked = useShipmentPayments(!props.payments && showSums ? invoice : null, auth);
  // The caller's payments win. The QR block reads `asked.loading` and waits, so it does not appear
  // before the payments that were asked for are settled.
  const payments = props.payments ?? asked.payments;
  // An empty `status` matters further down: a failed request for payments is reported only if the
  // invoice itself does not tell its state.
  const { title, status, payTill, payTillColor } = invoiceFacts(shown, payments);
  return (
    <CardLayer label={title} onClose={onClose} fillsPhone className={styles.card}>
      <EntityModalHeader
        icon={<TransportIcon ak={shown.AK} size={24} />}
        badge="Заказчик"
        onClose={onClose}
        onShare={() => shareDocumentText(title, invoiceShareLines(shown, showSums))}
        isFavorite={props.isFavorite}
        onToggleFavorite={props.onToggleFavorite}
      />
      <h2 className={styles.title}>{title}</h2>
      <PayTill payTill={payTill} payTillColor={payTillColor} />
      {!invoice && !error && (
        <div className={styles.expected}>
          <Spinner height="small" label="Загружаем счёт…" />
        </div>
      )}
      {error && <InlineErrorAlert message={error} onRetry={reload} />}
      {invoice && (
        <div className={styles.parts}>
          {auth && (
            <DocumentDownloads
              types={PAPERS}
              showSums={showSums}
              paperOf={(type) => invoicePaper(invoice, type, props.invoices)}
              statusRow={invoice}
              cargoRows={props.cargoRows}
              auth={auth}
              failureText="Ошибка загрузки"
            />
          )}
          {auth && showSums && !asked.loading && (
            <InvoicePaymentQrBlock invoice={invoice} auth={auth} payments={payments} />
          )}
          {asked.error && !status && (
            <InlineErrorAlert
              message={`Не удалось узнать, оплачен ли счёт. ${asked.error}`}
              retryText="Повторить"
              onRetry={asked.reload}
            />
          )}
          <DocumentLineCards
            rows={invoiceLines(invoice)}
            emptyText="Нет номенклатуры"
            onOpenCargo={onOpenCargo}
            showSums={showSums}
            perevozkiLoading={props.perevozkiLoading}
            cargoStateByNumber={props.cargoStateByNumber}
            cargoRouteByNumber={props.cargoRouteByNumber}
          />
        </div>
      )}
    </CardLayer>
  );
}
