/*
 * Draws a labelled native select for numeric choices, which pass through the DOM as text.
 */
import { NativeSelect } from '@mantine/core';
import { useId } from 'react';
import styles from './integrations.module.css';

interface FigureChoiceProps {
  caption: string;
  choices: readonly (readonly [number, string])[];
  value: number;
  /**
   * Choosing 30 hands over '30', since a select's value is a string. Turning it back into a number
   * is left to the receiver.
   */
  onChange: (chosen: string) => void;
}

/** One of a few figures, its caption beside it. */
export function FigureChoice({ caption, choices, value, onChange }: FigureChoiceProps) {
  // Several of these stand on one page, and each label needs its own select.
  const id = useId();
  return (
    <div className={styles.choice}>
      <label htmlFor={id}>{caption}</label>
      <NativeSelect
        id={id}
        data={choices.map(([figure, label]) => ({ value: String(figure), label }))}
        value={value}
        onChange={(event) => onChange(event.currentTarget.value)}
      />
    </div>
  );
}
