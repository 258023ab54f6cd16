/*
 * Renders the open editor of one employee: the attribute form, the rate history and the buttons
 * beneath. The draft lives in the directory object and changes go back to it in parts, while
 * saving and closing are left to the mutations. As the history sits between the form and its
 * buttons, the save button is tied to the form by id and not by nesting.
 */
import { Button, TextInput } from '@mantine/core';
import { useId } from 'react';
import { BusyButton } from '../../controls/BusyButton';
import type { Employee } from '../../staff/employee';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { EmployeeFields, EstimateLine } from './EmployeeFields';
import { canSaveEmployee } from './employeeDraft';
import { RateHistoryTable } from './RateHistoryTable';
import styles from './staff.module.css';
import type { EmployeeDirectoryMutations } from './useEmployeeDirectoryMutations';

interface EmployeeEditorProps {
  emp: Employee;
  employeeDir: EmployeeDirectory;
  mutations: EmployeeDirectoryMutations;
}

export function EmployeeEditor({ emp, employeeDir, mutations }: EmployeeEditorProps) {
  // The directory holds a single editor draft, not one for each employee, so it has to belong to
  // emp whenever this is shown.
  const { editor, changeEditor, departments } = employeeDir;
  // Generated for each mounted editor, so the button's form attribute can't point at another form
  // on the page.
  const formId = useId();
  return (
    <div className={styles.editor}>
      <form
        id={formId}
        className={styles.form}
        onSubmit={(event) => {
          event.preventDefault();
          // Only the id is handed over; the typed values stay in the directory's draft.
          void mutations.saveEmployeeEdit(emp.id);
        }}
      >
        <EmployeeFields
          fields={editor}
          onChange={changeEditor}
          departments={departments}
          busy={mutations.editSaving}
          afterRate={
            <TextInput
              type="date"
              label="Ставка с даты"
              value={editor.rateEffectiveFrom}
              onChange={(event) => changeEditor({ rateEffectiveFrom: event.currentTarget.value })}
            />
          }
        />
        <EstimateLine fields={editor} monthly={employeeDir.editMonthlyEstimate} />
      </form>
      <RateHistoryTable employeeId={emp.id} employeeDir={employeeDir} mutations={mutations} />
      <div className={styles.buttons}>
        {/* Outside of its form: the history between them has one of its own. */}
        <BusyButton type="submit" form={formId} busy={mutations.editSaving} disabled={!canSaveEmployee(editor)}>
          Сохранить
        </BusyButton>
        <Button variant="default" disabled={mutations.editSaving} onClick={mutations.closeEmployeeEditor}>
          Отмена
        </Button>
      </div>
    </div>
  );
}
