/*
 * Renders one day of one employee: a button with its code, a badge once it is paid and, depending
 * on how pay accrues, a field for hours or for the shift's cost. The day is read from the row's
 * month, and the sole local state is the text being typed. Each keystroke is turned into changes
 * by typeHours or typeShiftCost and passed on through changeDay. A click on the button merely
 * drops the typed text here; presses are handled around the tables, in TimesheetGroups.
 */
import { useState } from 'react';
import { ruNumber } from '@/lib/format/numbers';
import { toHundredths } from '@/lib/format/rounding';
import { TIMESHEET_DAY_CODES } from '@/lib/timesheet/dayCodes';
import { shownCode, typeHours, typeShiftCost } from './cellEdits';
import { HalfHourSelect } from './HalfHourSelect';
import styles from './timesheet.module.css';
import type { TimesheetRow } from './timesheetGroups';
import { shiftMoney } from './timesheetMath';
import { BLANK_DAY, type DayChange } from './timesheetMonth';

/**
 * Keys are widened to string so that a lookup takes whatever code a cell shows, the empty one
 * included.
 */
const CODE_STYLES = new Map<string, { background: string; color: string; borderColor: string }>(
  TIMESHEET_DAY_CODES.map(({ code, bg, color, border }) => [code, { background: bg, color, borderColor: border }]),
);

/** Of a code; nothing for an empty day, which has the colours of the page. */
export const timesheetStatusStyle = (code: string) => CODE_STYLES.get(code);

interface TimesheetDayCellProps {
  row: TimesheetRow;
  date: string;
  isNarrow: boolean;
  changeDay: (employeeId: number, date: string, changes: readonly DayChange[]) => void;
}

/** A day's code, and what belongs to it: the hours that were worked, or what this one shift costs. */
export function TimesheetDayCell({ row, date, isNarrow, changeDay }: TimesheetDayCellProps) {
  // "7," is on its way to "7,5", and after a "0" the field must not close under the hand.
  const [typed, setTyped] = useState<string | null>(null);
  const { employee, month, stats, isOpen } = row;
  const { accrualType, isMarkAccrual } = stats;
  // A date without an entry reads as a blank day, so nothing below has to check for a missing one.
  const day = month.days.get(date) ?? BLANK_DAY;
  const code = shownCode(accrualType, day);
  const isPaid = month.paidDates.has(date);
  // An open row is locked too: while its payouts are shown, its days are there to be marked for
  // paying.
  const isLocked = isPaid || isOpen;
  const write = (changes: readonly DayChange[]) => changeDay(employee.id, date, changes);
  // Monthly pay also falls to typeShiftCost, but hasField offers it no field to type in.
  const read = accrualType === 'hour' ? typeHours : typeShiftCost;
  // The text is kept even when it yields no changes; otherwise an unfinished number would vanish
  // from the field.
  const type = (text: string) => {
    setTyped(text);
    write(read(text));
  };

  // Only null means that no manual cost is set, so a manual cost of 0 is still told.
  const rateText = `База: ${ruNumber(employee.accrual_rate, 2)} ₽${
    day.shiftCost === null ? '' : ` · Ручная: ${ruNumber(day.shiftCost, 2)} ₽`
  }`;
  const isFaulty = typed !== null && read(typed).length === 0;
  // Typed text keeps the field mounted when the code stops being Я. Leaving the field clears that
  // text unless it is faulty; then the field stays until it is corrected or the button is clicked.
  const hasField = accrualType !== 'month' && (code === 'Я' || typed !== null);
  // Shared by the cost and the hours input, which differ in label and value. The const assertion
  // keeps 'decimal' a literal, as inputMode requires.
  const field = {
    type: 'text',
    inputMode: 'decimal',
    autoComplete: 'off',
    // The arrow keys lead here, and away.
    tabIndex: -1,
    disabled: isLocked,
    'aria-invalid': isFaulty,
    onChange: (event: { currentTarget: HTMLInputElement }) => type(event.currentTarget.value),
    // Whoever types "75" and goes on shall still see that it wasn't taken.
    onBlur: () => isFaulty || setTyped(null),
  } as const;
  return (
    <>
      <button
        type="button"
        tabIndex={-1}
        disabled={isLocked}
        data-empty={code === '' || undefined}
        style={timesheetStatusStyle(code)}
        aria-label={codeLabel(code, isMarkAccrual)}
        onClick={() => setTyped(null)}
        title={isMarkAccrual ? `${codeHint(code, isPaid)} ${rateText}` : undefined}
      >
        {code || '○'}
      </button>
      {isPaid && <span className={styles.paidBadge}>опл</span>}
      {hasField && accrualType === 'shift' && (
        <input
          {...field}
          aria-label="Ручная стоимость смены"
          title={`Стоимость смены (переопределение). ${rateText}. Факт: ${ruNumber(shiftMoney(employee.accrual_rate, accrualType, day), 2)} ₽`}
          placeholder={plain(employee.accrual_rate)}
          value={typed ?? (day.shiftCost === null ? '' : plain(day.shiftCost))}
        />
      )}
      {hasField &&
        accrualType === 'hour' &&
        (isNarrow ? (
          <HalfHourSelect
            hours={day.hours}
            disabled={isLocked}
            onChoose={(value) => write([{ kind: 'value', value }])}
          />
        ) : (
          <input
            {...field}
            aria-label="Количество часов за день"
            value={typed ?? (day.hours ? plain(day.hours) : '')}
          />
        ))}
    </>
  );
}

/** As people type it. */
const plain = (value: number): string => String(toHundredths(value)).replace('.', ',');

function codeLabel(code: string, isMarkAccrual: boolean): string {
  if (!code) return 'Нажмите для Я, удерживайте для выбора статуса';
  return `Статус ${code}. Нажмите для ${isMarkAccrual ? 'Я/○' : 'Я/В'}, удерживайте для выбора`;
}

/**
 * Being paid comes before the code: a paid day with Я is described as paid.
 */
function codeHint(code: string, isPaid: boolean): string {
  if (isPaid) return 'Этот день уже оплачен.';
  return code ? `Статус: ${code}.` : 'Нажмите для Я, удерживайте для выбора.';
}
