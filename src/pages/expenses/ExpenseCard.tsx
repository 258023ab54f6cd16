import { Button } from '@mantine/core';
import { formatShortDateTime } from '@/lib/dates/format';
import { type ExpenseRequest, expenseFileNames, expenseStatusBadge, expenseTitle } from '@/lib/expenses/expenseRequest';
import { formatRub } from '@/lib/format/money';
import { AppBadge } from '@/ui/AppBadge';
import styles from './expenses.module.css';

interface ExpenseCardProps {
  request: ExpenseRequest;
  busy: boolean;
  onEdit: () => void;
  onSend: () => void;
  onWithdraw: () => void;
}

export function ExpenseCard({ request, busy, onEdit, onSend, onWithdraw }: ExpenseCardProps) {
  const { status, categoryName, amount, vatRate, comment, rejectionReason, createdAt } = request;
  const { label, tone } = expenseStatusBadge(status);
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
          <Button disabled={busy} onClick={onSend}>
            На согласование
          </Button>
          <Button variant="default" disabled={busy} onClick={onEdit}>
            Изменить
          </Button>
        </div>
      )}
      {status === 'pending_approval' && (
        <div className={styles.actions}>
          <Button variant="default" disabled={busy} onClick={onWithdraw}>
            Отозвать
          </Button>
        </div>
      )}
    </article>
  );
}
