import { Button, NativeSelect } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { formatPrice } from '@/lib/calculator/price';
import { CALC_REQUEST_STATUSES, type CalcDraft, type CalcRequestStatus } from '@/lib/calculator/records';
import { transportModeLabel } from '@/lib/calculator/transportModes';
import { formatVatIncludedLine } from '@/lib/calculator/vat';
import { formatDateTime } from '@/lib/dates/format';
import { isEmail } from '@/lib/format/email';
import { lowerFirst } from '@/lib/format/names';
import { journalRouteLabel, journalRowPoint } from '@/lib/orders/journalRows';
import { orderTableRows } from '@/lib/orders/orderRows';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import { CallLink } from '@/ui/CallLink';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { FormError } from '@/ui/forms/FormError';
import { IconButton } from '@/ui/IconButton';
import { OrderJournalTable } from '@/ui/orders/OrderJournalTable';
import styles from './CalcRequestCard.module.css';

const STATUSES: Record<CalcRequestStatus, { label: string; tone: BadgeTone }> = {
  draft: { label: 'Черновик', tone: 'neutral' },
  new: { label: 'Новая', tone: 'info' },
  awaiting_call: { label: 'Ждёт звонка', tone: 'warning' },
  agreed: { label: 'Согласована', tone: 'success' },
  rejected: { label: 'Отклонена', tone: 'danger' },
  submitted: { label: 'Отправлена в 1С', tone: 'success' },
};

const STATUS_CHOICES = CALC_REQUEST_STATUSES.map((value) => ({ value, label: STATUSES[value].label }));

interface CalcRequestCardProps {
  request: CalcDraft;
  busy: boolean;
  /** What came of the last action on this request. */
  message: string;
  error: string | null;
  /** Absent for somebody else's request. */
  onOpen?: () => void;
  onRemove: () => void;
  /** What only managers do. */
  manager?: { onStatus: (status: CalcRequestStatus) => void; onSubmit: () => void };
}

export function CalcRequestCard({ request, busy, message, error, onOpen, onRemove, manager }: CalcRequestCardProps) {
  const { title, status, nomerZayavki, formState, quoteResult, updatedAt } = request;
  const form = isRecord(formState) ? formState : {};
  const mode = asText(form.mainlineMode);
  return (
    <article className={`q-card ${styles.card}`}>
      <div className={styles.head}>
        <h2>{title}</h2>
        {!manager && <AppBadge tone={STATUSES[status].tone}>{lowerFirst(STATUSES[status].label)}</AppBadge>}
        <IconButton title="Удалить" disabled={busy} data-one-press onClick={onRemove}>
          <IconTrash size={20} stroke={1.75} />
        </IconButton>
      </div>
      <p className={styles.facts}>
        {nomerZayavki && <b>№ {nomerZayavki}</b>}
        {mode && <span>{transportModeLabel(mode)}</span>}
        <time>{formatDateTime(updatedAt)}</time>
        {manager && <Requester login={request.loginKey} form={form} />}
      </p>
      {quoteResult && (
        <p>
          <b className={styles.total}>{formatPrice(quoteResult.totalRub)}</b>{' '}
          <span className={styles.vat}>{formatVatIncludedLine(quoteResult.totalRub)}</span>
        </p>
      )}
      {isRecord(request.documentsOrderJournal) && <PlacedOrder order={request.documentsOrderJournal} />}
      <div className={styles.actions}>
        {manager && (
          <NativeSelect
            className={styles.status}
            aria-label="Статус заявки"
            data={STATUS_CHOICES}
            value={status}
            disabled={busy}
            onChange={(event) => {
              const chosen = CALC_REQUEST_STATUSES.find((known) => known === event.currentTarget.value);
              if (chosen) manager.onStatus(chosen);
            }}
          />
        )}
        {manager && (
          <Button variant="default" disabled={busy || status === 'submitted'} data-one-press onClick={manager.onSubmit}>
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

/** The order as the journal shows it. */
function PlacedOrder({ order }: { order: WireRecord }) {
  const route = journalRouteLabel(order, journalRowPoint(order, 'from'), journalRowPoint(order, 'to'));
  return (
    <>
      <RouteLabelBadge route={route} className={styles.route} />
      <OrderJournalTable {...orderTableRows(order)} />
    </>
  );
}

/** Behind a question mark a link may name further recipients. */
const isPlainAddress = (email: string): boolean => isEmail(email) && !email.includes('?');

/** Whom to call: a guest has no login, but left a phone number and an e-mail address with the request. */
function Requester({ login, form }: { login: string; form: WireRecord }) {
  const phone = asText(form.guestContactPhone);
  const email = asText(form.guestContactEmail);
  if (!phone && !email) return <span>{login}</span>;
  return (
    <>
      <CallLink phone={phone} />
      {isPlainAddress(email) ? <a href={`mailto:${email}`}>{email}</a> : <span>{email}</span>}
    </>
  );
}
