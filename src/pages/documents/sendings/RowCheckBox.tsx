import type { ChangeEvent, MouseEvent } from 'react';
import styles from './sendings.module.css';

interface RowCheckBoxProps {
  label: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

/** Selects a row, or all of them; a press on it does not open the row. */
export function RowCheckBox({ label, checked, onChange }: RowCheckBoxProps) {
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keys are those of the box inside
    <label className={styles.select} onClick={(event: MouseEvent) => event.stopPropagation()}>
      <input
        type="checkbox"
        aria-label={label}
        checked={checked}
        onChange={(event: ChangeEvent<HTMLInputElement>) => onChange(event.currentTarget.checked)}
      />
    </label>
  );
}

/** The set without what has been done. Whoever has ticked more meanwhile keeps that. */
export const withoutKeys = (keys: ReadonlySet<string>, done: ReadonlySet<string>): Set<string> =>
  new Set([...keys].filter((key) => !done.has(key)));

/** The set with the key, or without it. */
export function withKey(keys: ReadonlySet<string>, key: string, isIn: boolean): Set<string> {
  const changed = new Set(keys);
  if (isIn) changed.add(key);
  else changed.delete(key);
  return changed;
}
