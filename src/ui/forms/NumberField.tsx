import { useState } from 'react';
import { readTypedAmount } from '@/lib/wire/numbers';
import { AmountInput, type AmountInputProps } from './AmountInput';

/** Says "не число" for NaN: of a text that is no amount no more is known once its field has gone and come back. */
const PLAIN = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 4, useGrouping: false });

interface NumberFieldProps<Value> extends Omit<AmountInputProps, 'value' | 'onChange' | 'readOnly'> {
  /** NaN stands for a text that is no amount. Forms that no browser checks look for it with `holdsFaultyAmount`. */
  value: Value;
  /** Without it the field is read-only. */
  onChange?: (value: Value) => void;
}

/** An amount that its form keeps as a number; 0 is shown as an empty field. */
export function NumberField({ value, onChange, placeholder = '0', ...input }: NumberFieldProps<number>) {
  return <AmountInput {...input} placeholder={placeholder} {...useNumberText(value, 0, onChange)} />;
}

/** The same where an empty field stands for null, and 0 is a figure. */
export function OptionalNumberField({ value, onChange, ...input }: NumberFieldProps<number | null>) {
  return <AmountInput {...input} {...useNumberText(value, null, onChange)} />;
}

function useNumberText<None>(value: number | None, none: None, onChange?: (value: number | None) => void) {
  // "0," and "1,50" must stay on the screen while they are typed; a value set from outside replaces them.
  const [typed, setTyped] = useState('');
  const known = typeof value === 'number' && value !== none ? PLAIN.format(value) : '';
  return {
    value: Object.is(readTypedAmount(typed, none), value) ? typed : known,
    readOnly: !onChange,
    onChange: (text: string) => {
      setTyped(text);
      onChange?.(readTypedAmount(text, none));
    },
  };
}
