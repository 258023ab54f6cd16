/*
 * Gives the tables of categories their row key and a small select that passes a choice on at once.
 */
import { NativeSelect } from '@mantine/core';
import { keepChoiceWhileClosed } from '../../../controls/closedSelect';

export const keyOfCategory = ({ id }: { id: string }): string => id;

interface CellSelectProps {
  label: string;
  options: readonly (string | { value: string; label: string })[];
  value: string;
  onChange: (value: string) => void;
}

/** A choice inside a table; saved as soon as it is made. */
export function CellSelect({ label, options, value, onChange }: CellSelectProps) {
  // The select is controlled: a choice stays visible only if the caller passes it back as the
  // value.
  return (
    <NativeSelect
      size="xs"
      aria-label={label}
      data={[...options]}
      onKeyDown={keepChoiceWhileClosed}
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}
