import { TextInput, type TextInputProps } from '@mantine/core';
import { useState } from 'react';
import { isoDateToRu, ruDateToIso } from './ruDates';

interface RuDateFieldProps extends Omit<TextInputProps, 'type' | 'value' | 'onChange'> {
  /** "dd.mm.yyyy", like the result. */
  value: string;
  /** "" when the field was cleared. */
  onChange: (date: string) => void;
}

/** A year that is being typed goes through "0002" and "0202". */
const FIRST_YEAR = '1900';

export function RuDateField({ value, onChange, onBlur, ...field }: RuDateFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <TextInput
      {...field}
      type="date"
      value={typed ?? ruDateToIso(value)}
      onChange={({ currentTarget: { value: date } }) => {
        setTyped(date);
        if (date === '' || date >= FIRST_YEAR) onChange(isoDateToRu(date));
      }}
      onBlur={(event) => {
        setTyped(null);
        onBlur?.(event);
      }}
    />
  );
}
