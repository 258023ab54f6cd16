import { editDigits, type MaskedEdit, positionAfterDigits } from '@/lib/format/maskedDigits';

// The number under which a customs declaration is registered: 8 digits, its date, 7 digits.

const TD_NUMBER_GROUPS = [8, 6, 7];

export const TD_NUMBER_PLACEHOLDER = TD_NUMBER_GROUPS.map((digits) => '0'.repeat(digits)).join('/');

/** What is typed, in groups as far as the digits go. */
export function maskTdNumberInput(text: string): string {
  const digits = text.replace(/\D/g, '');
  let start = 0;
  const groups = TD_NUMBER_GROUPS.map((length) => {
    const group = digits.slice(start, start + length);
    start += length;
    return group;
  });
  return groups.filter(Boolean).join('/');
}

/** What the field of the number holds after an edit. */
export const editTdNumber: MaskedEdit = (before, typed, typedCaret, forward) => {
  const { digits, digitsBeforeCaret } = editDigits(before, typed, typedCaret, forward);
  const text = maskTdNumberInput(digits);
  return { text, caret: positionAfterDigits(text, digitsBeforeCaret) };
};

/** A stored number in its groups, without a middle part that is no date; "" when it has no digits. */
export function tdNumberDisplay(text: string): string {
  const [office = '', date, ...rest] = text.split('/').map((part) => part.trim());
  const isDate = rest.length === 0 || /^\d{6}$/.test(date ?? '');
  return maskTdNumberInput([office, isDate ? date : '', ...rest].join('/'));
}
