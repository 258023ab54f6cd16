/*
 * Works out what customers still owe and spreads it over buckets by the age of the invoice.
 * Payments and states are first indexed by cargo number from the shipments, then each invoice is
 * checked, measured and put into one bucket. The calculation is a plain function with the current
 * time as a parameter; the hook around it joins two invoice lists and remembers the result until
 * its inputs change.
 */
import { useMemo } from 'react';
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { DAY_MS, isoDate, parseDateOnly } from '@/lib/dates/calendar';
import { isDateInRange } from '@/lib/dates/format';
import type { DateRange } from '@/lib/dates/periods';
import { buildStateByCargoNumber, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOCUMENT_NUMBER_KEYS } from '@/lib/documents/documentSearch';
import { stripCompanyForm } from '@/lib/format/names';
import { invoiceBalance, invoicePaymentStatus, isInvoicePayableByQr } from '@/lib/payments/invoiceFinance';
import { PAYMENT_STATUS_TEXTS } from '@/lib/payments/paymentText';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { invoiceKeys } from '../invoiceKeys';

export interface AgingItem {
  key: string;
  number: string;
  customer: string;
  /**
   * The balance still due, which is less than the invoice amount after a part payment.
   */
  sum: number;
  /**
   * Whole days and never negative.
   */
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
  /**
   * Exclusive, and infinite for the last bucket.
   */
  max: number;
  color: string;
  sum: number;
  /** The largest amount first. */
  items: AgingItem[];
}

export interface InvoiceAging {
  buckets: AgingBucket[];
  /**
   * The sum over all buckets; invoices that were skipped are not in it.
   */
  total: number;
}

/**
 * Each `min` repeats the `max` before it, so there is neither gap nor overlap: 6 days fall into
 * the first bucket, 7 into the second, 30 into the last.
 */
const BUCKETS = [
  { label: 'до 7 дн.', min: 0, max: 7, color: 'var(--q-party-4)' },
  { label: '7–14 дн.', min: 7, max: 14, color: 'var(--q-party-2)' },
  { label: '14–30 дн.', min: 14, max: 30, color: 'var(--q-age-month)' },
  { label: '30+ дн.', min: 30, max: Number.POSITIVE_INFINITY, color: 'var(--q-party-8)' },
];

/**
 * Used for both the age and the period check, so the two cannot read different dates from one
 * invoice.
 */
const issuedOn = (invoice: WireRecord) => firstText(invoice, ['DateDoc', 'Date', 'date', 'dateDoc', 'Дата']);

/** What is due of the invoices, by the time since they were issued. */
export function invoiceAging(
  invoices: readonly WireRecord[],
  cargoRows: readonly Perevozka[],
  now = Date.now(),
): InvoiceAging {
  const payments = buildPaymentByCargoNumber(cargoRows);
  const stateByNumber = buildStateByCargoNumber(cargoRows);
  // Copies with their own `items`, since the loop adds to them; writing to BUCKETS itself would
  // carry sums over into the next call.
  const buckets = BUCKETS.map((bucket): AgingBucket => ({ ...bucket, sum: 0, items: [] }));
  const keyOf = invoiceKeys(invoices);
  for (const invoice of invoices) {
    const issued = parseDateOnly(issuedOn(invoice));
    // An invoice without a readable date has no age, and one that is not payable is no debt;
    // neither reaches the sums.
    if (!issued || !isInvoicePayableByQr(invoice, payments)) continue;
    const sum = invoiceBalance(invoice, payments);
    // Rounds to the nearest day, so the count steps up half a day after the hour of issue: 7.54
    // days become 8 and 7.4 stay 7. A date in the future gives a negative number, which is raised
    // to 0 so that the first bucket takes it.
    const days = Math.max(0, Math.round((now - issued.getTime()) / DAY_MS));
    const bucket = buckets.find(({ min, max }) => days >= min && days < max);
    if (!bucket) continue;
    // The state comes from the first cargo number of the invoice, even when it bills several
    // shipments.
    const state = lookupByCargoNumber(stateByNumber, firstCargoNumberOfInvoice(invoice));
    bucket.sum += sum;
    bucket.items.push({
      key: keyOf(invoice),
      number: firstText(invoice, DOCUMENT_NUMBER_KEYS) || '—',
      customer: stripCompanyForm(firstText(invoice, ['Customer', 'customer', 'Контрагент', 'Contractor'])) || '—',
      sum,
      days,
      status: PAYMENT_STATUS_TEXTS[invoicePaymentStatus(invoice, payments)],
      shipmentStatus: state ? cargoStatusDisplay(state) : '—',
      route: cargoRouteLabel(invoice),
    });
  }
  // Sorts in place, which is fine as these arrays were made in this call.
  for (const bucket of buckets) bucket.items.sort((one, other) => other.sum - one.sum);
  return { buckets, total: buckets.reduce((total, { sum }) => total + sum, 0) };
}

interface AgingOptions {
  apiDateRange: DateRange;
  calendarInvoiceItems: readonly WireRecord[];
  unpaidPlanMonitorInvoices: readonly WireRecord[];
  /** The shipments that these bill. */
  billedCargoItems: readonly Perevozka[];
  /** All lists are there. */
  enabled: boolean;
}

/** The invoices of the period, and those of the last months outside of it: most old debts lie there. */
export function usePaymentPlanAndAging(options: AgingOptions) {
  const { apiDateRange, calendarInvoiceItems, unpaidPlanMonitorInvoices, billedCargoItems, enabled } = options;
  return {
    invoiceAging: useMemo(() => {
      // Null means not known yet, as opposed to a result with a total of 0, and lets the caller
      // show a spinner instead of nothing.
      if (!enabled) return null;
      const { dateFrom, dateTo } = apiDateRange;
      // Invoices dated within the period are left out here because the period's own list brings
      // them; otherwise their debt would count twice. Undated ones are dropped as well.
      const others = unpaidPlanMonitorInvoices.filter((invoice) => {
        const issued = parseDateOnly(issuedOn(invoice));
        return issued && !isDateInRange(isoDate(issued), dateFrom, dateTo);
      });
      // The current time is read when this runs, so the ages stand still until one of the
      // dependencies changes.
      return invoiceAging([...calendarInvoiceItems, ...others], billedCargoItems);
    }, [enabled, apiDateRange, calendarInvoiceItems, unpaidPlanMonitorInvoices, billedCargoItems]),
  };
}
