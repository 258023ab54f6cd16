/*
 * Lets the user pick one invoice for a pickup, open it for a look and save it as the match. The
 * panel keeps no state: the chosen place comes in as a prop, a new choice goes out through
 * onChoose, and the invoice found at that place decides whether the open and save buttons appear.
 * Saving hands out the candidate itself and not its place.
 */
import { NativeSelect } from '@mantine/core';
import { formatRub } from '@/lib/format/money';
import type { WireRecord } from '@/lib/wire/record';
import { FieldHint } from '../editor/fields';
import { BillingPanel } from './BillingPanel';
import type { BillingJournalRow } from './billingRows';
import { DeskButton } from './DeskButton';
import type { InvoiceCandidate } from './matching';

interface InvoiceMatchingPanelProps {
  row: BillingJournalRow;
  invoices: readonly InvoiceCandidate[];
  /** A place in the list, or -1. */
  chosen: number;
  busy: boolean;
  /**
   * Gets -1 when the user goes back to the first entry, since the option values are places written
   * as text and turned into numbers again.
   */
  onChoose: (place: number) => void;
  onSave: (invoice: InvoiceCandidate) => void;
  onOpenInvoice: (invoice: WireRecord) => void;
  onClose: () => void;
}

/** Ties a pickup to an invoice that the accounting system has already. */
export function InvoiceMatchingPanel(props: InvoiceMatchingPanelProps) {
  const { row, invoices, busy, onChoose, onSave, onOpenInvoice, onClose } = props;
  const { invoiceNumber, jobNumber, customer } = row;
  // Place -1 reads past the array and gives undefined, which hides both invoice buttons and the
  // description.
  const invoice = invoices[props.chosen];
  return (
    <BillingPanel
      label="Сопоставить счёт"
      title={`${invoiceNumber ? 'Изменить сопоставление счёта' : 'Сопоставить счёт'} · ${jobNumber}`}
      busy={busy}
      onClose={onClose}
      buttons={
        invoice && (
          <>
            <DeskButton
              off={false}
              onPress={() =>
                onOpenInvoice({
                  Number: invoice.number,
                  Customer: invoice.customer || customer,
                  _invoiceReferenceDate: invoice.date,
                })
              }
            >
              Открыть счёт
            </DeskButton>
            <DeskButton variant="filled" off={busy} onPress={() => onSave(invoice)}>
              Сопоставить
            </DeskButton>
          </>
        )
      }
    >
      {invoiceNumber && <p>Сейчас сопоставлен счёт № {invoiceNumber}. Выберите другой счёт для замены.</p>}
      <FieldHint>Все счета этого заказчика из журнала. Проверьте выбранный документ перед сопоставлением.</FieldHint>
      {invoices.length > 0 ? (
        <NativeSelect
          label="Счёт"
          disabled={busy}
          value={String(props.chosen)}
          data={[
            { value: '-1', label: 'Выберите счёт' },
            ...invoices.map((candidate, place) => ({ value: String(place), label: invoiceLine(candidate) })),
          ]}
          onChange={(event) => onChoose(Number(event.currentTarget.value))}
        />
      ) : (
        <p>В журнале пока нет счетов этого заказчика.</p>
      )}
      {invoice?.description && <p>{invoice.description}</p>}
    </BillingPanel>
  );
}

/**
 * Every part keeps its position, with words for what is missing. Number 52 of 2026-03-01 with no
 * customer, amount or transports gives "№ 52 от 2026-03-01 · Заказчик не указан · Сумма не указана
 * · Перевозка: не указана". An amount of 0 is known and goes through formatRub.
 */
function invoiceLine({ number, date, customer, amount, transportNumbers }: InvoiceCandidate): string {
  return [
    `№ ${number} от ${date}`,
    customer || 'Заказчик не указан',
    amount === null ? 'Сумма не указана' : formatRub(amount),
    `Перевозка: ${transportNumbers.join(', ') || 'не указана'}`,
  ].join(' · ');
}
