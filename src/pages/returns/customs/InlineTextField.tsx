import { TextInput } from '@mantine/core';
import { useState } from 'react';
import styles from './customs.module.css';

interface InlineTextFieldProps {
  label: string;
  /** Accessible name, where the label says too little. */
  name?: string;
  value: string;
  onChange: (value: string) => void;
  wide?: boolean;
  placeholder?: string;
  inputMode?: 'numeric';
}

/** A label and its line of text. What is typed may come back in a corrected form, which shows once the field is left. */
export function InlineTextField({ label, name = label, value, onChange, wide, ...input }: InlineTextFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <div className={styles.field} data-wide={wide}>
      <span aria-hidden="true">{label}</span>
      <TextInput
        {...input}
        aria-label={name}
        value={typed ?? value}
        onChange={(event) => {
          setTyped(event.currentTarget.value);
          onChange(event.currentTarget.value);
        }}
        onBlur={() => setTyped(null)}
      />
    </div>
  );
}
