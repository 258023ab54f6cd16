import { TextInput } from '@mantine/core';
import { useFaultWhenLeft } from '@/ui/fieldFaults';
import { readRate } from './employeeDraft';

interface RateFieldProps {
  label: string;
  /** The label is for screen readers only. */
  inTable?: boolean;
  /** As it is typed. */
  value: string;
  onChange: (typed: string) => void;
}

/** Roubles, with a comma or a point. */
export function RateField({ label, inTable = false, value, onChange }: RateFieldProps) {
  const fault = useFaultWhenLeft(readRate(value) === null ? 'Нужно число от 0' : null);
  return (
    <TextInput
      {...(inTable ? { 'aria-label': label } : { label })}
      {...fault}
      inputMode="decimal"
      autoComplete="off"
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
      onFocus={(event) => {
        // What is typed takes the place of the 0 that a new employee starts with.
        if (value === '0') event.currentTarget.select();
      }}
    />
  );
}
