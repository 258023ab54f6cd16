/*
 * Lets an admin correct an expense request in a dialog. `useExpenseRequestEditor` holds the typed
 * values, the categories and the saving; this component turns them into fields and supplies the
 * choices, which it gathers from the desk's requests and from the staff. Each field reports just
 * its own part through `change`. After a successful save the dialog closes and the desk reloads
 * the request, while a failed one leaves the dialog open with the error.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { distinctSorted } from '@/lib/lists/sorting';
import { ExpenseFields } from '@/ui/expenses/ExpenseFields';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { BusyButton } from '../../controls/BusyButton';
import type { ReportError } from '../../sectionTypes';
import type { Employee } from '../../staff/employee';
import type { AdminExpense } from './adminExpenseApi';
import { expenseFilterOptions } from './expenseFilters';
import styles from './expenses.module.css';
import type { ExpenseDesk } from './useAdminExpenseRequests';
import { useExpenseRequestEditor } from './useExpenseRequestEditor';

interface ExpenseEditModalProps {
  request: AdminExpense;
  /** False while a list is on the screen that lacks the request. What was typed waits for it. */
  isListed: boolean;
  desk: ExpenseDesk;
  employees: readonly Employee[];
  adminToken: string;
  onError: ReportError;
  onClose: () => void;
}

export function ExpenseEditModal(props: ExpenseEditModalProps) {
  const { request, isListed, desk, employees, adminToken, onError, onClose } = props;
  // Has to stand above the early return below. React needs the same hooks at every render, and the
  // editor must go on holding what was typed while the dialog is hidden.
  const editor = useExpenseRequestEditor(request, {
    adminToken,
    onError,
    // The dialog closes at once and does not wait for the reload, whose result belongs to the list
    // behind it.
    onSaved: () => {
      onClose();
      void desk.reloadCorrected(request);
    },
  });
  const { edit, change, saving } = editor;
  // Draws nothing, but the component stays mounted, so the typed values are there when the request
  // is listed again.
  if (!isListed) return null;
  // Follows the number as it now stands in the form. Without one, the last six characters of the
  // id serve: an id ending in `00a1b2c3` gives `#a1b2c3`.
  const title = `Изменить заявку #${edit.docNumber || request.id.slice(-6)}`;
  // The login stands in for an employee without a full name. Namesakes become one choice, because
  // the request holds the name and not an id, and entries with neither name nor login are dropped.
  const names = [...new Set(employees.map(({ full_name, login }) => full_name || login))].filter(Boolean);
  // Departments come from `desk.requests`, while the vehicles below are gathered from
  // `desk.allRequests`.
  const departments = expenseFilterOptions(desk.requests, 'department');
  return (
    <ModalDialog title={title} className={styles.dialog} busy={saving} onClose={onClose}>
      <DialogHead title={title} onClose={onClose} />
      <form
        className={styles.form}
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew, losing
          // what was typed.
          event.preventDefault();
          // Reached by the button and by Enter alike. The button is disabled without a category or
          // while `isCategoryUnsure` is set, and a disabled submit button also keeps Enter from
          // submitting.
          void editor.save();
        }}
      >
        <BusyFields busy={saving}>
          <ExpenseFields
            value={edit}
            onChange={change}
            categories={editor.categories}
            categoryNote={
              editor.categoriesError && (
                <InlineErrorAlert
                  message={editor.categoriesError}
                  retryText="Повторить"
                  onRetry={editor.reloadCategories}
                />
              )
            }
            vehicles={distinctSorted(desk.allRequests.map(({ vehicleOrEmployee }) => vehicleOrEmployee))}
            department={
              <NativeSelect
                label="Подразделение"
                value={edit.department}
                data={withChosen(departments, edit.department)}
                onChange={(event) => change({ department: event.currentTarget.value })}
              />
            }
            employee={
              <NativeSelect
                label="Сотрудник"
                value={edit.employeeName}
                data={[NOBODY, ...withChosen(names, edit.employeeName).filter(({ value }) => value)]}
                onChange={(event) => change({ employeeName: event.currentTarget.value })}
              />
            }
            supplier={
              <div className={styles.supplier}>
                <TextInput
                  label="Поставщик услуг (название)"
                  placeholder="Название поставщика"
                  value={edit.supplierName}
                  onChange={(event) => change({ supplierName: event.currentTarget.value })}
                />
                <TextInput
                  label="ИНН поставщика"
                  placeholder="ИНН"
                  inputMode="numeric"
                  value={edit.supplierInn}
                  onChange={(event) => change({ supplierInn: event.currentTarget.value })}
                />
              </div>
            }
          />
        </BusyFields>
        <FormError>{editor.error}</FormError>
        <div className={styles.answers}>
          <Button variant="default" disabled={saving} onClick={onClose}>
            Отмена
          </Button>
          <BusyButton type="submit" busy={saving} disabled={!edit.categoryId || editor.isCategoryUnsure}>
            Сохранить
          </BusyButton>
          {!edit.categoryId && (
            <span role="status" className={styles.hint}>
              Выберите статью расхода
            </span>
          )}
        </div>
      </form>
    </ModalDialog>
  );
}

/**
 * The employee field always offers this empty choice first. `withChosen` would add a second one
 * when no employee is set, so its empty entries are filtered out: with `''` chosen and the name
 * `A`, the list is the dash and `A`. Standing below the component does no harm, as it is read at
 * render time.
 */
const NOBODY = { value: '', label: '—' };

/** The choices of a field. What it holds stands first when it is none of them. */
function withChosen(options: readonly string[], chosen: string) {
  // A native select cannot show a value that is not among its options; it would show another one,
  // although the form still held the old. With options `A` and `B` and `C` chosen, the list
  // becomes `C`, `A`, `B`.
  const all = options.includes(chosen) ? options : [chosen, ...options];
  return all.map((value) => ({ value, label: value || '—' }));
}
