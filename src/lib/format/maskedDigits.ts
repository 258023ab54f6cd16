// For fields that put digits into groups while they are typed.

const NOT_DIGITS = /\D/g;

/** Gives what the field holds after an edit, and where the cursor belongs. `forward`: by the Delete key. */
export type MaskedEdit = (
  before: string,
  typed: string,
  typedCaret: number,
  forward?: boolean,
) => { text: string; caret: number };

/**
 * The digits that an edit leaves. A separator deleted by itself would come back with the next formatting, so that
 * Backspace gets stuck on it: the digit beside it goes too.
 */
export function editDigits(before: string, typed: string, typedCaret: number, forward = false) {
  let digits = typed.replace(NOT_DIGITS, '');
  let digitsBeforeCaret = typed.slice(0, typedCaret).replace(NOT_DIGITS, '').length;
  if (typed.length === before.length - 1 && digits === before.replace(NOT_DIGITS, '')) {
    const gone = forward ? digitsBeforeCaret : digitsBeforeCaret - 1;
    digits = digits.slice(0, Math.max(0, gone)) + digits.slice(gone + 1);
    if (!forward) digitsBeforeCaret = Math.max(0, gone);
  }
  return { digits, digitsBeforeCaret };
}

/** Right behind the digit; behind everything when it is the last one. */
export function positionAfterDigits(text: string, count: number): number {
  let left = count;
  for (let position = 0; position < text.length; position += 1) {
    if (/\d/.test(text.charAt(position))) left -= 1;
    if (left === 0 && /\d/.test(text.slice(position + 1))) return position + 1;
  }
  return text.length;
}
