/*
 * Turns pointer, click and key events that bubble up from the tables into changes of single days.
 * dayAt finds the cell around an event's target and joins it with its row in the sheets; what it
 * returns carries a write that ends in changeDay. A long press or a key opens the picker, whose
 * state keeps the cell, so that the chosen code meets the day as it is at that moment. Refs hold
 * what has to outlast a render without causing one: the press that is going on, the days emptied
 * by taps, and the cell that waits for a second letter.
 */
import { type KeyboardEvent, type MouseEvent, type PointerEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useLongPress } from '@/lib/browser/events';
import type { TimesheetDayCode } from '@/lib/timesheet/dayCodes';
import { chooseCode, shownCode, tapDay } from './cellEdits';
import { type CellKey, focusCell, moveFocus, readCellKey, readFieldKey } from './gridKeys';
import type { DepartmentSheet, TimesheetRow } from './timesheetGroups';
import { BLANK_DAY, type DayChange, type TimesheetDay } from './timesheetMonth';

const LONG_PRESS_MS = 450;

/** A day whose code is being chosen. */
export interface AdminShiftPicker {
  /**
   * Kept as the element and not as a copy of the day: dayAt reads the employee and the date from
   * it again when a code is chosen, and the focus returns to it on closing.
   */
  cell: HTMLElement;
  code: TimesheetDayCode | '';
  /** Where it was pressed, in the window. */
  x: number;
  y: number;
}

/**
 * A cell with what the sheets say about it at the moment of one event. Ask dayAt again rather than
 * keep it: day and isPaid do not follow later changes.
 */
interface PressedDay {
  cell: HTMLTableCellElement;
  row: TimesheetRow;
  day: TimesheetDay;
  isPaid: boolean;
  write: (changes: readonly DayChange[]) => void;
}

interface DayPressesOptions {
  sheets: readonly DepartmentSheet[];
  changeDay: (employeeId: number, date: string, changes: readonly DayChange[]) => void;
}

/**
 * What taps, long presses and keys do to the days. The handlers stand around all tables and the picker of codes: the
 * thousands of cells have none of their own.
 */
