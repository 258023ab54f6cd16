import { TextInput } from '@mantine/core';
import { useState } from 'react';
import { readNumber } from '@/lib/wire/numbers';
import styles from './calculatorTariffs.module.css';
import { useFieldLock } from './fieldLock';

interface NumberCellProps {
  /** Its name for screen readers; a visible one stands above as `title`. */
  label?: string;
  title?: string;
  /** Stands behind the figure. */
  unit?: string;
  /** Undefined is an empty field, 0 is a figure. */
  value: number | undefined;
  /** What holds today; another value is marked. */
  stored: number | undefined;
  onChange: (value: number | undefined) => void;
}

const toNumber = (text: string): number | undefined => readNumber(text) ?? undefined;
const toText = (value: number | undefined): string => (value === undefined ? '' : String(value).replace('.', ','));

/** A figure of a tariff. Takes a decimal comma and a decimal point. */
export function NumberCell({ label, title, unit, value, stored, onChange }: NumberCellProps) {
  const isLocked = useFieldLock();
  /** Null while nobody types. */
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <TextInput
      label={title}
      aria-label={label}
      title={value === stored ? undefined : `Сейчас: ${toText(stored) || 'пусто'}`}
      data-changed={value !== stored || undefined}
      className={styles.number}
      inputMode="decimal"
      autoComplete="off"
      placeholder={unit}
      rightSection={unit && <span className={styles.unit}>{unit}</span>}
      rightSectionPointerEvents="none"
      readOnly={isLocked}
      value={typed !== null && isStillMeant(typed, value) ? typed : toText(value)}
      onFocus={(event) => event.currentTarget.select()}
      onBlur={() => setTyped(null)}
      onChange={(event) => {
        const text = event.currentTarget.value.replace(/[^\d.,\s]/g, '');
        setTyped(text);
        onChange(toNumber(text));
      }}
    />
  );
}

/**
 * "1," and "1,50" stay as they are typed, and so does the 0 of "0,9" where no zero is stored. Where an empty field
 * stands for a figure, that figure takes its place at once.
 */
function isStillMeant(typed: string, value: number | undefined): boolean {
  const number = toNumber(typed);
  return (number ?? 0) === (value ?? 0) || number === 0;
}
