/*
 * Shows one expense request as a card: title, date, status badge, money, notes and file names,
 * then the buttons its status allows. A draft can be sent or edited, a pending request withdrawn,
 * a rejected one filed again; any other status gets no buttons. Sending, editing and filing again
 * are handed straight to the page, while withdrawing runs here, so its failure appears at the foot
 * of the card.
 */
import { Button } from '@mantine/core';
import { useAction } from '@/lib/async/useAction';
import { formatShortDateTime } from '@/lib/dates/format';
import { type ExpenseRequest, expenseFileNames, expenseStatusBadge, expenseTitle } from '@/lib/expenses/expenseRequest';
import { formatRub } from '@/lib/format/money';
import { AppBadge } from '@/ui/AppBadge';
import { FormError } from '@/ui/forms/FormError';
import styles from './expenses.module.css';

interface ExpenseCardProps {
  request: ExpenseRequest;
  /** It may have changed: nobody should act on this copy. */
  reloading: boolean;
  /**
   * These open something on the page and return at once. Withdrawing alone returns a promise,
   * which the card waits for.
   */
  onEdit: () => void;
  onSend: () => void;
  onWithdraw: () => Promise<void>;
  onFileAgain: () => void;
}

export function ExpenseCard(props: ExpenseCardProps) {
  const { request, reloading, onEdit, onSend, onWithdraw, onFileAgain } = props;
  // A rate of 0 or a missing one reads as "без НДС"; 20 reads as "НДС 20%".
  const { status, categoryName, amount, vatRate, comment, rejectionReason, createdAt } = request;
  const { label, tone } = expenseStatusBadge(status);
  const { busyKey, error, run } = useAction();
  // Locks the buttons during the card's own withdrawal and also while the list reloads, when the
  // status that chose them may be out of date.
  const busy = busyKey !== null || reloading;
  const files = expenseFileNames(request);
  return (
    <article className={`q-card ${styles.card}`} aria-label={`Заявка ${expenseTitle(request)}`}>
      <div className={styles.head}>
        <b>{expenseTitle(request)}</b>
        <span>{formatShortDateTime(createdAt)}</span>
        <AppBadge tone={tone}>{label}</AppBadge>
      </div>
      <div className={styles.head}>
        <span>{categoryName || 'Статья не выбрана'}</span>
        <b>{formatRub(amount)}</b>
        <span>{vatRate ? `НДС ${vatRate}%` : 'без НДС'}</span>
      </div>
      {comment && <p>{comment}</p>}
      {rejectionReason && <p className={styles.refusal}>Причина отказа: {rejectionReason}</p>}
      {files.length > 0 && <p>Файлы: {files.join(', ')}</p>}
      {status === 'draft' && (
        <div className={styles.actions}>
          <Button disabled={busy} data-one-press onClick={onSend}>
            На согласование
          </Button>
          <Button variant="default" disabled={busy} onClick={onEdit}>
            Изменить
          </Button>
        </div>
      )}
      {status === 'pending_approval' && (
        <div className={styles.actions}>
          <Button variant="default" disabled={busy} data-one-press onClick={() => void run('withdraw', onWithdraw)}>
            Отозвать
          </Button>
        </div>
      )}
      {status === 'rejected' && (
        <div className={styles.actions}>
          <Button variant="default" disabled={busy} onClick={onFileAgain}>
            Подать заново
          </Button>
        </div>
      )}
      <FormError>{error}</FormError>
    </article>
  );
}
