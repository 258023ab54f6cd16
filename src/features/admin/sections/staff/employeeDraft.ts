import { ruNumber } from '@/lib/format/numbers';
import { readStrictAmount } from '@/lib/wire/numbers';
import { editsToSave } from '../../mergeEdits';
import { parseAccrualType } from '../../staff/accrualRules';
import {
  ACCRUAL_WORDS,
  COOPERATION_TYPES,
  EMPLOYEE_ROLES,
  type Employee,
  type EmployeeRole,
  joinEmployeeDepartments,
  normalizeCooperationType,
  parseEmployeeRole,
  splitEmployeeDepartments,
} from '../../staff/employee';
import type { EmployeeDraft, EmployeeEditorDraft } from '../../staff/useEmployeeDirectory';

// What is typed about an employee: how one field changes another, and how all of them become a record.

type Departments = Pick<EmployeeDraft, 'department' | 'departmentList' | 'primaryDepartment'>;

/** The employee as the editor shows him first. */
export function draftOfEmployee(employee: Employee, departments: readonly string[]): EmployeeDraft {
  const { department, list, primary } = splitEmployeeDepartments(employee, departments);
  return {
    fullName: employee.full_name,
    department,
    departmentList: list,
    primaryDepartment: primary,
    position: employee.position,
    cooperationType: normalizeCooperationType(employee.cooperation_type),
    accrualType: parseAccrualType(employee.accrual_type),
    accrualRate: String(employee.accrual_rate),
    role: parseEmployeeRole(employee.employee_role),
  };
}

export function recordOfDraft(fields: EmployeeDraft) {
  const { role, primaryDepartment, departmentList, department } = fields;
  return {
    full_name: fields.fullName.trim(),
    department: joinEmployeeDepartments(role, primaryDepartment, departmentList, department),
    position: fields.position.trim(),
    cooperation_type: fields.cooperationType,
    accrual_type: fields.accrualType,
    accrual_rate: readRate(fields.accrualRate) ?? 0,
    employee_role: role,
  };
}

type EmployeeRecord = ReturnType<typeof recordOfDraft>;

const WORDINGS: Readonly<Record<string, string>> = {
  full_name: 'ФИО',
  department: 'Подразделение',
  position: 'Должность',
  cooperation_type: 'Тип сотрудничества',
  employee_role: 'Роль',
  pay: 'Ставка',
  ...Object.fromEntries([...COOPERATION_TYPES, ...EMPLOYEE_ROLES].map(({ value, label }) => [value, label])),
};

/** A rate is nothing without what it is paid for: both count as one. */
const withPay = ({ accrual_type, accrual_rate, ...record }: EmployeeRecord) => ({
  ...record,
  pay: `${formatRate(accrual_rate)} за ${ACCRUAL_WORDS[accrual_type].unit}`,
});

/** What the editor makes of the employee as he is stored right now. Null when a colleague's values shall stay. */
export function employeeToSave(
  { untouched, ...editor }: EmployeeEditorDraft,
  employee: Employee | undefined,
  departments: readonly string[],
) {
  const mine = recordOfDraft(editor);
  const present = employee && recordOfDraft(draftOfEmployee(employee, departments));
  const edit = { opened: withPay(recordOfDraft(untouched)), mine: withPay(mine), wordings: WORDINGS };
  const merged = editsToSave({ ...edit, present: present && withPay(present) });
  if (!merged || !present) return null;
  const { pay, ...record } = merged;
  const isMyRate = pay === edit.mine.pay;
  const { accrual_type, accrual_rate } = isMyRate ? mine : present;
  return {
    record: { ...record, accrual_type, accrual_rate },
    /** Another one's rate is not moved to the day in the field. */
    rateFrom: isMyRate ? editor.rateEffectiveFrom : '',
    /** Hours earn nothing for those who are paid by the day or the month, nor days for the others. */
    exchangesHours: (accrual_type === 'hour') !== (present.accrual_type === 'hour'),
  };
}

/** In roubles; an empty field is 0, null is no rate. */
export function readRate(typed: string): number | null {
  return typed.trim() ? readStrictAmount(typed) : 0;
}

/** "3 400,5 ₽" */
export const formatRate = (rate: number): string => `${ruNumber(rate, 2)}\u00a0₽`;

export function canSaveEmployee({ role, department, departmentList, ...fields }: EmployeeDraft): boolean {
  const hasDepartment =
    role === 'department_head' ? departmentList.length > 0 && fields.primaryDepartment !== '' : department !== '';
  return hasDepartment && readRate(fields.accrualRate) !== null;
}

/** A head starts with the department that he had as an ordinary employee, and the other way round. */
export function changeRole(role: EmployeeRole, fields: Departments): Partial<EmployeeDraft> {
  const { department, departmentList, primaryDepartment } = fields;
  const [first] = departmentList;
  if (role === 'employee') return first ? { role, department: first } : { role };
  if (first) return { role, primaryDepartment: primaryDepartment || first };
  return department ? { role, departmentList: [department], primaryDepartment: department } : { role };
}

/** Of an ordinary employee. What was ticked before goes: as a head he would get his former department back. */
export function chooseDepartment(department: string): Departments {
  const { list, primary } = splitEmployeeDepartments({ department }, []);
  return { department, departmentList: list, primaryDepartment: primary };
}

export function tickDepartment(name: string, { departmentList, primaryDepartment }: Departments) {
  if (!departmentList.includes(name)) {
    return { departmentList: [...departmentList, name], primaryDepartment: primaryDepartment || name };
  }
  const left = departmentList.filter((other) => other !== name);
  return { departmentList: left, primaryDepartment: primaryDepartment === name ? (left[0] ?? '') : primaryDepartment };
}
