import {
  NativeSelect,
  type NativeSelectProps,
  Textarea,
  type TextareaProps,
  TextInput,
  type TextInputProps,
} from '@mantine/core';
import type { ReactNode } from 'react';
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

/** Fields side by side, where there is room. */
export function FieldRow({ children }: { children: ReactNode }) {
  return <div className={styles.row}>{children}</div>;
}
