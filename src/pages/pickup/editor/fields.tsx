import {
  NativeSelect,
  type NativeSelectProps,
  Textarea,
  type TextareaProps,
  TextInput,
  type TextInputProps,
} from '@mantine/core';
import type { ReactNode } from 'react';
import { CheckBox } from '@/ui/forms/CheckBox';
import styles from './editor.module.css';

/** The forms work with texts, not with events. */
type TextField<Props> = Omit<Props, 'value' | 'onChange'> & { onChange: (text: string) => void };

interface LabeledInputProps extends TextField<TextInputProps> {
  /** Nothing is shown as an empty field. */
  value: string | number | null | undefined;
}

export function LabeledInput({ value, onChange, ...rest }: LabeledInputProps) {
  return (
    <TextInput
      autoComplete="off"
      value={value ?? ''}
      onChange={(event) => onChange(event.currentTarget.value)}
      // Scrolling on with the pointer over a number would count it up or down.
      onWheel={rest.type === 'number' ? (event) => event.currentTarget.blur() : undefined}
      {...rest}
    />
  );
}

interface LabeledTextAreaProps extends TextField<TextareaProps> {
  value: string;
}

export function LabeledTextArea({ onChange, ...rest }: LabeledTextAreaProps) {
  return <Textarea rows={3} onChange={(event) => onChange(event.currentTarget.value)} {...rest} />;
}

interface LabeledSelectProps extends Omit<TextField<NativeSelectProps>, 'data'> {
  /** An id that is not among the options counts as no choice. */
  value: string;
  options: readonly { id: string; name: string }[];
}

export function LabeledSelect({ value, options, onChange, ...rest }: LabeledSelectProps) {
  return (
    <NativeSelect
      value={value}
      data={[{ value: '', label: 'Выберите…' }, ...options.map(({ id, name }) => ({ value: id, label: name }))]}
      onChange={(event) => onChange(event.currentTarget.value)}
      {...rest}
    />
  );
}

interface LabeledCheckboxProps {
  label: string;
  /** For screen readers, where the label is a whole line of facts. */
  name?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function LabeledCheckbox({ label, ...box }: LabeledCheckboxProps) {
  return <CheckBox {...box}>{label}</CheckBox>;
}

/** What helps to fill in the fields below or above. */
export function FieldHint({ children }: { children: ReactNode }) {
  return <p className={styles.hint}>{children}</p>;
}

/** Fields side by side, where there is room. */
export function FieldRow({ children }: { children: ReactNode }) {
  return <div className={styles.row}>{children}</div>;
}
