import { ruNumber } from '@/lib/format/numbers';
import { readStrictAmount } from '@/lib/wire/numbers';
import { parseAccrualType } from '../../staff/accrualRules';
import {
  type Employee,
  type EmployeeRole,
  joinEmployeeDepartments,
  normalizeCooperationType,
  parseEmployeeRole,
  splitEmployeeDepartments,
} from '../../staff/employee';
import type { EmployeeDraft, EmployeeEditorDraft, RateHistoryFields } from '../../staff/useEmployeeDirectory';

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

/** Whether something would be lost with the editor. */
export function isEdited({ untouched, ...editor }: EmployeeEditorDraft, history: RateHistoryFields): boolean {
  const entry = history.entries?.find(({ id }) => id === history.editingId);
  const isRateEdited =
    entry !== undefined &&
    (history.editDate !== entry.effective_from || history.editRate !== String(entry.accrual_rate));
  const fields = Object.keys(untouched) as (keyof typeof untouched)[];
  return isRateEdited || fields.some((field) => String(editor[field]) !== String(untouched[field]));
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
