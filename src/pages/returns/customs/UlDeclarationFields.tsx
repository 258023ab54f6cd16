/*
 * Edits the number and date of a packing list and its declaration number, and hands all three over
 * together when a field is left or the sheet is closed. Until then the input lives in `typed`,
 * while `known` remembers the stored values last seen. Comparing these with the current props
 * shows what has changed outside, and that alone replaces typed text.
 */
import { TextInput } from '@mantine/core';
import { useEffect, useEffectEvent, useState } from 'react';
import styles from './customs.module.css';
import { RuDateField } from './RuDateField';

export interface UlDeclaration {
  /** As shown and printed. */
  ulNumber: string;
  tdNumber: string;
  /** "dd.mm.yyyy" or "". */
  tdDate: string;
}

interface UlDeclarationFieldsProps extends UlDeclaration {
  sheetId: string;
  onChange: (declaration: UlDeclaration) => void;
}

const FIELDS = ['ulNumber', 'tdNumber', 'tdDate'] as const;

/** Number and date of a packing list, and the declaration under which it travels. */
export function UlDeclarationFields(props: UlDeclarationFieldsProps) {
  // Another sheet mounts new fields with its own values, while the unmounting of the old ones
  // hands over what was still being typed.
  return <Fields key={props.sheetId} {...props} />;
}

function Fields({ ulNumber, tdNumber, tdDate, onChange }: UlDeclarationFieldsProps) {
  const stored: UlDeclaration = { ulNumber, tdNumber, tdDate };
  const [known, setKnown] = useState(stored);
  const [typed, setTyped] = useState(stored);
  // Setting state while rendering makes React render again at once, and it ends there because
  // `known` then equals `stored`. If a new `tdDate` arrives while the number is half typed,
  // `changed` is ['tdDate'] and the number stays.
  const changed = FIELDS.filter((field) => stored[field] !== known[field]);
  if (changed.length > 0) {
    // Only what is new: another field may be half typed.
    setKnown(stored);
    setTyped({ ...typed, ...Object.fromEntries(changed.map((field) => [field, stored[field]])) });
  }

  // Returns the trimmed values even when there is nothing to report, so that leaving a field also
  // tidies what it shows.
  const handOver = () => {
    const next = {
      // A list can't be without a number.
      ulNumber: typed.ulNumber.trim() || ulNumber,
      tdNumber: typed.tdNumber.trim(),
      tdDate: typed.tdDate.trim(),
    };
    // The stored side is trimmed too: spaces around a stored value are no change by themselves.
    if (FIELDS.some((field) => next[field] !== stored[field].trim())) onChange(next);
    return next;
  };
  const leaveField = () => setTyped(handOver());
  // Another sheet may be opened from within a field.
  const close = useEffectEvent(handOver);
  // The empty dependency list makes the cleanup run on unmount and not after every keystroke. The
  // effect event still sees the latest typed values, which a plain closure from the first render
  // would not.
  useEffect(() => () => void close(), []);

  const change = (field: keyof UlDeclaration) => (value: string) => setTyped((old) => ({ ...old, [field]: value }));
  return (
    <fieldset className={`q-card ${styles.panel}`}>
      <legend className={styles.title}>Таможенная декларация</legend>
      <div className={styles.declaration}>
        <TextInput
          label="УЛ №"
          value={typed.ulNumber}
          onChange={(event) => change('ulNumber')(event.currentTarget.value)}
          onBlur={leaveField}
        />
        <TextInput
          label="Номер ТД"
          value={typed.tdNumber}
          onChange={(event) => change('tdNumber')(event.currentTarget.value)}
          onKeyDown={(event) => {
            // Enter leaves the field, so the values go over by the same path as on blur.
            if (event.key === 'Enter') event.currentTarget.blur();
          }}
          onBlur={leaveField}
        />
        <RuDateField label="Дата УЛ" value={typed.tdDate} onChange={change('tdDate')} onBlur={leaveField} />
      </div>
    </fieldset>
  );
}
