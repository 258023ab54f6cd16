/*
 * A text field without state of its own: each change goes straight to onChange, and a FieldLock
 * above makes it read-only, not disabled.
 */
import { TextInput } from '@mantine/core';
import { useFieldLock } from './fieldLock';

interface TextCellProps {
  /** Its name for screen readers. */
  label: string;
  value: string;
  onChange: (value: string) => void;
}

export function TextCell({ label, value, onChange }: TextCellProps) {
  return (
    <TextInput
      aria-label={label}
      autoComplete="off"
      readOnly={useFieldLock()}
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}
