import { useState } from 'react';
import { readPlainNumber } from '@/lib/wire/numbers';
import { LabeledInput } from '../editor/fields';

/** Left empty, it is one place; but not before somebody could type another number. */
export function PlaceCountField({ count, onChange }: { count: number; onChange: (count: number) => void }) {
  const [isEmptied, setEmptied] = useState(false);
  return (
    <LabeledInput
      label="Количество"
      type="number"
      min={1}
      step={1}
      required
      value={isEmptied ? '' : count}
      onChange={(text) => {
        setEmptied(text === '');
        onChange(readPlainNumber(text) ?? 1);
      }}
      onBlur={() => setEmptied(false)}
    />
  );
}
