/*
 * Describes an employee as the back end stores one and turns the loosely written texts into fixed
 * choices. `readEmployee` keeps type and role texts as they came; the normalizing functions read
 * them when a choice or label is needed. Departments are one text, which for a head holds several
 * names: `splitEmployeeDepartments` opens it for the editor and `joinEmployeeDepartments` makes it
 * again. The order in that text matters, as its first name is the primary department.
 */
import { distinctSorted } from '@/lib/lists/sorting';
import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { type AccrualType, MONTH_WORKING_DAYS } from './accrualRules';

/** One of the carrier's own people; types and role are read with the functions beside them. */
export interface Employee {
  id: number;
  login: string;
  full_name: string;
  /** Of a head several, joined with ", ", the primary one first. */
  department: string;
  position: string;
  cooperation_type: string;
  /**
   * The stored wording, which `parseAccrualType` reads; it need not be one of the `AccrualType`
   * values.
   */
  accrual_type: string;
  /** Roubles per hour, shift or month. */
  accrual_rate: number;
  employee_role: string;
  active: boolean;
}

/**
 * Fills gaps instead of failing: a missing id or rate becomes 0. Only a real `true` makes somebody
 * active; 1 or "true" does not.
 */
export function readEmployee(row: WireRecord): Employee {
  return {
    id: readNumber(row.id) ?? 0,
    login: asText(row.login),
    full_name: asText(row.full_name),
    department: asText(row.department),
    position: asText(row.position),
    cooperation_type: asText(row.cooperation_type),
    accrual_type: asText(row.accrual_type),
    accrual_rate: readNumber(row.accrual_rate) ?? 0,
    employee_role: asText(row.employee_role),
    active: row.active === true,
  };
}

/**
 * The source of both the choices and the `CooperationType` values, so a new entry widens the type
 * as well.
 */
export const COOPERATION_TYPES = [
  { value: 'self_employed', label: 'Самозанятость' },
  { value: 'ip', label: 'ИП' },
  { value: 'staff', label: 'Штатный сотрудник' },
] as const;

export type CooperationType = (typeof COOPERATION_TYPES)[number]['value'];

/**
 * Ignores case and outer spaces. Self-employment is tested first and wins if a text names both;
 * "ИП Белов" gives "ip", and empty or unknown text counts as "staff".
 */
export function normalizeCooperationType(text: string): CooperationType {
  const type = text.trim().toLowerCase();
  if (type === 'self_employed' || type === 'self-employed' || type.includes('самозан')) return 'self_employed';
  return type === 'ip' || type.includes('ип') ? 'ip' : 'staff';
}

export function employeeCooperationLabel(text: string): string {
  const type = normalizeCooperationType(text);
  return COOPERATION_TYPES.find(({ value }) => value === type)?.label ?? 'Штатный сотрудник';
}

interface AccrualWords {
  choice: string;
  label: string;
  rate: string;
  /** After "за". */
  unit: string;
}

/**
 * Typed as a full record, so a new accrual type does not compile until it has its words.
 */
export const ACCRUAL_WORDS: Readonly<Record<AccrualType, AccrualWords>> = {
  hour: { choice: 'Начисление по часам', label: 'Часы', rate: 'Ставка за час', unit: 'час' },
  shift: { choice: 'Начисление по сменам', label: 'Смена', rate: 'Ставка за смену', unit: 'смену' },
  month: {
    choice: `Начисление за месяц (${MONTH_WORKING_DAYS} раб. дн.)`,
    label: 'Месяц',
    rate: 'Ставка за месяц',
    unit: 'месяц',
  },
};

export const EMPLOYEE_ROLES = [
  { value: 'employee', label: 'Сотрудник' },
  { value: 'department_head', label: 'Руководитель подразделения' },
] as const;

export type EmployeeRole = (typeof EMPLOYEE_ROLES)[number]['value'];

/**
 * Compares exactly, without trimming or changing case; any other text is an ordinary employee.
 */
export function parseEmployeeRole(text: string): EmployeeRole {
  return text === 'department_head' ? 'department_head' : 'employee';
}

export function employeeRoleLabel(text: string): string {
  const role = parseEmployeeRole(text);
  return EMPLOYEE_ROLES.find(({ value }) => value === role)?.label ?? '';
}

/** Where somebody stands who works in several departments. */
export function primaryDepartment({ department }: Pick<Employee, 'department'>): string {
  // Skips empty pieces, so ", Склад Москва" gives "Склад Москва"; a text with no name at all gives
  // the fallback label.
  const names = department.split(',').map((name) => name.trim());
  return names.find(Boolean) ?? 'Без подразделения';
}

/** Stand in while the list of subdivisions is empty. */
export const DEFAULT_DEPARTMENTS = [
  'Склад Москва',
  'Склад Калининград',
  'Отдел продаж',
  'Управляющая компания',
] as const;

/** The choices of a department; `extra` are those that somebody has already. */
export function departmentOptions(loaded: readonly string[], extra: readonly string[] = []): string[] {
  // The defaults step in only when nothing is loaded and are never mixed with loaded names, while
  // `extra` is added in both cases. A name in both lists appears once.
  return distinctSorted([...(loaded.length > 0 ? loaded : DEFAULT_DEPARTMENTS), ...extra], 'ru');
}

/** What the editor starts with. */
export function splitEmployeeDepartments({ department }: Pick<Employee, 'department'>, loaded: readonly string[]) {
  // The stored text comes first, then the first loaded department, then the first default, so the
  // editor of somebody without a department starts with a choice.
  const text = department || loaded[0] || DEFAULT_DEPARTMENTS[0];
  const list = text
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean);
  // `department` stays the whole text, for an ordinary employee, while `list` and `primary` serve
  // a head. `primary` is empty if the text held only commas.
  return { department: text, list, primary: list[0] ?? '' };
}

/** The text that is stored. */
export function joinEmployeeDepartments(
  role: EmployeeRole,
  primary: string,
  list: readonly string[],
  department: string,
): string {
  // The primary name is taken out of the list before it is put in front, so it is not stored
  // twice: "Б" with ["А", "Б"] gives "Б, А". For an ordinary employee the list and the primary are
  // ignored.
  return role === 'department_head' ? [primary, ...list.filter((name) => name !== primary)].join(', ') : department;
}
