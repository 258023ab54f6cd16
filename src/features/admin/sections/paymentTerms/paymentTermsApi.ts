/*
 * Loads and saves payment terms at one path: a request with `json` saves, one without it loads,
 * and each brings its own words for a failure.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';
import { clampDays, type PaymentTerms } from './paymentTerms';

const PATH = '/api/admin-payment-calendar';

/** One of the two; the other stays as it is. */
export type TermsChanges = { days_to_pay: number } | { payment_weekdays: readonly number[] };

export async function fetchPaymentCalendar(token: string): Promise<PaymentTerms[]> {
  const answer = await adminRequest(token, PATH, { failure: 'Ошибка загрузки условий' });
  // Brings the values into range: missing days become 0, 400 becomes 365, and weekdays ["2", 7]
  // become [2]. What is not a list gives no weekdays.
  return rowsOf(answer).map((row) => ({
    inn: asText(row.inn),
    customer_name: asText(row.customer_name),
    days_to_pay: clampDays(readNumber(row.days_to_pay) ?? 0),
    payment_weekdays: Array.isArray(row.payment_weekdays)
      ? row.payment_weekdays.map(Number).filter((day) => day >= 1 && day <= 5)
      : [],
  }));
}

export async function savePaymentTerms(
  token: string,
  body: TermsChanges & ({ inn: string } | { inns: string[] }),
): Promise<void> {
  await adminRequest(token, PATH, { json: body, failure: 'Ошибка сохранения' });
}
