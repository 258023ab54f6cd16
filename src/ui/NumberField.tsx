import { TextInput } from '@mantine/core';
import { useState } from 'react';
import { readNumber } from '@/lib/wire/numbers';

const PLAIN = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 4, useGrouping: false });

const toNumber = (text: string) => readNumber(text) ?? 0;
const toText = (value: number) => (value === 0 ? '' : PLAIN.format(value));

interface NumberFieldProps {
  label: string;
  /** 0 is shown as an empty field. */
  value: number;
  /** Without it the field is read-only. */
  onChange?: (value: number) => void;
  placeholder?: string;
}

/** Takes a decimal comma and a decimal point, whatever the browser's language; a field of type `number` loses one of them. */
export function NumberField({ label, value, onChange, placeholder = '0' }: NumberFieldProps) {
  // "0," and "1,50" must stay on the screen while they are typed; a value set from outside replaces them.
  const [typed, setTyped] = useState('');
  return (
    <TextInput
      label={label}
      inputMode="decimal"
      autoComplete="off"
      placeholder={placeholder}
      readOnly={!onChange}
      value={toNumber(typed) === value ? typed : toText(value)}
      onChange={(event) => {
        const text = event.currentTarget.value.replace(/[^\d.,\s]/g, '');
        setTyped(text);
        onChange?.(toNumber(text));
      }}
    />
  );
}
