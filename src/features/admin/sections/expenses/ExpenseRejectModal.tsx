/*
 * Asks for the reason of a refusal in a small dialog that names the request, the requester and the
 * sum. The reason lives in this component until the red button hands it to `onReject`; sending it
 * and telling of a failure are left to the parent.
 */
import { Button, Textarea } from '@mantine/core';
import { useState } from 'react';
import { expenseTitle } from '@/lib/expenses/expenseRequest';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import type { AdminExpense } from './adminExpenseApi';
import { roubles } from './expenseFilters';
import styles from './expenses.module.css';

interface ExpenseRejectModalProps {
  request: AdminExpense;
  requesterName: string;
  /** False while a list is on the screen that lacks the request. What was typed waits for it. */
  isListed: boolean;
  onReject: (reason: string) => void;
  onClose: () => void;
}

const TITLE = 'Отказать в заявке';

/** Asks why, and does not wait for the answer to the refusal. */
export function ExpenseRejectModal(props: ExpenseRejectModalProps) {
  const { request, requesterName, isListed, onReject, onClose } = props;
  // Kept above the early return, so the hook runs at every render and the text outlives the time
  // the dialog is hidden.
  const [comment, setComment] = useState('');
  // Spaces and line breaks alone count as no reason and leave the button disabled. The trimmed
  // text is what is handed over, while the field keeps what was typed.
  const reason = comment.trim();
  if (!isListed) return null;
  return (
    <ModalDialog title={TITLE} className={styles.refusal} onClose={onClose}>
      <DialogHead title={TITLE} onClose={onClose} />
      <div className={styles.form}>
        <p>
          {expenseTitle(request)}, {requesterName}, <strong>{roubles(request.amount)}</strong>
        </p>
        <Textarea
          autoFocus
          rows={3}
          aria-label="Причина отказа"
          placeholder="Причина отказа (обязательно)"
          value={comment}
          onChange={(event) => setComment(event.currentTarget.value)}
        />
        <div className={styles.answers}>
          <Button variant="default" onClick={onClose}>
            Отмена
          </Button>
          <Button
            color="red"
            disabled={!reason}
            data-one-press
            onClick={() => {
              // The reason is passed on before the dialog closes, since closing may unmount this
              // component and its text with it.
              onReject(reason);
              onClose();
            }}
          >
            Отказать
          </Button>
        </div>
      </div>
    </ModalDialog>
  );
}
