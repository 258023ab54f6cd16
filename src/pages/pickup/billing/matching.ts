import type { BillingJournalRow } from './billingRows';

/** A transport of the accounting system that may carry the pickup's cargo. */
export interface TransportCandidate {
  number: string;
  /** With or without a time. */
  date: string;
  sender: string;
  receiver: string;
  orderNumber: string;
  places: number | null;
  weight: number | null;
  volume: number | null;
}

export interface InvoiceCandidate {
  number: string;
  date: string;
  inn: string;
  customer: string;
  amount: number | null;
  transportNumbers: readonly string[];
  description: string;
}

/** One request to the accounting system, as it went out. */
export interface BillingAttempt {
  id: string;
  method: string;
  createdAt: string;
  error: string;
  /** Old attempts were kept without them. */
  diagnostics: { status: number | null; elapsedMs: number | null; curl: string; response: string } | null;
}

/** The open choice of a pickup's transports. */
export interface TransportMatching {
  row: BillingJournalRow;
  /** The job's version that came with the candidates. */
  version: unknown;
  candidates: readonly TransportCandidate[];
  /** The first one carries the invoice. */
  selected: readonly string[];
}

function initialTransports({ matchedTransportNumbers, source }: BillingJournalRow): readonly string[] {
  if (matchedTransportNumbers.length > 0) return matchedTransportNumbers;
  if (source.transportNumbers.length > 0) return source.transportNumbers;
  return source.transportNumber ? [source.transportNumber] : [];
}

/** After a search in the panel what was chosen there stays, and stays in sight. */
export function openedTransports(
  open: TransportMatching | null,
  row: BillingJournalRow,
  { version, candidates }: Pick<TransportMatching, 'version' | 'candidates'>,
): TransportMatching {
  if (open?.row.jobId !== row.jobId) return { row, version, candidates, selected: initialTransports(row) };
  const { selected } = open;
  const kept = open.candidates.filter(({ number }) => selected.includes(number));
  // A map keeps the first place of a number and takes its last record: the fresh one.
  const byNumber = new Map([...kept, ...candidates].map((transport) => [transport.number, transport]));
  return { row, version, candidates: [...byNumber.values()], selected };
}

/** Of several invoices of one number, the one of the row's own date; -1 for none. */
export function matchedInvoice(invoices: readonly InvoiceCandidate[], row: BillingJournalRow): number {
  const wantedDate = row.invoiceReferenceDate || row.date;
  return invoices.findIndex(({ number, date }) => number === row.invoiceNumber && date === wantedDate);
}