export function useDayPresses({ sheets, changeDay }: DayPressesOptions) {
  const [adminShiftPicker, setAdminShiftPicker] = useState<AdminShiftPicker | null>(null);
  const pressed = useRef<{ button: Element; x: number; y: number } | null>(null);
  /** Days from which a tap has taken the "Я": the next one brings back their hours, or their own cost. */
  const emptied = useRef(new Map<string, TimesheetDay>());
  /** Where an "О" waits for its second letter. */
  const cellOfO = useRef<Element | null>(null);

  // Null for a target outside of a day's cell, and for an employee who is in none of the sheets. A
  // date without a record gives BLANK_DAY, so callers need not tell an empty day from an unknown
  // one.
  const dayAt = (target: EventTarget): PressedDay | null => {
    const cell = target instanceof Element ? target.closest<HTMLTableCellElement>('td[data-employee]') : null;
    const id = Number(cell?.dataset.employee);
    const row = cell && sheets.flatMap(({ rows }) => rows).find(({ employee }) => employee.id === id);
    if (!row) return null;
    const date = cell.dataset.column ?? '';
    return {
      cell,
      row,
      day: row.month.days.get(date) ?? BLANK_DAY,
      isPaid: row.month.paidDates.has(date),
      write: (changes) => changeDay(id, date, changes),
    };
  };

  const tap = ({ cell, row, day, isPaid, write }: PressedDay) => {
    if (isPaid) return;
    if (row.isOpen) return write([{ kind: 'marked', marked: !day.marked }]);
    const { accrualType } = row.stats;
    const key = `${row.employee.id} ${cell.dataset.column}`;
    // Remembered before the write, since afterwards the sheets hold the changed day only. The key
    // joins employee and date, as in "12 2026-03-09", so the same date of two employees does not
    // mix.
    if (shownCode(accrualType, day) === 'Я') emptied.current.set(key, day);
    write(tapDay(accrualType, day, emptied.current.get(key)));
  };
  const openPicker = ({ cell, row, day }: PressedDay, x: number, y: number) =>
    setAdminShiftPicker({ cell, code: shownCode(row.stats.accrualType, day), x, y });
  const closePicker = () => {
    setAdminShiftPicker(null);
    // The cell may have left the document while the picker was open; then the focus is not moved.
    if (adminShiftPicker?.cell.isConnected) focusCell(adminShiftPicker.cell);
  };
  const choose = (code: TimesheetDayCode | '', { row, day, write }: PressedDay) =>
    write(chooseCode(row.stats.accrualType, day, code));

  const longPress = useLongPress(LONG_PRESS_MS, () => {
    const place = pressed.current && dayAt(pressed.current.button);
    if (place && pressed.current) openPicker(place, pressed.current.x, pressed.current.y);
  });

  /** Into the cell's field, which the key itself then reaches. */
  const beginTyping = ({ cell, row, day, write }: PressedDay) => {
    const { accrualType } = row.stats;
    if (accrualType === 'hour' && shownCode(accrualType, day) !== 'Я') {
      // flushSync puts the new value into the document before the next line looks for the field.
      // With an ordinary update the search would still see the cell as it was before.
      flushSync(() => write([{ kind: 'value', value: 'Я' }]));
    }
    const field = cell.querySelector<HTMLInputElement | HTMLSelectElement>('input, select');
    // The focus has to move while the keydown is still being handled, so that the character lands
    // in this field. As its text is selected, the character replaces it.
    field?.focus({ preventScroll: true });
    if (field instanceof HTMLInputElement) field.select();
  };

  // The tap comes before the guard because it has rules of its own for paid days and open rows:
  // there it does nothing, or flips the mark.
  const pressKey = (key: CellKey, place: PressedDay) => {
    if (key.action === 'tap') tap(place);
    // While payouts are open, days are marked and nothing else.
    if (place.isPaid || place.row.isOpen) return;
    if (key.action === 'choose') choose(key.code, place);
    if (key.action === 'type') beginTyping(place);
    if (key.action === 'pick') {
      // A key has no place in the window, so the picker opens at the middle of the cell's lower
      // edge: left 100, width 40 and bottom 300 give x 120 and y 300.
      const { left, width, bottom } = place.cell.getBoundingClientRect();
      openPicker(place, left + width / 2, bottom);
    }
  };

  // Handlers named below replace those of the same name from longPress, which is why onPointerDown
  // has to call its counterpart itself.
  const handlers = {
    ...longPress,
    onPointerDown: ({ target, button, clientX, clientY }: PointerEvent) => {
      // Also a press elsewhere ends the one before it.
      longPress.onPointerDown();
      const held = target instanceof Element ? target.closest('button') : null;
      const place = held && dayAt(held);
      const canHold = button === 0 && place && !place.row.isOpen && !place.isPaid;
      pressed.current = canHold ? { button: held, x: clientX, y: clientY } : null;
      // The wait was begun above for every press, and is called off here for other mouse buttons,
      // paid days, open rows and places without a day.
      if (!canHold) longPress.onPointerCancel();
    },
    onPointerOut: ({ relatedTarget }: PointerEvent) => {
      // This event also bubbles up when the pointer passes between elements inside the button.
      // relatedTarget is what the pointer enters, and null when it leaves the window, which ends
      // the wait too.
      const isInside = relatedTarget instanceof Node && pressed.current?.button.contains(relatedTarget);
      if (!isInside) longPress.onPointerCancel();
    },
    onContextMenu: (event: MouseEvent) => {
      // Touch screens open a menu of their own after a long press.
      if (pressed.current || adminShiftPicker) event.preventDefault();
    },
    onClick: ({ target }: MouseEvent) => {
      const place = dayAt(target);
      // In an open row the whole cell takes the click. Elsewhere only a button does, so that a
      // click into a cell's field does not change the day.
      if (place && (place.row.isOpen || (target instanceof Element && target.closest('button')))) tap(place);
    },
    onKeyDown: (event: KeyboardEvent) => {
      const { target } = event;
      // Wider than in dayAt: cells without an employee count as well, so that the arrows can pass
      // through them.
      const cell = target instanceof Element && target.closest<HTMLTableCellElement>('td[data-column]');
      if (!cell) return;
      const move = (rows: number, columns: number) => {
        event.preventDefault();
        moveFocus(cell, rows, columns);
      };
      if (target instanceof HTMLInputElement) {
        // Keys that readFieldKey gives no way for belong to the typing and go no further, so
        // letters in a field never choose a code.
        const way = readFieldKey(event.key, target);
        if (way) move(...way);
        return;
      }
      if (target instanceof HTMLSelectElement) {
        if (event.key === 'Escape') move(0, 0);
        return;
      }
      const key = readCellKey(event, cellOfO.current === cell);
      // Set anew after each key that gets here, so the second letter counts only directly after
      // the first and in the same cell.
      cellOfO.current = key?.action === 'wait' ? cell : null;
      if (!key) return;
      if (key.action === 'move') return move(key.rows, key.columns);
      // The platform presses the button.
      if (key.action === 'tap' && target !== cell) return;
      // A key that begins typing keeps its default, or its character would not reach the field.
      if (key.action !== 'type') event.preventDefault();
      if (key.action === 'edge') {
        const days = cell.parentElement?.querySelectorAll<HTMLElement>('[data-employee]');
        const edge = days?.[key.isLast ? days.length - 1 : 0];
        if (edge) focusCell(edge);
        return;
      }
      const place = dayAt(cell);
      if (place) pressKey(key, place);
      else if (key.action === 'tap') cell.querySelector('button')?.click();
    },
  };

  return {
    handlers,
    adminShiftPicker,
    closePicker,
    /** Stays open when the day has been paid meanwhile. */
    chooseInPicker: (code: TimesheetDayCode | '') => {
      // Looked up again, since the sheets may have changed while the picker was open. If the cell
      // no longer leads to a day, the picker closes and nothing is written.
      const place = adminShiftPicker && dayAt(adminShiftPicker.cell);
      if (place?.isPaid) return;
      if (place) choose(code, place);
      closePicker();
    },
  };
}
