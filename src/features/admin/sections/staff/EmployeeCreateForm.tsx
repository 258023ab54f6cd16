/*
 * Renders the form for a new employee and passes its submission on to the mutations it is given.
 * The draft and the departments live in the directory object, and each field reports its change
 * there in parts. Saving is tracked by the mutations, while a retry of the departments has a busy
 * state of its own here.
 */
import { TextInput } from '@mantine/core';
import { useAction } from '@/lib/async/useAction';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BusyButton } from '../../controls/BusyButton';
import { useFocusBack } from '../../controls/useFocusBack';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { EmployeeFields, EstimateLine } from './EmployeeFields';
import { canSaveEmployee } from './employeeDraft';
import styles from './staff.module.css';
import type { EmployeeDirectoryMutations } from './useEmployeeDirectoryMutations';

interface EmployeeCreateFormProps {
  employeeDir: EmployeeDirectory;
  mutations: EmployeeDirectoryMutations;
}

export function EmployeeCreateForm({ employeeDir, mutations }: EmployeeCreateFormProps) {
  const { createForm, changeCreateForm, departments, departmentsError, fetchDepartments } = employeeDir;
  // Covers only the retry of the departments, which can run without the form looking as if it were
  // being saved.
  const { busyKey, run } = useAction();
  // A new form can't be saved yet: its button takes no focus.
  const firstField = useFocusBack<HTMLInputElement>(mutations.saving);
  // Departments that failed to load don't block the form: the error stands beside a retry. The
  // button needs only a name that is more than spaces and a draft that canSaveEmployee accepts.
  return (
    <form
      className={styles.form}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        void mutations.createEmployee();
      }}
    >
      <EmployeeFields
        fields={createForm}
        onChange={changeCreateForm}
        departments={departments}
        busy={mutations.saving}
        first={
          <TextInput
            ref={firstField}
            label="Email сотрудника (необязательно)"
            type="email"
            autoComplete="off"
            value={createForm.email}
            onChange={(event) => changeCreateForm({ email: event.currentTarget.value })}
          />
        }
      />
      {departmentsError && (
        <InlineErrorAlert
          message={`Список подразделений не загрузился, предлагаются обычные. ${departmentsError}`}
          busy={busyKey !== null}
          onRetry={() => void run('departments', fetchDepartments)}
        />
      )}
      <EstimateLine fields={createForm} monthly={employeeDir.monthlyEstimate} />
      <div>
        <BusyButton
          type="submit"
          busy={mutations.saving}
          disabled={!createForm.fullName.trim() || !canSaveEmployee(createForm)}
        >
          Сохранить атрибуты
        </BusyButton>
      </div>
    </form>
  );
}
