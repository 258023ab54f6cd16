import { TextInput } from '@mantine/core';
import { useState } from 'react';
import styles from '../../customerSettings/customerSettings.module.css';

interface SavedTimeFieldProps {
  label: string;
  /** As it is stored. */
  time: string;
  saving: boolean;
  onSave: (time: string) => void;
}

/** A time that is saved when it stands: on Enter and when the field is left, not with its first digit. */
export function SavedTimeField({ label, time, saving, onSave }: SavedTimeFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  // What was sent stays on the screen until the back end has taken or refused it.
  const [sent, setSent] = useState<string | null>(null);
  const [wasSaving, setWasSaving] = useState(saving);
  if (saving !== wasSaving) {
    setWasSaving(saving);
    if (!saving) setSent(null);
  }
  const save = () => {
    if (typed === null) return;
    setTyped(null);
    if (typed === (sent ?? time)) return;
    setSent(typed);
    onSave(typed);
  };
  return (
    <TextInput
      type="time"
      size="xs"
      className={styles.time}
      aria-label={label}
      aria-busy={saving}
      value={typed ?? sent ?? time}
      onChange={(event) => setTyped(event.currentTarget.value)}
      onBlur={save}
      onKeyDown={(event) => event.key === 'Enter' && save()}
    />
  );
}
