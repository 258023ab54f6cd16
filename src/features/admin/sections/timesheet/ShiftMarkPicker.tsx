/*
 * Draws a menu of day codes at the point given by picker and hands the chosen code to onChoose; it
 * keeps no state of its own. Once mounted, it moves focus to the code that the day already has,
 * and the key handler then walks through the buttons as they stand in the DOM. A click on the
 * layer around the panel ends in onClose, while clicks inside are stopped before they reach that
 * layer.
 */
import { type CSSProperties, type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import { TIMESHEET_DAY_CODES, type TimesheetDayCode } from '@/lib/timesheet/dayCodes';
import { timesheetStatusStyle } from './TimesheetDayCell';
import styles from './timesheet.module.css';
import type { AdminShiftPicker } from './useDayPresses';

interface ShiftMarkPickerProps {
  picker: AdminShiftPicker;
  onChoose: (code: TimesheetDayCode | '') => void;
  onClose: () => void;
}

const CHOICES: readonly { code: TimesheetDayCode | ''; text: string }[] = [
  ...TIMESHEET_DAY_CODES.map(({ code, label }) => ({ code, text: `${code} - ${label}` })),
  { code: '', text: '○ - очистить' },
];

/** All codes of a day, beside where it was pressed. A press anywhere else closes the list and does nothing more. */
export function ShiftMarkPicker({ picker, onChoose, onClose }: ShiftMarkPickerProps) {
  const panel = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    // An empty picker.code matches the clearing choice. If nothing matches, focus stays where it
    // was.
    panel.current?.querySelector<HTMLElement>('[aria-checked="true"]')?.focus({ preventScroll: true });
  }, []);

  const onKeyDown = (event: KeyboardEvent) => {
    const choices = [...(panel.current?.querySelectorAll<HTMLElement>('button') ?? [])];
    // Remainders make the arrows wrap: with eight choices, down from 7 gives 8 % 8 = 0, and up
    // from 0 gives 7.
    const place = choices.findIndex((choice) => choice.matches(':focus'));
    const next = {
      ArrowDown: (place + 1) % choices.length,
      ArrowUp: (place - 1 + choices.length) % choices.length,
      Home: 0,
      End: choices.length - 1,
    }[event.key];
    // Compared with undefined because 0 is a valid place.
    if (next !== undefined) choices[next]?.focus();
    else if (event.key === 'Escape' || event.key === 'Tab') onClose();
    else return;
    // Reached just by the keys handled above, so arrows don't scroll the page.
    event.preventDefault();
  };

  const place = { '--x': `${picker.x}px`, '--y': `${picker.y}px` } as CSSProperties;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard has Escape
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard has Escape
    <div className={styles.pickerLayer} onClick={onClose}>
      <div
        ref={panel}
        role="menu"
        tabIndex={-1}
        aria-label="Статус дня"
        className={styles.picker}
        style={place}
        onClick={(event) => event.stopPropagation()}
        onKeyDown={onKeyDown}
      >
        {CHOICES.map(({ code, text }) => (
          <button
            key={code}
            type="button"
            role="menuitemradio"
            aria-checked={code === picker.code}
            style={timesheetStatusStyle(code)}
            data-one-press
            onClick={() => onChoose(code)}
          >
            {text}
          </button>
        ))}
      </div>
    </div>
  );
}
