import { useLayoutEffect, useRef, useState } from 'react';
import { readTypedAmount } from '@/lib/wire/numbers';
import { AmountInput } from '@/ui/forms/AmountInput';
import styles from './calculatorTariffs.module.css';
import { useFieldLock } from './fieldLock';

interface NumberCellProps {
  /** Its name for screen readers; a visible one stands above as `title`. */
  label?: string;
  title?: string;
  /** Stands behind the figure. */
  unit?: string;
  /** Undefined is an empty field, 0 is a figure, NaN a text that is none: with one in it, a tariff must not be saved. */
  value: number | undefined;
  /** What is saved; another value is marked. */
  stored: number | undefined;
  onChange: (value: number | undefined) => void;
}

/** Says "не число" for NaN, when what was typed has gone with its tab. */
const PLAIN = new Intl.NumberFormat('ru-RU', { maximumFractionDigits: 20, useGrouping: false });
const toText = (value: number | undefined): string => (value === undefined ? '' : PLAIN.format(value));

/** A figure of a tariff. */
export function NumberCell({ label, title, unit, value, stored, onChange }: NumberCellProps) {
  const isLocked = useFieldLock();
  /** Null while nobody types. */
  const [typed, setTyped] = useState<string | null>(null);
  const isMeant = typed !== null && isStillMeant(typed, value);
  const field = useRef<HTMLInputElement>(null);
  // What takes the place of an emptied field must not stand before the next figure.
  useLayoutEffect(() => {
    if (typed !== null && !isMeant && document.activeElement === field.current) field.current?.select();
  });
  return (
    <AmountInput
      ref={field}
      label={title}
      aria-label={label}
      title={value === stored ? undefined : `Было: ${toText(stored) || 'пусто'}`}
      data-changed={value !== stored || undefined}
      className={styles.number}
      placeholder={unit}
      rightSection={unit && <span className={styles.unit}>{unit}</span>}
      rightSectionPointerEvents="none"
      readOnly={isLocked}
      value={isMeant ? typed : toText(value)}
      onFocus={(event) => event.currentTarget.select()}
      onBlur={() => Number.isNaN(value) || setTyped(null)}
      onChange={(text) => {
        setTyped(text);
        onChange(readTypedAmount(text, undefined));
      }}
    />
  );
}

/**
 * "1," and "1,50" stay as they are typed, and so does the 0 of "0,9" where no zero is stored. Where an empty field
 * stands for a figure, that figure takes its place at once.
 */
function isStillMeant(typed: string, value: number | undefined): boolean {
  const number = readTypedAmount(typed, undefined);
  return Object.is(number ?? 0, value ?? 0) || number === 0;
}
