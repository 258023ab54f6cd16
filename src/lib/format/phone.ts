const NOT_DIGITS = /\D/g;
const FULL_LENGTH = 11;

/** "+7 (999) 123-45-67", or as much of it as the typed digits give. */
export function formatRuPhoneInput(text: string): string {
  const digits = text.replace(NOT_DIGITS, '');
  if (!digits) return '';
  const number = (/^[78]/.test(digits) ? `7${digits.slice(1)}` : `7${digits}`).slice(0, FULL_LENGTH);
  const area = number.slice(1, 4);
  const groups = [number.slice(4, 7), number.slice(7, 9), number.slice(9)].filter(Boolean).join('-');
  return `+7${area && ` (${area}`}${area.length === 3 ? ')' : ''}${groups && ` ${groups}`}`;
}

export function isFullRuPhone(text: string): boolean {
  return text.replace(NOT_DIGITS, '').length === FULL_LENGTH;
}

export interface PhoneEdit {
  text: string;
  /** Where the cursor belongs in the text. */
  caret: number;
}

/**
 * What a phone field holds after an edit. A separator deleted by itself would come back with the next formatting,
 * so that Backspace gets stuck on it: the digit beside it goes too.
 */
export function editRuPhone(before: string, typed: string, typedCaret: number, forward = false): PhoneEdit {
  let digits = typed.replace(NOT_DIGITS, '');
  let digitsBeforeCaret = typed.slice(0, typedCaret).replace(NOT_DIGITS, '').length;
  if (typed.length === before.length - 1 && digits === before.replace(NOT_DIGITS, '')) {
    const gone = forward ? digitsBeforeCaret : digitsBeforeCaret - 1;
    digits = digits.slice(0, Math.max(0, gone)) + digits.slice(gone + 1);
    if (!forward) digitsBeforeCaret = Math.max(0, gone);
  }
  const text = formatRuPhoneInput(digits);
  if (digits && !/^[78]/.test(digits)) digitsBeforeCaret += 1;
  return { text, caret: positionAfterDigits(text, digitsBeforeCaret) };
}

/** Right behind the digit; behind everything when it is the last one. */
function positionAfterDigits(text: string, count: number): number {
  let left = count;
  for (let position = 0; position < text.length; position += 1) {
    if (/\d/.test(text.charAt(position))) left -= 1;
    if (left === 0 && /\d/.test(text.slice(position + 1))) return position + 1;
  }
  return text.length;
}
