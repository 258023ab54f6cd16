import { TextInput, type TextInputProps } from '@mantine/core';
import { useMergedRef } from '@mantine/hooks';
import { useEffect, useRef, useState } from 'react';
import { readStrictAmount } from '@/lib/wire/numbers';

export interface AmountInputProps extends Omit<TextInputProps, 'value' | 'onChange' | 'error' | 'type' | 'inputMode'> {
  /** As it is typed. */
  value: string;
  onChange: (typed: string) => void;
  /** What is said of a text that is no amount. */
  fault?: string;
}

/** "1 5" is on its way to "1 500". */
const isUnfinished = (typed: string) => ['0', '00'].some((more) => readStrictAmount(typed + more) !== null);

/**
 * A field for a sum, a weight or a price. With a text that is no amount it says so, and its form is not sent. Takes a
 * decimal comma and a decimal point, whatever the browser's language; a field of type `number` loses one of them.
 */
export function AmountInput(props: AmountInputProps) {
  const { value, onChange, fault = 'Нужно число от 0', ref, onBlur, ...rest } = props;
  const [isTyping, setTyping] = useState(false);
  const field = useRef<HTMLInputElement>(null);
  const isFaulty = value.trim() !== '' && readStrictAmount(value) === null;
  useEffect(() => field.current?.setCustomValidity(isFaulty ? fault : ''), [isFaulty, fault]);
  return (
    <TextInput
      autoComplete="off"
      {...rest}
      ref={useMergedRef(ref, field)}
      inputMode="decimal"
      error={isFaulty && !(isTyping && isUnfinished(value)) && fault}
      value={value}
      onChange={(event) => {
        setTyping(true);
        onChange(event.currentTarget.value.replace(/\s*₽\s*$/, ''));
      }}
      onInvalid={() => setTyping(false)}
      onBlur={(event) => {
        setTyping(false);
        onBlur?.(event);
      }}
    />
  );
}
