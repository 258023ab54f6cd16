import { TextInput, type TextInputProps } from '@mantine/core';
import type { ChangeEvent } from 'react';
import type { MaskedEdit } from '@/lib/format/maskedDigits';

export interface MaskedInputProps extends Omit<TextInputProps, 'value' | 'onChange'> {
  value: string;
  onChange: (text: string) => void;
  edit: MaskedEdit;
}

/** Brings digits into their usual form while they are typed. The cursor stays where people correct something. */
export function MaskedInput({ value, onChange, edit, ...rest }: MaskedInputProps) {
  const change = (event: ChangeEvent<HTMLInputElement>) => {
    const field = event.currentTarget;
    const { nativeEvent } = event;
    const forward = nativeEvent instanceof InputEvent && nativeEvent.inputType === 'deleteContentForward';
    const { text, caret } = edit(value, field.value, field.selectionStart ?? field.value.length, forward);
    // Written here and not by the next render, which would move the cursor to the end.
    field.value = text;
    field.setSelectionRange(caret, caret);
    onChange(text);
  };
  return <TextInput {...rest} value={value} onChange={change} />;
}
