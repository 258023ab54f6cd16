/*
 * Draws the form inputs for one employee, with every value coming from the draft in props and
 * every edit leaving through `onChange` as a partial draft. No state is kept here, so an input
 * shows a change only once the parent has merged it and rendered again. Select values pass through
 * a parser before they enter the draft. A role change goes through `changeRole`, which may also
 * move departments along. A separate line puts the typed rate beside a monthly sum worked out by
 * the caller.
 */
import { NativeSelect, TextInput } from '@mantine/core';
import type { ReactNode } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { BusyFields } from '@/ui/forms/BusyFields';
import { MONTH_WORKING_DAYS, parseAccrualType } from '../../staff/accrualRules';
import {
  ACCRUAL_WORDS,
  COOPERATION_TYPES,
  EMPLOYEE_ROLES,
  normalizeCooperationType,
  parseEmployeeRole,
} from '../../staff/employee';
import type { EmployeeDraft } from '../../staff/useEmployeeDirectory';
import { DepartmentChoice } from './DepartmentChoice';
import { changeRole, formatRate, readRate } from './employeeDraft';
import { RateField } from './RateField';
import styles from './staff.module.css';

const COOPERATION_CHOICES = [...COOPERATION_TYPES];
/**
 * The key of each entry is what the draft stores; `choice` is only the text shown for it.
 */
const ACCRUAL_CHOICES = Object.entries(ACCRUAL_WORDS).map(([value, { choice }]) => ({ value, label: choice }));
const ROLE_CHOICES = [...EMPLOYEE_ROLES];

interface EmployeeFieldsProps {
  fields: EmployeeDraft;
  /**
   * Takes just the changed fields, to be merged over the draft. One edit may bring several:
   * turning an employee of "Склад" into a head also fills `departmentList` and
   * `primaryDepartment`.
   */
  onChange: (changes: Partial<EmployeeDraft>) => void;
  /** Those that were loaded. */
  departments: readonly string[];
  busy: boolean;
  first?: ReactNode;
  /** Belongs to the rate. */
  afterRate?: ReactNode;
}

/** What is known of an employee, new or old. */
export function EmployeeFields(props: EmployeeFieldsProps) {
  const { fields, onChange, departments, busy, first, afterRate } = props;
  return (
    <BusyFields className={styles.fields} busy={busy}>
      {first}
      <TextInput
        label="ФИО"
        autoComplete="off"
        value={fields.fullName}
        onChange={(event) => onChange({ fullName: event.currentTarget.value })}
      />
      <DepartmentChoice fields={fields} onChange={onChange} departments={departments} />
      <TextInput
        label="Должность"
        autoComplete="off"
        value={fields.position}
        onChange={(event) => onChange({ position: event.currentTarget.value })}
      />
      <NativeSelect
        label="Тип сотрудничества"
        data={COOPERATION_CHOICES}
        value={fields.cooperationType}
        onChange={(event) => onChange({ cooperationType: normalizeCooperationType(event.currentTarget.value) })}
      />
      <NativeSelect
        label="Начисление"
        data={ACCRUAL_CHOICES}
        value={fields.accrualType}
        onChange={(event) => onChange({ accrualType: parseAccrualType(event.currentTarget.value) })}
      />
      <RateField
        label={ACCRUAL_WORDS[fields.accrualType].rate}
        value={fields.accrualRate}
        onChange={(accrualRate) => onChange({ accrualRate })}
      />
      {afterRate}
      <NativeSelect
        label="Роль"
        data={ROLE_CHOICES}
        value={fields.role}
        onChange={(event) => onChange(changeRole(parseEmployeeRole(event.currentTarget.value), fields))}
      />
    </BusyFields>
  );
}

interface EstimateLineProps {
  fields: Pick<EmployeeDraft, 'accrualType' | 'accrualRate'>;
  /** Roubles of a full month. */
  monthly: number;
}

/**
 * The rate arrives as typed text. An empty field reads as 0, and text that is no amount, such as
 * "5 тысяч", reads as null and is shown as 0 too, so the line stays readable during typing.
 */
export function EstimateLine({ fields: { accrualType, accrualRate }, monthly }: EstimateLineProps) {
  return (
    <p className={styles.estimate}>
      За {ACCRUAL_WORDS[accrualType].unit}: {formatRate(readRate(accrualRate) ?? 0)} · За месяц ({MONTH_WORKING_DAYS}{' '}
      раб. дн.): {formatWhole(monthly, '₽')}
    </p>
  );
}
