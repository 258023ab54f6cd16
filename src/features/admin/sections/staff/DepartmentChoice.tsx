/*
 * Shows the department part of an employee's form in one of two shapes, chosen by the role. It
 * keeps no draft of its own: the values come in with the fields, and a choice goes out as a
 * partial change for the owner to apply. Helpers work out that change for a choice or a tick,
 * while the main department is reported directly.
 */
import { NativeSelect } from '@mantine/core';
import { CheckBox } from '@/ui/forms/CheckBox';
import { useScrollBox } from '@/ui/useScrollBox';
import { departmentOptions } from '../../staff/employee';
import type { EmployeeDraft } from '../../staff/useEmployeeDirectory';
import { chooseDepartment, tickDepartment } from './employeeDraft';
import styles from './staff.module.css';

interface DepartmentChoiceProps {
  fields: EmployeeDraft;
  onChange: (changes: Partial<EmployeeDraft>) => void;
  departments: readonly string[];
}

/** One department of an ordinary employee, any number of a head. */
export function DepartmentChoice({ fields, onChange, departments }: DepartmentChoiceProps) {
  const { role, department, departmentList, primaryDepartment } = fields;
  // Called before the role is looked at, although only the second shape uses it: hooks must run in
  // the same order when the role changes.
  const box = useScrollBox<HTMLDivElement>('Подразделения (можно несколько)');
  if (role === 'employee') {
    // Listed only while no department is chosen, so that the select can show this state. Being
    // disabled, it can't be picked.
    const none = { value: '', label: 'Подразделение', disabled: true };
    return (
      <NativeSelect
        label="Подразделение"
        data={[...(department ? [] : [none]), ...departmentOptions(departments, [department])]}
        value={department}
        onChange={(event) => onChange(chooseDepartment(event.currentTarget.value))}
      />
    );
  }
  // The main department is picked from the ticked ones alone, so its select stays disabled until
  // something is ticked.
  return (
    <div className={styles.departments}>
      <fieldset>
        <legend>Подразделения (можно несколько)</legend>
        <div {...box} className={styles.ticks}>
          {departmentOptions(departments, departmentList).map((name) => (
            <CheckBox
              key={name}
              checked={departmentList.includes(name)}
              onChange={() => onChange(tickDepartment(name, fields))}
            >
              {name}
            </CheckBox>
          ))}
        </div>
      </fieldset>
      <NativeSelect
        label="Основное подразделение"
        data={[{ value: '', label: 'Выберите' }, ...departmentList]}
        value={primaryDepartment}
        disabled={departmentList.length === 0}
        onChange={(event) => onChange({ primaryDepartment: event.currentTarget.value })}
      />
    </div>
  );
}
