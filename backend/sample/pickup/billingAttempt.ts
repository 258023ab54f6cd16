import type { BillingAttempt } from './records';

interface InvoiceRequest {
  /** Of the transport that carries the invoice. */
  number: string;
  amount: number | null;
  /** ISO */
  at: string;
  /** "" when it was carried out. */
  error: string;
  /** None without an answer. */
  httpStatus?: number;
}

/** A request for an invoice as the journal of the exchange keeps it: with names in place of passwords. */
export function billingAttempt({ number, amount, at, error, httpStatus }: InvoiceRequest): BillingAttempt {
  const request = JSON.stringify({ НомерПеревозки: number, СуммаЗабора: amount });
  const curl = [
    'curl -X POST "$ACCOUNTING_URL/CreatePickupInvoice"',
    '  -u "$ACCOUNTING_LOGIN:$ACCOUNTING_PASSWORD"',
    '  -H "Content-Type: application/json"',
    `  -d '${request}'`,
  ].join(' \\\n');
  return {
    id: `${number}-${at}`,
    method: 'CreatePickupInvoice',
    createdAt: at,
    error,
    diagnostics: {
      status: httpStatus,
      elapsedMs: httpStatus ? 840 : 30_000,
      curl,
      response: httpStatus ? JSON.stringify(error ? { Ошибка: error } : { Успех: true }, null, 2) : '',
    },
  };
}
