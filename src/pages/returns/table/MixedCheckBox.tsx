import type { ComponentPropsWithoutRef } from 'react';

interface MixedCheckBoxProps extends Omit<ComponentPropsWithoutRef<'input'>, 'type' | 'onChange'> {
  checked: boolean;
  /** Some of what it stands for is chosen. Does not count while all is. */
  mixed: boolean;
  onChange: (checked: boolean) => void;
}

export function MixedCheckBox({ checked, mixed, onChange, ...input }: MixedCheckBoxProps) {
  return (
    <input
      {...input}
      ref={(box) => {
        // Markup has no word for it.
        if (box) box.indeterminate = mixed && !checked;
      }}
      type="checkbox"
      checked={checked}
      onChange={(event) => onChange(event.currentTarget.checked)}
    />
  );
}
