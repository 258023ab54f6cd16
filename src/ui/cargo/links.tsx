/*
 * Shows the numbers of shipments, invoices, acts and orders as buttons that open the thing they
 * name. The exported components settle two things, the text to show and a callback with its
 * argument already bound, and NumberLink draws the result. Invoices and acts take one more step
 * through DocumentLink, which decides which record the callback gets. A missing callback is the
 * signal for plain text, so the choice between button and text is made in one place.
 */
import type { CSSProperties } from 'react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { asText, firstText, type WireRecord } from '@/lib/wire/record';
import styles from './links.module.css';

interface LinkLook {
  className?: string;
  style?: CSSProperties;
  title?: string;
}

interface CargoNumberLinkProps extends LinkLook {
  number: unknown;
  /** Gets the number as it is stored, zeros and "0000-" included. */
  onOpen?: (number: string) => void;
}

export function CargoNumberLink({
  number,
  onOpen,
  title = 'Открыть карточку перевозки',
  ...look
}: CargoNumberLinkProps) {
  // The stored text feeds the callback and its formatted form goes to the screen, so a handler can
  // look the shipment up by the value it receives.
  const stored = asText(number);
  // An empty number leaves this undefined even when a handler was given, and the link becomes
  // plain text.
  const open = onOpen && stored ? () => onOpen(stored) : undefined;
  return <NumberLink shown={formatCargoNumber(stored)} title={title} onOpen={open} {...look} />;
}

interface InvoiceLinkProps extends LinkLook {
  number?: unknown;
  invoice?: WireRecord | null;
  onOpen?: (invoice: WireRecord) => void;
}

export function InvoiceLink({ number, invoice, onOpen, title = 'Открыть счёт', ...look }: InvoiceLinkProps) {
  return <DocumentLink number={number} document={invoice} onOpen={onOpen} title={title} {...look} />;
}

interface ActLinkProps extends LinkLook {
  number?: unknown;
  act?: WireRecord | null;
  onOpen?: (act: WireRecord) => void;
}

export function ActLink({ number, act, onOpen, title = 'Открыть УПД', ...look }: ActLinkProps) {
  return <DocumentLink number={number} document={act} onOpen={onOpen} title={title} {...look} />;
}

interface DocumentLinkProps extends LinkLook {
  number: unknown;
  document: WireRecord | null | undefined;
  onOpen: ((document: WireRecord) => void) | undefined;
}

/** Opens the record, or one with the number alone when no more is known. */
function DocumentLink({ number, document, onOpen, ...look }: DocumentLinkProps) {
  // The number passed in wins; the record's own fields are read when that one is empty.
  const stored = asText(number) || (document ? firstText(document, ['Number', 'number']) : '');
  // A given record is opened as it is, even if it has no number. With number "15" and no record
  // the target is { Number: "15" }; with neither it is null and nothing can be opened.
  const target = document ?? (stored ? { Number: stored } : null);
  const open = onOpen && target ? () => onOpen(target) : undefined;
  return <NumberLink shown={formatCargoNumber(stored)} onOpen={open} {...look} />;
}

interface OrderLinkProps extends LinkLook {
  number: string;
  onOpen?: (number: string) => void;
}

/** An order's number stands as it was typed. */
export function OrderLink({ number, onOpen, title = 'Открыть заявку', ...look }: OrderLinkProps) {
  const open = onOpen && number ? () => onOpen(number) : undefined;
  return <NumberLink shown={number} title={title} onOpen={open} {...look} />;
}

interface NumberLinkProps extends LinkLook {
  shown: string;
  onOpen: (() => void) | undefined;
}

/** A number that opens its card from within a pressable row; plain text when there is nothing to open. */
function NumberLink({ shown, onOpen, className = '', style, title }: NumberLinkProps) {
  // The title is dropped here, since it promises an opening that this text cannot do.
  if (!onOpen) {
    return (
      <span className={className} style={style}>
        {shown}
      </span>
    );
  }
  return (
    <button
      type="button"
      className={`${styles.link} ${className}`}
      style={style}
      title={title}
      onClick={(event) => {
        // Without this the click would bubble up to the row around the button and trigger its
        // press as well.
        event.stopPropagation();
        onOpen();
      }}
    >
      {shown}
    </button>
  );
}
