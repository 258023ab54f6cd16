/*
 * Turns the server's loosely typed answers into the records that the billing journal and its
 * panels work with. Each reader takes the list out of the answer and copies it field by field,
 * passing texts through asText and figures through readNumber, where null stands for a figure that
 * could not be read. Fields not named here do not get through, so a new one has to be added to its
 * reader as well as to its type.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import type { BillingJournalRow, BillingShare } from './billingRows';
import type { BillingAttempt, InvoiceCandidate, TransportCandidate } from './matching';

/**
 * Gives an empty record for anything that is none, so that reading the fields of a missing source
 * or numberSync does not throw.
 */
const record = (value: unknown): WireRecord => (isRecord(value) ? value : {});

/**
 * Takes the list itself and not an answer around it, which is why readBillingRows can use it for
 * the breakdown inside a row.
 */
export function readBillingShares(value: unknown): BillingShare[] {
  return rowsOf(value).map(({ transportNumber, amount, asOfDate, tariffEffectiveFrom }) => ({
    transportNumber: asText(transportNumber),
    amount: readNumber(amount),
    asOfDate: asText(asOfDate),
    tariffEffectiveFrom: asText(tariffEffectiveFrom),
  }));
}

/**
 * An unreadable version becomes 0, because the type allows no null there. The amount and the
 * source's figures stay null instead, so that an unknown price is not mistaken for a price of 0.
 */
export function readBillingRows(answer: WireRecord): BillingJournalRow[] {
  return rowsOf(answer, ['rows']).map((row) => {
    const source = record(row.source);
    const numberSync = record(row.numberSync);
    return {
      jobId: asText(row.jobId),
      version: readNumber(row.version) ?? 0,
      jobNumber: asText(row.jobNumber),
      date: asText(row.date),
      customer: asText(row.customer),
      sender: asText(row.sender),
      amount: readNumber(row.amount),
      status: asText(row.status),
      invoiceNumber: asText(row.invoiceNumber),
      invoiceCustomer: asText(row.invoiceCustomer),
      invoiceReferenceDate: asText(row.invoiceReferenceDate),
      invoiceRequestMethod: asText(row.invoiceRequestMethod),
      last_error: asText(row.last_error),
      error: asText(row.error),
      orderNumber: asText(row.orderNumber),
      matchedTransportNumbers: textsOf(row.matchedTransportNumbers),
      breakdown: readBillingShares(row.breakdown),
      numberSync: { state: asText(numberSync.state), last_error: asText(numberSync.last_error) },
      source: {
        mode: asText(source.mode),
        places: readNumber(source.places),
        weight: readNumber(source.weight),
        volume: readNumber(source.volume),
        chargeableWeight: readNumber(source.chargeableWeight),
        transportNumber: asText(source.transportNumber),
        transportNumbers: textsOf(source.transportNumbers),
        orderNumber: asText(source.orderNumber),
        orderNumbers: textsOf(source.orderNumbers),
      },
    };
  });
}

export function readTransportCandidates(answer: WireRecord): TransportCandidate[] {
  return rowsOf(answer, ['transports']).map((row) => ({
    number: asText(row.number),
    date: asText(row.date),
    sender: asText(row.sender),
    receiver: asText(row.receiver),
    orderNumber: asText(row.orderNumber),
    places: readNumber(row.places),
    weight: readNumber(row.weight),
    volume: readNumber(row.volume),
  }));
}

/**
 * Keeps the order of the answer. The matching panel refers to an invoice by its place in this
 * list, so a place is valid only for the list it was chosen from.
 */
export function readInvoiceCandidates(answer: WireRecord): InvoiceCandidate[] {
  return rowsOf(answer, ['invoices']).map((row) => ({
    number: asText(row.number),
    date: asText(row.date),
    inn: asText(row.inn),
    customer: asText(row.customer),
    amount: readNumber(row.amount),
    transportNumbers: textsOf(row.transportNumbers),
    description: asText(row.description),
  }));
}

export function readBillingAttempts(answer: WireRecord): BillingAttempt[] {
  return rowsOf(answer, ['attempts']).map((row) => {
    // Null tells an attempt without diagnostics from one whose diagnostics are there but have
    // empty fields.
    const { diagnostics } = row;
    return {
      id: asText(row.id),
      method: asText(row.method),
      createdAt: asText(row.createdAt),
      error: asText(row.error),
      diagnostics: isRecord(diagnostics)
        ? {
            status: readNumber(diagnostics.status),
            elapsedMs: readNumber(diagnostics.elapsedMs),
            curl: asText(diagnostics.curl),
            response: asText(diagnostics.response),
          }
        : null,
    };
  });
}
