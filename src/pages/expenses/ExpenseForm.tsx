/*
 * Edits a new or existing draft in a dialog and stores it, either to close afterwards or to go on
 * to sending. What is typed lives in a local draft; on saving it is checked, merged into the whole
 * request and handed to the page's save. The categories on offer follow the department and
 * transport type of that draft, and a list that lacks the chosen category clears it. Text fields
 * for department and employee suggest what earlier requests contained.
 */
import { Button, TextInput } from '@mantine/core';
import { useId, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { useDebouncedValue } from '@/lib/async/useDebouncedValue';
import { fetchExpenseCategories } from '@/lib/expenses/expenseApi';
import type { ExpenseRequest } from '@/lib/expenses/expenseRequest';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { ExpenseFields } from '@/ui/expenses/ExpenseFields';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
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
  /**
   * Has to reject when storing fails: that keeps the form open with what was typed.
   */
  save: (request: ExpenseRequest) => Promise<void>;
  onClose: () => void;
  /** The draft is kept; now it is to be sent. */
  onSend: (request: ExpenseRequest) => void;
}

export function ExpenseForm({ auth, request, isNew, earlier, save, onClose, onSend }: ExpenseFormProps) {
  // Read from the request once, when the form opens; a later change of the prop does not reach it.
  // The amount becomes text with a comma, so 1250.5 is edited as "1250,5" and turned back into a
  // number on saving.
  const [draft, setDraft] = useState(() => draftOf(request));
  const [isDirty, setDirty] = useState(false);
  const { busyKey, error, run } = useAction();
  const busy = busyKey !== null;
  // Merges into the latest draft, so two changes made before the next render both survive. It also
  // marks the form dirty, which the close guard needs to know.
  const change = (fields: Partial<ExpenseDraft>) => {
    setDraft((old) => ({ ...old, ...fields }));
    setDirty(true);
  };
  // A cleared category is an empty id, which the check before saving refuses, so another one has
  // to be chosen first.
  const categories = useCategories(request, draft, () => change({ categoryId: '' }));

  // Both buttons save through here and differ only in what follows: closing, or the sending dialog
  // with the request as stored. That step comes after the save, so a failure leaves the form where
  // it is.
  const keep = (next: (kept: ExpenseRequest) => void) =>
    run('keep', async () => {
      // Thrown rather than returned, so a missing value appears in the same error line as a failed
      // save.
      const missing = expenseFault(draft);
      if (missing) throw new Error(missing);
      // With no list loaded, the request keeps the category name it came with.
      const kept = withDraft(request, draft, categories.list ?? []);
      await save(kept);
      next(kept);
    });
  const title = isNew ? 'Новая заявка на расход' : 'Изменить заявку';
  // Guards the closing asked for by the user. After a successful save the plain onClose is called
  // instead, as nothing is left to lose.
  const close = useCloseGuard(onClose, isDirty, busy);
  return (
    <ModalDialog title={title} busy={busy} onClose={close}>
      <DialogHead title={title} onClose={close} />
      <form
        className={styles.form}
        onSubmit={(event) => {
          event.preventDefault();
          void keep(onClose);
        }}
      >
        <BusyFields busy={busy}>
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
        </BusyFields>
        <FormError>{error}</FormError>
        <div className={styles.actions}>
          <Button type="submit" variant="default" disabled={busy}>
            {busy ? 'Сохранение…' : 'Сохранить черновик'}
          </Button>
          <Button disabled={busy} data-one-press onClick={() => void keep(onSend)}>
            На согласование
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}

const TYPING_PAUSE_MS = 400;

/** What the department may spend on. A chosen category that its list lacks is given up, none is chosen unasked. */
function useCategories(request: ExpenseRequest, draft: ExpenseDraft, clear: () => void) {
  const { transportType, categoryId } = draft;
  // Half a name is no department, and would cost the choice.
  const department = useDebouncedValue(draft.department.trim(), TYPING_PAUSE_MS);
  // An empty department is left out of the query altogether instead of being sent as an empty
  // string.
  const query = { ...(department && { department }), transportType };
  const { data, loading, error, reload } = useLatestLoad(
    () => fetchExpenseCategories(query),
    [department, transportType],
    [],
  );
  // The list can be judged only if it answers the department now in the field. During the typing
  // pause, a load or after an error, a category missing from it proves nothing, so the choice
  // stays.
  const isSettled = data !== null && !loading && !error && department === draft.department.trim();
  // This sets state of the component that is rendering, which React allows if it comes to an end:
  // the next pass finds an empty categoryId and skips the call.
  if (isSettled && categoryId && !data.some(({ id }) => id === categoryId)) clear();
  // Until the first list is there, the request's own category can be told by its name.
  const own = request.categoryId ? [{ id: request.categoryId, name: request.categoryName }] : null;
  const note = error && <InlineErrorAlert message={error} retryText="Повторить" onRetry={reload} />;
  return { list: data ?? own, note };
}

interface KnownTextProps {
  label: string;
  value: string;
  /** On offer; anything else may be typed. */
  known: readonly string[];
  onChange: (text: string) => void;
}

function KnownText({ label, value, known, onChange }: KnownTextProps) {
  // Two of these fields stand in one form, so each needs its own id to tie the input to its own
  // suggestions.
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
