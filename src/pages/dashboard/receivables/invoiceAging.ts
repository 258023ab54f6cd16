import { useMemo } from 'react';
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { DAY_MS, parseDateOnly } from '@/lib/dates/calendar';
import { buildStateByCargoNumber, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOCUMENT_NUMBER_KEYS } from '@/lib/documents/documentSearch';
import { stripCompanyForm } from '@/lib/format/names';
import { parseAmount } from '@/lib/payments/amounts';
import { invoicePaymentStatus } from '@/lib/payments/invoiceFinance';
import { PAYMENT_STATUS_TEXTS } from '@/lib/payments/paymentText';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { invoiceKeys } from '../invoiceKeys';

export interface AgingItem {
  key: string;
  number: string;
  customer: string;
  sum: number;
  days: number;
  /** How far it is paid; "" when nothing tells. */
  status: string;
  shipmentStatus: string;
  route: string;
}

export interface AgingBucket {
  label: string;
  /** Days since the invoice, from `min` on and less than `max`. */
  min: number;
  max: number;
  color: string;
  sum: number;
  /** The largest amount first. */
  items: AgingItem[];
}

export interface InvoiceAging {
  buckets: AgingBucket[];
  total: number;
}

const BUCKETS = [
  { label: 'до 7 дн.', min: 0, max: 7, color: 'var(--q-party-4)' },
  { label: '7–14 дн.', min: 7, max: 14, color: 'var(--q-party-2)' },
  { label: '14–30 дн.', min: 14, max: 30, color: 'var(--q-age-month)' },
  { label: '30+ дн.', min: 30, max: Number.POSITIVE_INFINITY, color: 'var(--q-party-8)' },
];

/** Unpaid invoices by the time since they were issued. */
export function invoiceAging(
  invoices: readonly WireRecord[],
  cargoRows: readonly Perevozka[],
  now = Date.now(),
): InvoiceAging {
  const payments = buildPaymentByCargoNumber(cargoRows);
  const stateByNumber = buildStateByCargoNumber(cargoRows);
  const buckets = BUCKETS.map((bucket): AgingBucket => ({ ...bucket, sum: 0, items: [] }));
  const keyOf = invoiceKeys(invoices);
  for (const invoice of invoices) {
    const payment = invoicePaymentStatus(invoice, payments);
    const issued = parseDateOnly(firstText(invoice, ['DateDoc', 'Date', 'date', 'dateDoc', 'Дата']));
    const sum = parseAmount(firstPresent(invoice, ['SumDoc', 'Sum', 'sum', 'Сумма']));
    if (payment === 'paid' || payment === 'cancelled' || !issued || sum <= 0) continue;
    const days = Math.max(0, Math.round((now - issued.getTime()) / DAY_MS));
    const bucket = buckets.find(({ min, max }) => days >= min && days < max);
    if (!bucket) continue;
    const state = lookupByCargoNumber(stateByNumber, firstCargoNumberOfInvoice(invoice));
    bucket.sum += sum;
    bucket.items.push({
      key: keyOf(invoice),
      number: firstText(invoice, DOCUMENT_NUMBER_KEYS) || '—',
      customer: stripCompanyForm(firstText(invoice, ['Customer', 'customer', 'Контрагент', 'Contractor'])) || '—',
      sum,
      days,
      status: PAYMENT_STATUS_TEXTS[payment],
      shipmentStatus: state ? cargoStatusDisplay(state) : '—',
      route: cargoRouteLabel(invoice),
    });
  }
  for (const bucket of buckets) bucket.items.sort((one, other) => other.sum - one.sum);
  return { buckets, total: buckets.reduce((total, { sum }) => total + sum, 0) };
}

interface AgingOptions {
  /** The invoices of the period. */
  calendarInvoiceItems: readonly WireRecord[];
  /** The shipments that they bill. */
  billedCargoItems: readonly Perevozka[];
  /** Both lists are there. */
  enabled: boolean;
}

export function usePaymentPlanAndAging(options: AgingOptions) {
  const { calendarInvoiceItems: invoices, billedCargoItems, enabled } = options;
  return {
    invoiceAging: useMemo(
      () => (enabled && invoices.length > 0 ? invoiceAging(invoices, billedCargoItems) : null),
      [enabled, invoices, billedCargoItems],
    ),
  };
}
