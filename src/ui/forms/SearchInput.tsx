import { TextInput, type TextInputProps } from '@mantine/core';
import { IconSearch } from '@tabler/icons-react';

interface SearchInputProps extends Omit<TextInputProps, 'label' | 'value' | 'onChange'> {
  /** The field's name for screen readers. */
  label: string;
  value: string;
  onChange: (text: string) => void;
}

/** A field that narrows a list; its magnifier stands for a visible label. */
export function SearchInput({ label, onChange, ...field }: SearchInputProps) {
  return (
    <TextInput
      type="search"
      leftSection={<IconSearch size={20} stroke={1.75} aria-hidden="true" />}
      aria-label={label}
      autoComplete="off"
      {...field}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}
