import { TextInput, type TextInputProps } from '@mantine/core';
import type { ChangeEvent } from 'react';
import { editRuPhone } from '@/lib/format/phone';

interface RuPhoneInputProps extends Omit<TextInputProps, 'value' | 'onChange' | 'type'> {
  value: string;
  onChange: (phone: string) => void;
}

/** Writes a Russian phone number into its usual form while it is typed. */
export function RuPhoneInput({ value, onChange, ...rest }: RuPhoneInputProps) {
  const edit = (event: ChangeEvent<HTMLInputElement>) => {
    const field = event.currentTarget;
    const { nativeEvent } = event;
    const forward = nativeEvent instanceof InputEvent && nativeEvent.inputType === 'deleteContentForward';
    const { text, caret } = editRuPhone(value, field.value, field.selectionStart ?? field.value.length, forward);
    // Written here and not by the next render, which would move the cursor to the end.
    field.value = text;
    field.setSelectionRange(caret, caret);
    onChange(text);
  };
  return (
    <TextInput
      type="tel"
      inputMode="tel"
      autoComplete="tel"
      placeholder="+7 (999) 123-45-67"
      {...rest}
      value={value}
      onChange={edit}
    />
  );
}
