import type { TimesheetDayCode } from '@/lib/timesheet/dayCodes';
import { readStrictAmount } from '@/lib/wire/numbers';
import type { AccrualType } from '../../staff/accrualRules';
import { readHours } from '../../staff/staffRules';
import { cellStatusOrDefault } from './timesheetMath';
import type { DayChange, TimesheetDay } from './timesheetMonth';

// What a tap, a choice and a typed text write into a day.

/** The code of a day as its button shows it; "" for an empty one. */
export function shownCode(type: AccrualType, day: TimesheetDay): TimesheetDayCode | '' {
  return type === 'hour' ? cellStatusOrDefault(day) : day.code;
}

/** `before` is the day from which the last tap has taken its "Я". */
export function tapDay(type: AccrualType, day: TimesheetDay, before?: TimesheetDay): DayChange[] {
  if (shownCode(type, day) === 'Я') return writeValue(type, type === 'hour' ? 'В' : '');
  const { value, shiftCost: cost } = before ?? { value: 'Я', shiftCost: null };
  return [{ kind: 'value', value }, ...(cost === null ? [] : [{ kind: 'shiftCost', cost } as const])];
}

/** "" empties the day. */
export function chooseCode(type: AccrualType, day: TimesheetDay, code: TimesheetDayCode | ''): DayChange[] {
  // Who was there keeps the hours. Whoever is paid by the day has none: there they would stand for an empty day.
  return writeValue(type, code === 'Я' && type === 'hour' && day.hours > 0 ? String(day.hours) : code);
}

/** A shift that was not worked costs nothing of its own. That goes first, in a save of its own. */
function writeValue(type: AccrualType, value: string): DayChange[] {
  const change: DayChange = { kind: 'value', value };
  return type === 'shift' && value !== 'Я' ? [{ kind: 'shiftCost', cost: null }, change] : [change];
}

/** An emptied field leaves that somebody was there; what is no time of a day changes nothing. */
export function typeHours(text: string): DayChange[] {
  if (!text.trim()) return [{ kind: 'value', value: 'Я' }];
  const hours = readHours(text) ?? Number.NaN;
  return hours >= 0 && hours <= 24 ? [{ kind: 'value', value: String(hours) }] : [];
}

/** An emptied field leaves the rate; what is no amount changes nothing. */
export function typeShiftCost(text: string): DayChange[] {
  const cost = readStrictAmount(text);
  return cost === null && text.trim() ? [] : [{ kind: 'shiftCost', cost }];
}
