/*
 * Small pieces that the document cards have in common: status, amount, customer, date to pay by
 * and interchange badges. They keep no state and load nothing, and draw what the card hands them.
 */
import { EDO_DOC_TYPES, edoStatusForDoc } from '@/lib/documents/edoStatus';
import { lowerFirst } from '@/lib/format/names';
import { paymentBadgeColors } from '@/lib/payments/paymentText';
import type { WireRecord } from '@/lib/wire/record';
import { AppBadge } from '@/ui/AppBadge';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { EdoDocBadge, EdoPartnerBadge } from '@/ui/documents/EdoBadges';
import styles from './cardParts.module.css';
import type { InvoiceFacts } from './documentFacts';

/**
 * The color is looked up by the status as given, and just the label has its first letter lowered:
 * "Не оплачен" reads "не оплачен". An empty status draws no badge.
 */
export function InvoiceStatusBadge({ status }: { status: string }) {
  if (!status) return null;
  return (
    <AppBadge tone={paymentBadgeColors(status)} className={styles.status}>
      {lowerFirst(status)}
    </AppBadge>
  );
}

/**
 * Takes finished text, so the caller formats the amount first.
 */
export function CardAmount({ children }: { children: string }) {
  return <span className={styles.amount}>{children}</span>;
}

interface CardCustomerProps {
  name: string;
  /** The customer takes part in the electronic document interchange. */
  isEdoPartner?: boolean;
}

export function CardCustomer({ name, isEdoPartner = false }: CardCustomerProps) {
  return (
    <>
      <span className={styles.customer} title={name}>
        {name || '—'}
      </span>
      {isEdoPartner && <EdoPartnerBadge />}
    </>
  );
}

/**
 * Without a date the value itself is returned, and React draws nothing for undefined or "".
 */
export function PayTill({ payTill, payTillColor }: Pick<InvoiceFacts, 'payTill' | 'payTillColor'>) {
  return (
    payTill && (
      <span className={styles.payTill}>
        Оплата до: <DateWithWeekday value={payTill} style={{ color: payTillColor }} />
      </span>
    )
  );
}

/** How the recipient answered each of the four documents that an invoice row reports. */
export function EdoDocBadges({ row }: { row: WireRecord }) {
  // One row answers for every type in EDO_DOC_TYPES, in the order of that list.
  return (
    <span className={styles.edo}>
      {EDO_DOC_TYPES.map((type) => (
        <EdoDocBadge key={type} info={edoStatusForDoc(row, type)} docLabel={type} compact />
      ))}
    </span>
  );
}
