import type { AuthRecord } from '@/lib/accounts/types';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { fetchJson } from '@/lib/http/request';
import { asText, firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';

export const QR_FAILURE_TEXT = 'Не удалось сформировать QR';

/** What the bank needs to know. Amounts that the back end leaves out are undefined. */
interface InvoicePaymentQr {
  /** The text in the code. */
  payload: string;
  /** A ready picture, as data or as an address; "" for none. */
  image: string;
  sum: unknown;
  paid: unknown;
  due: unknown;
  payeeName: string;
  purpose: string;
}

export async function requestInvoiceQr(
  { login, password }: AuthRecord,
  invoice: WireRecord,
): Promise<InvoicePaymentQr> {
  const sending = fetchJson('/api/invoice-payment-qr', jsonPost({ login, password, invoice }));
  const response = await sending.catch(() => null);
  if (!response?.isJson) throw new Error('Не удалось выполнить запрос');
  if (!response.ok) throw new Error(errorTextFromBody(response.data, QR_FAILURE_TEXT));
  const answer = isRecord(response.data) ? response.data : {};
  return {
    payload: asText(answer.payload),
    image: asText(firstPresent(answer, ['qrImageDataUrl', 'qrImageUrl'])),
    sum: firstPresent(answer, ['docSumRub']),
    paid: firstPresent(answer, ['paidRub']),
    due: firstPresent(answer, ['balanceRub', 'amountRub']),
    payeeName: asText(answer.payeeName),
    purpose: asText(answer.purpose),
  };
}

/** Draws the code as the address of a picture. */
export async function drawQrCode(payload: string): Promise<string> {
  const { toDataURL } = await import('qrcode');
  return toDataURL(payload, {
    width: 200,
    margin: 1,
    color: { dark: '#2563eb', light: '#ffffff' },
    errorCorrectionLevel: 'M',
  });
}
