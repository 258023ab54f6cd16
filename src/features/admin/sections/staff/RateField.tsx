import { AmountInput } from '@/ui/forms/AmountInput';

interface RateFieldProps {
  label: string;
  /** The label is for screen readers only. */
  inTable?: boolean;
  /** As it is typed. */
  value: string;
  onChange: (typed: string) => void;
}

/** Roubles. */
export function RateField({ label, inTable = false, value, onChange }: RateFieldProps) {
  return (
    <AmountInput
      {...(inTable ? { 'aria-label': label } : { label })}
      value={value}
      onChange={onChange}
      onFocus={(event) => {
        // What is typed takes the place of the 0 that a new employee starts with.
        if (value === '0') event.currentTarget.select();
      }}
    />
  );
}
