/*
 * Asks for a payment code for an invoice and shows it with the amounts and the payee. Two loads
 * follow each other: requestInvoiceQr brings the payload and perhaps a ready image, then
 * drawQrCode turns the payload into a picture if the answer has no embedded one. Both hang on
 * isPayable, and an invoice that cannot be paid this way renders nothing.
 */
import { IconQrcode } from '@tabler/icons-react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { formatRub } from '@/lib/format/money';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { isInvoicePayableByQr } from '@/lib/payments/invoiceFinance';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';
import { DetailField, DetailFields } from '@/ui/DetailField';
import { FormError } from '@/ui/forms/FormError';
import { Spinner } from '@/ui/Spinner';
import { invoicePayment } from '../invoices/invoicePayment';
import styles from './InvoicePaymentQrBlock.module.css';
import { drawQrCode, QR_FAILURE_TEXT, requestInvoiceQr } from './invoiceQr';

interface InvoicePaymentQrBlockProps {
  /** The same object as long as it is the same invoice: another one is asked for anew. */
  invoice: WireRecord;
  auth: AuthRecord;
  payments: ShipmentPayments;
}

/** A code for the customer's banking application, while something of the invoice is due. */
export function InvoicePaymentQrBlock(props: InvoicePaymentQrBlockProps) {
  const { invoice, auth, payments } = props;
  // Taken apart so that the request depends on the credentials and not on the identity of the auth
  // object.
  const { login, password } = auth;
  const { paid, balance } = invoicePayment(invoice, payments);
  // Of an invoice that is partly paid the back end says how much is due.
  const isPayable = isInvoicePayableByQr(invoice, payments);
  const request = useLatestLoad(isPayable ? () => requestInvoiceQr(auth, invoice) : null, [invoice, login, password]);
  // Until the answer comes both are "", which keeps the drawing idle and the payment part hidden.
  const { payload = '', image = '' } = request.data ?? {};
  // An image that starts with "data:" is used as it came. With any other image, or none, the
  // payload is drawn here.
  const isDrawnHere = payload !== '' && !image.startsWith('data:');
  // Both loads stand above the early return, because React needs the same hooks in the same order
  // on every render.
  const drawing = useLatestLoad(isDrawnHere ? () => drawQrCode(payload) : null, [payload]);
  if (!isPayable) return null;

  // The drawn picture comes first. While it is being drawn, or if that fails, the image of the
  // answer serves, if there is one.
  const code = (isDrawnHere && drawing.data) || image;
  // A failed request is reported in its own words. A failed drawing gets a fixed text, and just
  // when no other image can take its place.
  const error = request.error ?? (drawing.error && !code ? QR_FAILURE_TEXT : null);
  return (
    <section className={styles.block} aria-label="Оплата по QR">
      <h3 className={styles.title}>
        <IconQrcode size={20} stroke={1.75} aria-hidden="true" />
        Оплата по QR
      </h3>
      {(request.loading || (drawing.loading && !code)) && (
        <div className={styles.expected}>
          <Spinner height="small" label="Формируем QR…" />
        </div>
      )}
      <FormError>{error}</FormError>
      {request.data && payload && code && (
        <div className={styles.payment}>
          <img src={code} width={200} height={200} alt="QR для оплаты в банке" className={styles.code} />
          <div className={styles.details}>
            <DetailFields>
              <InvoicePaymentQrTile label="Сумма счёта" value={formatRub(request.data.sum ?? invoiceSum(invoice))} />
              <InvoicePaymentQrTile label="Оплачено" value={formatRub(request.data.paid ?? paid)} />
              <InvoicePaymentQrTile label="Остаток к оплате" value={formatRub(request.data.due ?? balance)} accent />
            </DetailFields>
            {request.data.payeeName && (
              <p>
                Получатель: <b>{request.data.payeeName}</b>
              </p>
            )}
            {request.data.purpose && <p>{request.data.purpose}</p>}
            <p className={styles.hint}>
              В приложении банка выберите «Платёж», затем «Сканировать QR» или оплатите по реквизитам.
            </p>
          </div>
        </div>
      )}
    </section>
  );
}

interface InvoicePaymentQrTileProps {
  label: string;
  value: string;
  /** Marks the amount that is to be paid. */
  accent?: boolean;
}

/**
 * accent passes on as the highlight of the field; here it marks the amount still due.
 */
export function InvoicePaymentQrTile({ label, value, accent = false }: InvoicePaymentQrTileProps) {
  return <DetailField label={label} value={value} highlighted={accent} />;
}
