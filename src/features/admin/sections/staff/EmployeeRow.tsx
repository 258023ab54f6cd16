/*
 * Shows one employee as a card: a line with name, facts, an activity switch and a delete button,
 * and the editor below while it is open. Whether it is open is not stored here but derived from
 * the `editingId` shared through `mutations`. Both controls run through one `useAction`, whose
 * `busyKey` says which of them is at work. Presses inside the control area are stopped there,
 * since the line around it opens the editor.
 */
import { IconTrash } from '@tabler/icons-react';
import { Fragment } from 'react';
import { useAction } from '@/lib/async/useAction';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import { openingProps } from '@/ui/lists/openingProps';
import { BusyButton } from '../../controls/BusyButton';
import { useFocusBack } from '../../controls/useFocusBack';
import { useRowFocus } from '../../controls/useRowFocus';
import { parseAccrualType } from '../../staff/accrualRules';
import { ACCRUAL_WORDS, type Employee, employeeCooperationLabel, employeeRoleLabel } from '../../staff/employee';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { EmployeeEditor } from './EmployeeEditor';
import styles from './staff.module.css';
import type { EmployeeDirectoryMutations } from './useEmployeeDirectoryMutations';

interface EmployeeRowProps {
  emp: Employee;
  employeeDir: EmployeeDirectory;
  mutations: EmployeeDirectoryMutations;
}

/** One employee; a press opens the editor below the line. */
export function EmployeeRow({ emp, employeeDir, mutations }: EmployeeRowProps) {
  // The key is 'active' or 'remove' while that action runs, and null otherwise. Either one
  // disables both controls, so an employee cannot be switched and deleted at once from this row;
  // only 'remove' makes the delete button look busy.
  const { busyKey, run } = useAction();
  // The callback picks the first button of the card it is given, which in this markup is the name,
  // and gives undefined when there is no card.
  const actions = useRowFocus(busyKey !== null, (card) => card?.querySelector('button'));
  // All rows compare with the same id, so opening another employee closes this editor without a
  // message between the rows.
  const isOpen = mutations.editingId === emp.id;
  const nameRef = useFocusBack<HTMLButtonElement>(isOpen);
  // An empty name falls back to the login, so the button and its label still have words.
  const title = emp.full_name || emp.login;
  return (
    <article className={`q-card ${styles.employee}`}>
      <div className={styles.line} {...openingProps(() => mutations.openEmployeeEditor(emp))}>
        {/* Its press is the line's. */}
        <button
          ref={nameRef}
          type="button"
          className={styles.name}
          aria-label={`Редактировать сотрудника ${title}`}
          aria-expanded={isOpen}
        >
          {title}
        </button>
        <p className={styles.facts}>
          {factsOf(emp).map((fact, place, { length }) => (
            <Fragment key={fact}>
              <span>
                {fact}
                {place < length - 1 && '\u00a0·'}
              </span>{' '}
            </Fragment>
          ))}
        </p>
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: only keeps the press from the line */}
        {/* biome-ignore lint/a11y/noStaticElementInteractions: as above */}
        <div ref={actions} className={styles.actions} onClick={(event) => event.stopPropagation()} data-one-press>
          <span>{emp.active ? 'Вкл' : 'Выкл'}</span>
          <TapSwitch
            label="Активность сотрудника"
            checked={emp.active}
            disabled={busyKey !== null}
            onToggle={() => void run('active', () => mutations.toggleEmployeeActive(emp))}
          />
          <BusyButton
            variant="subtle"
            color="red"
            size="xs"
            aria-label="Удалить сотрудника"
            title="Удалить сотрудника"
            busy={busyKey === 'remove'}
            disabled={busyKey !== null}
            onClick={() => void run('remove', () => mutations.removeEmployee(emp))}
          >
            <IconTrash size={18} stroke={1.75} aria-hidden="true" />
          </BusyButton>
        </div>
      </div>
      {isOpen && <EmployeeEditor emp={emp} employeeDir={employeeDir} mutations={mutations} />}
    </article>
  );
}

/**
 * The strings also serve as React keys, so the wording before each value matters: with neither
 * department nor position set, two bare dashes would be the same key. The raw accrual type is
 * parsed before it is used to look up `ACCRUAL_WORDS`.
 */
function factsOf(emp: Employee): string[] {
  return [
    `Подразделение: ${emp.department || '—'}`,
    `Должность: ${emp.position || '—'}`,
    `Тип сотрудничества: ${employeeCooperationLabel(emp.cooperation_type)}`,
    `Начисление: ${ACCRUAL_WORDS[parseAccrualType(emp.accrual_type)].label}`,
    `Ставка: ${emp.accrual_rate}`,
    `Роль: ${employeeRoleLabel(emp.employee_role)}`,
    `Логин: ${emp.login}`,
  ];
}
