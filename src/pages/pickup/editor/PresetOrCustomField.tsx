import { NativeSelect } from '@mantine/core';
import { useState } from 'react';
import { AmountInput } from '@/ui/forms/AmountInput';
import styles from './editor.module.css';
import { LabeledInput, LabeledTextArea } from './fields';

export interface Preset {
  value: string;
  label: string;
}

/** The choice that lets people write their own text. */
export const CUSTOM_OPTION_VALUE = '__custom__';

export function isPresetValue(presets: readonly Preset[], text: string): boolean {
  const value = text.trim();
  return value !== '' && presets.some((preset) => preset.value === value);
}

interface PresetOrCustomFieldProps {
  label: string;
  value: string;
  onChange: (text: string) => void;
  presets: readonly Preset[];
  /** What the list says while nothing is chosen. */
  emptyText?: string;
  required?: boolean;
  /** These belong to the field for a text of one's own. */
  placeholder?: string;
  inputType?: 'text' | 'number' | 'amount';
  min?: number;
  /** Room for several lines. */
  multiline?: boolean;
}

/** A list of the usual values, and a field for any other one. */
export function PresetOrCustomField({ label, value, onChange, presets, ...rest }: PresetOrCustomFieldProps) {
  const { emptyText = '— Выберите из списка —', required = false, inputType = 'text', multiline, ...input } = rest;
  const isOwnText = value.trim() !== '' && !isPresetValue(presets, value);
  // While it is typed, the text may be empty or happen to be one of the list; not so what the form fills in itself.
  const [typed, setTyped] = useState<string | null>(null);
  const isCustom = isOwnText || value === typed;

  const type = (text: string) => {
    setTyped(text);
    onChange(text);
  };
  const choose = (choice: string) => {
    if (choice === CUSTOM_OPTION_VALUE) {
      type(isOwnText ? value : '');
      return;
    }
    setTyped(null);
    onChange(choice);
  };
  const field = { 'aria-label': `${label}: свой вариант`, required, value, onChange: type };
  return (
    <div className={styles.choice}>
      <NativeSelect
        label={label}
        required={required}
        value={isCustom ? CUSTOM_OPTION_VALUE : value.trim()}
        data={[{ value: '', label: emptyText }, ...presets, { value: CUSTOM_OPTION_VALUE, label: 'Свой вариант…' }]}
        onChange={(event) => choose(event.currentTarget.value)}
      />
      {isCustom &&
        (multiline ? (
          <LabeledTextArea {...field} placeholder={input.placeholder} />
        ) : inputType === 'amount' ? (
          <AmountInput {...field} placeholder={input.placeholder} />
        ) : (
          <LabeledInput {...field} {...input} type={inputType} />
        ))}
    </div>
  );
}
