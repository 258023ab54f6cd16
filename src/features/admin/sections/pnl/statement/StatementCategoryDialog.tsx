/*
 * Shows a form, filled in from one counterparty of a statement, that creates an article of costs
 * and can book the amount as well. Edits are merged into one form object, and submitting passes
 * the period check before the request runs through useAction. While it runs, the fields and
 * buttons are held; a failure appears under the fields and leaves what was typed in place.
 */
import { Button, NativeSelect, Textarea, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import type { Load } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { BusyFields } from '@/ui/forms/BusyFields';
import { CheckBox } from '@/ui/forms/CheckBox';
import { FormError } from '@/ui/forms/FormError';
import { MonthField } from '@/ui/forms/MonthField';
import { NumberField } from '@/ui/forms/NumberField';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { BusyButton } from '../../../controls/BusyButton';
import { Hint } from '../../../controls/Hint';
import { PNL_DATA } from '../../../pnl/pnlClient';
import { COST_TYPES, type Subdivision } from '../../../pnl/pnlModel';
import { mayBookIn } from '../mayBookIn';
import { formatRubPnl } from '../pnlFormat';
import { createCategoryFromStatement, type StatementCounterpartyRow, type StatementMonth } from './statement';
import styles from './statement.module.css';

interface StatementCategoryDialogProps {
  adminToken: string;
  row: StatementCounterpartyRow;
  /** Of the statement. */
  month: StatementMonth;
  /** The same as "YYYY-MM". */
  monthKey: string;
  /**
   * May still be loading or have failed while the dialog is open; a failure is shown beside the
   * choice with a way to reload.
   */
  subdivisions: Load<readonly Subdivision[]>;
  /**
   * Called after the request has been accepted. The dialog does not close itself then, so the
   * caller has to take it away.
   */
  onCreated: () => void;
  onClose: () => void;
}

/** Makes an article of costs of a counterparty, and, if wanted, a cost of what it was paid. */
export function StatementCategoryDialog(props: StatementCategoryDialogProps) {
  const { adminToken, row, month, monthKey, subdivisions, onCreated, onClose } = props;
  // These starting values are read on the first render. Another row or month passed to a dialog
  // that is already mounted would not refill the fields.
  const [form, setForm] = useState({
    name: row.counterparty,
    subdivisionId: '',
    type: 'OPEX',
    amount: row.totalAmount,
    comment: '',
    expensePeriod: monthKey,
  });
  const [saveExpense, setSaveExpense] = useState(true);
  const { busyKey, error, run } = useAction();
  const busy = busyKey !== null;
  // Merges into the latest state, so two changes made before the next render do not undo each
  // other.
  const change = (changes: Partial<typeof form>) => setForm((old) => ({ ...old, ...changes }));
  // Worked out on each render, not stored, because the list may arrive after the dialog has
  // opened. Until the user picks one, the first subdivision counts as chosen; with no list this is
  // "", which keeps the submit button disabled.
  const subdivisionId = form.subdivisionId || (subdivisions.data?.[0]?.id ?? '');

  const create = async () => {
    const comment = form.comment.trim();
    // The entries after the two spreads replace the raw form values. A name of spaces falls back
    // to the counterparty, and an empty comment becomes undefined. The month and year stay those
    // of the statement, even when expensePeriod is another month.
    await createCategoryFromStatement(adminToken, {
      ...month,
      ...form,
      counterparty: row.counterparty,
      name: form.name.trim() || row.counterparty,
      subdivisionId,
      comment: comment || undefined,
      saveExpense,
    });
    onCreated();
  };
  const submit = (event: FormEvent) => {
    // Keeps the browser from sending the form itself and reloading the page.
    event.preventDefault();
    // The period matters to the books when a cost is recorded, so the question is skipped
    // otherwise. A refusal leaves the form open and sends nothing.
    if (saveExpense && !mayBookIn(form.expensePeriod)) return;
    // PNL_DATA is also the key under which useStatement watches for changes.
    void run('create', create, 'Ошибка', PNL_DATA);
  };
  // The submit button asks for a period of the form "YYYY-MM" even when no cost is to be recorded.
  return (
    <ModalDialog title="Создать статью расхода" onClose={onClose} busy={busy} className={styles.dialog}>
      <DialogHead title="Создать статью расхода" onClose={onClose} />
      <p>
        Контрагент: <b>{row.counterparty}</b>
      </p>
      <Hint>
        ({row.count} операций, сумма: {formatRubPnl(row.totalAmount)})
      </Hint>
      <form className={styles.form} onSubmit={submit}>
        <BusyFields className={styles.fields} busy={busy}>
          <NumberField label="Сумма (₽)" value={Math.max(0, form.amount)} onChange={(amount) => change({ amount })} />
          <TextInput
            label="Название статьи"
            value={form.name}
            onChange={(event) => change({ name: event.currentTarget.value })}
          />
          <NativeSelect
            label="Подразделение"
            data={(subdivisions.data ?? []).map(({ id, name }) => ({ value: id, label: name }))}
            value={subdivisionId}
            onChange={(event) => change({ subdivisionId: event.currentTarget.value })}
          />
          {subdivisions.error && <InlineErrorAlert message={subdivisions.error} onRetry={subdivisions.reload} />}
          <NativeSelect
            label="Тип расхода"
            data={[...COST_TYPES]}
            value={form.type}
            onChange={(event) => change({ type: event.currentTarget.value })}
          />
          <MonthField
            label="Период учёта"
            value={form.expensePeriod}
            onChange={(expensePeriod) => change({ expensePeriod })}
          />
          <Textarea
            label="Комментарий"
            rows={2}
            value={form.comment}
            onChange={(event) => change({ comment: event.currentTarget.value })}
          />
          <CheckBox checked={saveExpense} onChange={setSaveExpense}>
            Записать сумму {form.amount > 0 && `${formatRubPnl(form.amount)} `}в расходы за период{' '}
            {form.expensePeriod || monthKey}
          </CheckBox>
        </BusyFields>
        <FormError>{error}</FormError>
        <div className={styles.answers}>
          <BusyButton
            type="submit"
            busy={busy}
            busyText="Сохранение..."
            disabled={!subdivisionId || !/^\d{4}-\d{2}$/.test(form.expensePeriod)}
          >
            Создать
          </BusyButton>
          <Button variant="default" disabled={busy} onClick={onClose}>
            Отмена
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}
