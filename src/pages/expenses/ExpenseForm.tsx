import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useId, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { fetchExpenseCategories } from '@/lib/expenses/expenseApi';
import type { ExpenseRequest } from '@/lib/expenses/expenseRequest';
import { confirmCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { DialogHead } from '@/ui/DialogHead';
import { ExpenseFields } from '@/ui/expenses/ExpenseFields';
import { FormError } from '@/ui/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { ModalDialog } from '@/ui/ModalDialog';
import { draftOf, type ExpenseDraft, earlierValues, expenseFault, withDraft } from './expenseForm';
import styles from './expenses.module.css';
import { SupplierField } from './SupplierField';

interface ExpenseFormProps {
  auth: AuthRecord;
  /** A draft, or a new one. */
  request: ExpenseRequest;
  isNew: boolean;
  /** Their values are on offer. */
  earlier: readonly ExpenseRequest[];
  busy: boolean;
  error: string | null;
  save: (request: ExpenseRequest) => Promise<boolean>;
  onClose: () => void;
  /** The draft is kept; now it is to be sent. */
  onSend: (request: ExpenseRequest) => void;
}

export function ExpenseForm({ auth, request, isNew, earlier, busy, error, save, onClose, onSend }: ExpenseFormProps) {
  const [draft, setDraft] = useState(() => draftOf(request));
  const [isDirty, setDirty] = useState(false);
  const [fault, setFault] = useState<string | null>(null);
  const change = (fields: Partial<ExpenseDraft>) => {
    setDraft((old) => ({ ...old, ...fields }));
    setDirty(true);
    setFault(null);
  };
  const categories = useCategories(draft, () => change({ categoryId: '' }));

  const keep = async (): Promise<ExpenseRequest | null> => {
    const missing = expenseFault(draft);
    setFault(missing);
    if (missing) return null;
    const kept = withDraft(request, draft, categories.list);
    return (await save(kept)) ? kept : null;
  };
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    if (await keep()) onClose();
  };
  const send = async () => {
    const kept = await keep();
    if (kept) onSend(kept);
  };
  const title = isNew ? 'Новая заявка на расход' : 'Изменить заявку';
  const close = confirmCloseGuard(onClose, isDirty, busy);
  return (
    <ModalDialog title={title} busy={busy} onClose={close}>
      <DialogHead title={title} onClose={close} />
      <form className={styles.form} onSubmit={(event) => void submit(event)}>
        <ExpenseFields
          value={draft}
          onChange={change}
          categories={categories.list}
          categoryNote={categories.note}
          vehicles={earlierValues(earlier, 'vehicleOrEmployee')}
          department={
            <KnownText
              label="Подразделение"
              value={draft.department}
              known={earlierValues(earlier, 'department')}
              onChange={(department) => change({ department })}
            />
          }
          employee={
            <KnownText
              label="Сотрудник"
              value={draft.employeeName}
              known={earlierValues(earlier, 'employeeName')}
              onChange={(employeeName) => change({ employeeName })}
            />
          }
          supplier={<SupplierField auth={auth} {...draft} onChange={change} />}
        />
        <FormError>{fault ?? error}</FormError>
        <div className={styles.actions}>
          <Button type="submit" variant="default" disabled={busy}>
            {busy ? 'Сохранение…' : 'Сохранить черновик'}
          </Button>
          <Button disabled={busy} onClick={() => void send()}>
            На согласование
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}

/** What the department may spend on. A chosen category that its list lacks is given up, none is chosen unasked. */
function useCategories({ department, transportType, categoryId }: ExpenseDraft, clear: () => void) {
  const query = { ...(department && { department }), transportType };
  const load = useLatestLoad(() => fetchExpenseCategories(query), [department, transportType], []);
  const list = load.data ?? [];
  const isSettled = load.data !== null && !load.loading && !load.error;
  if (isSettled && categoryId && !list.some(({ id }) => id === categoryId)) clear();
  const note = load.error && <InlineErrorAlert message={load.error} retryText="Повторить" onRetry={load.reload} />;
  return { list, note };
}

interface KnownTextProps {
  label: string;
  value: string;
  /** On offer; anything else may be typed. */
  known: readonly string[];
  onChange: (text: string) => void;
}

function KnownText({ label, value, known, onChange }: KnownTextProps) {
  const listId = useId();
  return (
    <div>
      <TextInput label={label} list={listId} value={value} onChange={(event) => onChange(event.currentTarget.value)} />
      <datalist id={listId}>
        {known.map((text) => (
          <option key={text}>{text}</option>
        ))}
      </datalist>
    </div>
  );
}
