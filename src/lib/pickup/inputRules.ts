import { isoDate, parseDateOnly } from '@/lib/dates/calendar';

/** Something typed that cannot be used; the message says what. */
export class PickupValidationError extends Error {
  constructor(
    message: string,
    readonly status = 400,
  ) {
    super(message);
  }
}

export function assertPickupInput(condition: unknown, message: string): asserts condition {
  if (!condition) throw new PickupValidationError(message);
}

/** "YYYY-MM-DD" of a day that the calendar has. */
export function assertIsoDate(text: string): void {
  const day = parseDateOnly(text);
  assertPickupInput(day && isoDate(day) === text, 'Укажите корректную дату');
}

export function isValidTimeHHMM(text: string): boolean {
  return /^(?:[01]\d|2[0-3]):[0-5]\d$/.test(text);
}

/** A text without blanks around it, cut to so many characters; "" for anything else. */
export function clipText(value: unknown, max = 1000): string {
  return typeof value === 'string' ? value.trim().slice(0, max) : '';
}
