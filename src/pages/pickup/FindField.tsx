import { Button, TextInput } from '@mantine/core';
import { type KeyboardEvent, useState } from 'react';
import styles from './FindField.module.css';

interface FindFieldProps {
  /** Accessible name; the heading above tells it to everybody else. */
  label: string;
  placeholder: string;
  autoFocus?: boolean;
  /** A search is under way. */
  busy: boolean;
  onFind: (text: string) => void;
}

/** A search that is sent by its own button. */
export function FindField({ label, placeholder, autoFocus, busy, onFind }: FindFieldProps) {
  const [text, setText] = useState('');
  const handleKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    // The form around the field must not go out half filled in.
    event.preventDefault();
    if (!busy) onFind(text);
  };
  return (
    <div className={styles.find}>
      <TextInput
        type="search"
        aria-label={label}
        placeholder={placeholder}
        autoFocus={autoFocus}
        autoComplete="off"
        enterKeyHint="search"
        value={text}
        onChange={(event) => setText(event.currentTarget.value)}
        onKeyDown={handleKey}
      />
      <Button variant="default" disabled={busy} onClick={() => onFind(text)}>
        Найти
      </Button>
    </div>
  );
}
