import { editDigits, type MaskedEdit, positionAfterDigits } from './maskedDigits';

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

/** What a phone field holds after an edit. */
export const editRuPhone: MaskedEdit = (before, typed, typedCaret, forward) => {
  const { digits, digitsBeforeCaret } = editDigits(before, typed, typedCaret, forward);
  const text = formatRuPhoneInput(digits);
  const added = digits && !/^[78]/.test(digits) ? 1 : 0;
  return { text, caret: positionAfterDigits(text, digitsBeforeCaret + added) };
};
