import { editDigits, type MaskedEdit, positionAfterDigits } from './maskedDigits';

const NOT_DIGITS = /\D/g;
const FULL_LENGTH = 11;

/** Of another country, or a plus that may become one. No country begins with 89: whoever writes "+8 912…" means his own. */
const isForeign = (text: string): boolean => /^\s*\+(?:(?!7|89)\d|$)/.test(text);

/** "+7 (999) 123-45-67", or as much of it as the typed digits give. A number of another country stays as it is. */
export function formatRuPhoneInput(text: string): string {
  if (isForeign(text)) return text;
  const digits = text.replace(NOT_DIGITS, '');
  if (!digits) return '';
  const number = (/^[78]/.test(digits) ? `7${digits.slice(1)}` : `7${digits}`).slice(0, FULL_LENGTH);
  const area = number.slice(1, 4);
  const groups = [number.slice(4, 7), number.slice(7, 9), number.slice(9)].filter(Boolean).join('-');
  return `+7${area && ` (${area}`}${area.length === 3 ? ')' : ''}${groups && ` ${groups}`}`;
}

/** Whether somebody can be called by it: other countries have shorter and longer numbers. */
export function isFullPhone(text: string): boolean {
  const { length } = text.replace(NOT_DIGITS, '');
  return isForeign(text) ? length >= 10 && length <= 15 : length === FULL_LENGTH;
}

/** What a phone field holds after an edit. */
export const editRuPhone: MaskedEdit = (before, typed, typedCaret, forward) => {
  // The plus of a deleted number would make another country's of the next one.
  if (before === '+7' && typed === '+') return { text: '', caret: 0 };
  if (isForeign(typed)) return { text: typed, caret: typedCaret };
  const { digits, digitsBeforeCaret } = editDigits(before, typed, typedCaret, forward);
  const text = formatRuPhoneInput(digits);
  const added = digits && !/^[78]/.test(digits) ? 1 : 0;
  return { text, caret: positionAfterDigits(text, digitsBeforeCaret + added) };
};
