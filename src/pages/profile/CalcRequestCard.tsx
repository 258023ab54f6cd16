/*
 * Draws one calculator request as a card, for its customer or, if `manager` is given, for a
 * manager. It keeps no state: status, progress and messages come in as props, and each press goes
 * out through a callback, so a change is seen only once the parent passes it back. The status
 * decides what can be done: a live request can be sent by a manager but not removed, any other can
 * be removed but not sent.
 */
import { Button, NativeSelect } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { formatPrice } from '@/lib/calculator/price';
import { CALC_REQUEST_STATUSES, type CalcDraft, type CalcRequestStatus, isLiveRequest } from '@/lib/calculator/records';
import { transportModeLabel } from '@/lib/calculator/transportModes';
import { formatVatIncludedLine } from '@/lib/calculator/vat';
import { rowCustomerName } from '@/lib/cargo/parties';
import { formatDateTime } from '@/lib/dates/format';
import { isEmail } from '@/lib/format/email';
import { lowerFirst, stripCompanyForm } from '@/lib/format/names';
import { orderTableRows } from '@/lib/orders/orderRows';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import { CallLink } from '@/ui/CallLink';
import { FormError } from '@/ui/forms/FormError';
import { IconButton } from '@/ui/IconButton';
import { OrderJournalTable } from '@/ui/orders/OrderJournalTable';
import styles from './CalcRequestCard.module.css';
import { CalcRequestFacts } from './CalcRequestFacts';

/**
 * The record type demands an entry for each status, so a new status does not compile until it has
 * a label and a tone.
 */
const STATUSES: Record<CalcRequestStatus, { label: string; tone: BadgeTone }> = {
  draft: { label: 'Черновик', tone: 'neutral' },
  new: { label: 'Новая', tone: 'info' },
  awaiting_call: { label: 'Ждёт звонка', tone: 'warning' },
  agreed: { label: 'Согласована', tone: 'success' },
  rejected: { label: 'Отклонена', tone: 'danger' },
  submitted: { label: 'Отправлена в 1С', tone: 'success' },
};

/** "submitted" names what was sent; only the button sends it. */
const STATUS_CHOICES = CALC_REQUEST_STATUSES.filter((status) => status !== 'draft').map((value) => {
  // The disabled choice stays in the list because the select must still be able to show it as the
  // value of a request that was sent.
  return { value, label: STATUSES[value].label, disabled: value === 'submitted' };
});

interface CalcRequestCardProps {
  request: CalcDraft;
  /**
   * While true, removing, sending and changing the status are blocked; opening in the calculator
   * is not.
   */
  busy: boolean;
  /** What came of the last action on this request. */
  message: string;
  /**
   * Shown below the card's own message, so a failure is read at the request that it concerns.
   */
  error: string | null;
  /** Absent for somebody else's request. */
  onOpen?: () => void;
  /**
   * Needed for every card, but its button appears only when the request is not live.
   */
  onRemove: () => void;
  /** What managers do with a request. */
  manager?: { onStatus: (status: CalcRequestStatus) => void; onSubmit: () => void };
}

export function CalcRequestCard({ request, busy, message, error, onOpen, onRemove, manager }: CalcRequestCardProps) {
  const { title, status, nomerZayavki, formState, quoteResult, updatedAt } = request;
  // Anything that is no record becomes an empty form: the facts taken from it are left out, and
  // the button that opens the calculator is hidden, as it needs at least one key.
  const form = isRecord(formState) ? formState : {};
  const mode = asText(form.mainlineMode);
  // Null as long as no order belongs to the request; then the order table and the customer's name
  // are left out.
  const order = isRecord(request.documentsOrderJournal) ? request.documentsOrderJournal : null;
  // One flag drives two opposite rules: a rejected request shows the remove button and has sending
  // disabled, an agreed one the other way round.
  const isLive = isLiveRequest(status);
  return (
    <article className={`q-card ${styles.card}`}>
      <div className={styles.head}>
        <h2>{title}</h2>
        {!manager && <AppBadge tone={STATUSES[status].tone}>{lowerFirst(STATUSES[status].label)}</AppBadge>}
        {!isLive && (
          <IconButton title="Удалить" disabled={busy} data-one-press onClick={onRemove}>
            <IconTrash size={20} stroke={1.75} />
          </IconButton>
        )}
      </div>
      <p className={styles.facts}>
        {nomerZayavki && <b>№ {nomerZayavki}</b>}
        {mode && <span>{transportModeLabel(mode)}</span>}
        <time>{formatDateTime(updatedAt)}</time>
        {manager && <Requester login={request.loginKey} form={form} />}
        {manager && order && <span>{stripCompanyForm(rowCustomerName(order))}</span>}
      </p>
      <CalcRequestFacts form={form} order={order} />
      {quoteResult && (
        <p>
          <b className={styles.total}>{formatPrice(quoteResult.totalRub)}</b>{' '}
          <span className={styles.vat}>{formatVatIncludedLine(quoteResult.totalRub)}</span>
        </p>
      )}
      {order && <OrderJournalTable {...orderTableRows(order)} />}
      <div className={styles.actions}>
        {manager && (
          <NativeSelect
            className={styles.status}
            aria-label="Статус заявки"
            data={STATUS_CHOICES}
            value={status}
            disabled={busy || status === 'submitted'}
            onChange={(event) => {
              // The event gives a plain string. Looking it up in the known statuses yields the
              // proper type without a cast, and an unknown value is ignored.
              const chosen = CALC_REQUEST_STATUSES.find((known) => known === event.currentTarget.value);
              // The select is bound to `status`, so it shows the choice only after the parent has
              // handed down the changed request.
              if (chosen) manager.onStatus(chosen);
            }}
          />
        )}
        {manager && (
          <Button variant="default" disabled={busy || !isLive} data-one-press onClick={manager.onSubmit}>
            Отправить в 1С
          </Button>
        )}
        {onOpen && Object.keys(form).length > 0 && (
          <Button variant="default" onClick={onOpen}>
            Открыть в калькуляторе
          </Button>
        )}
      </div>
      {message && <p role="status">{message}</p>}
      <FormError>{error}</FormError>
    </article>
  );
}

/** Behind a question mark a link may name further recipients. */
const isPlainAddress = (email: string): boolean => isEmail(email) && !email.includes('?');

/** Whom to call: a guest has no login, but left a phone number and an e-mail address with the request. */
function Requester({ login, form }: { login: string; form: WireRecord }) {
  const phone = asText(form.guestContactPhone);
  const email = asText(form.guestContactEmail);
  // One of the two contacts is enough to replace the login; the login is the fallback when neither
  // was left.
  if (!phone && !email) return <span>{login}</span>;
  return (
    <>
      <CallLink phone={phone} />
      {isPlainAddress(email) ? <a href={`mailto:${email}`}>{email}</a> : <span>{email}</span>}
    </>
  );
}
