/*
 * Keeps the state of three panels: the choice of transports, the choice of an invoice and the
 * record of earlier requests. Opening one asks the accounting data through the journal's act and
 * gives false, so the journal stays as it is. Saving a match gives nothing back, so the journal is
 * reloaded after it. A panel closes only after its save has been answered; a failed save leaves it
 * open with the choice intact.
 */
import { useState } from 'react';
import type { PickupCall } from '../pickupClient';
import { readBillingAttempts, readInvoiceCandidates, readTransportCandidates } from './billingAnswers';
import type { BillingJournalRow } from './billingRows';
import {
  type BillingAttempt,
  type InvoiceCandidate,
  matchedInvoice,
  openedTransports,
  type TransportMatching,
} from './matching';
import type { BillingAct } from './useBillingJournal';

interface JournalAccess {
  call: PickupCall;
  act: BillingAct;
  setNotice: (text: string) => void;
  /** The row as the journal knows it now. */
  current: (row: BillingJournalRow) => BillingJournalRow;
}

interface InvoiceMatching {
  row: BillingJournalRow;
  invoices: readonly InvoiceCandidate[];
  /** A place in the list, -1 for none: numbers and dates alone are not unique. */
  chosen: number;
}

/** The panels below the journal, which settle what the automatic transfer cannot. */
export function useBillingPanels({ call, act, setNotice, current }: JournalAccess) {
  const [transport, setTransport] = useState<TransportMatching | null>(null);
  const [invoice, setInvoice] = useState<InvoiceMatching | null>(null);
  const [diagnosed, setDiagnosed] = useState<{ row: BillingJournalRow; attempts: BillingAttempt[] } | null>(null);

  return {
    transport,
    findTransports: (row: BillingJournalRow, search = '') =>
      act(async () => {
        const answer = await call({ action: 'billing_transport_candidates', id: row.jobId, search });
        const found = { version: answer.version, candidates: readTransportCandidates(answer) };
        // The merge uses the panel as it is when the answer arrives, so transports ticked during
        // the search are kept.
        setTransport((open) => openedTransports(open, row, found));
        return false;
      }),
    // Without an open panel this stays null, so a late choice does not open one.
    selectTransports: (selected: readonly string[]) => setTransport((open) => open && { ...open, selected }),
    saveTransports: ({ row, version, selected }: TransportMatching) =>
      act(async () => {
        // One transport goes as a single number, several as a list in the order chosen: ['A']
        // becomes transportNumber 'A', ['A', 'B'] becomes transportNumbers. An empty choice goes
        // as an empty list.
        const numbers = selected.length === 1 ? { transportNumber: selected[0] } : { transportNumbers: selected };
        await call({ action: 'billing_match_transport', id: row.jobId, jobVersion: version, ...numbers });
        setTransport(null);
        setNotice('Перевозки сопоставлены');
      }),
    // Drops the selection too: the next search starts from the transports that the row itself
    // names.
    closeTransports: () => setTransport(null),

    invoice,
    findInvoices: (row: BillingJournalRow) =>
      act(async () => {
        const invoices = readInvoiceCandidates(await call({ action: 'billing_invoice_candidates', id: row.jobId }));
        setInvoice({ row, invoices, chosen: matchedInvoice(invoices, row) });
        return false;
      }),
    chooseInvoice: (chosen: number) => setInvoice((open) => open && { ...open, chosen }),
    saveInvoice: (row: BillingJournalRow, { number, date, inn }: InvoiceCandidate) =>
      act(async () => {
        // The panel holds the row from when it was opened. The journal may have been reloaded
        // since, so the version is taken from the row as it is known now.
        const { jobId: id, version } = current(row);
        const chosen = { invoiceNumber: number, invoiceDate: date, invoiceInn: inn };
        await call({ action: 'billing_match_invoice', id, version, ...chosen });
        setInvoice(null);
        setNotice('Счёт сопоставлен');
      }),
    closeInvoices: () => setInvoice(null),

    diagnosed,
    diagnose: (row: BillingJournalRow) =>
      act(async () => {
        // The argument waits for the answer first, so an earlier record stays on the screen until
        // the new one is complete.
        setDiagnosed({
          row,
          attempts: readBillingAttempts(await call({ action: 'billing_diagnostics', id: row.jobId })),
        });
        return false;
      }),
    closeDiagnostics: () => setDiagnosed(null),
  };
}
