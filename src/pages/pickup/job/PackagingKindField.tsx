/*
 * Draws a text field with a native datalist of packaging kinds, which suggests values and leaves
 * the typed text unrestricted.
 */
import { useId } from 'react';
import { LabeledInput } from '../editor/fields';

/** The usual ones; any other text is as good. */
const PACKAGING_KINDS = [
  'Рулон',
  'Коробка',
  'Короб',
  'Паллета',
  'Паллет',
  'Мешок',
  'Бочка',
  'Ящик',
  'Пачка',
  'Комплект',
  'Тара',
  'Катушка',
  'Бухта',
  'Поддон',
];

interface PackagingKindFieldProps {
  label: string;
  value: string;
  onChange: (kind: string) => void;
}

export function PackagingKindField(props: PackagingKindFieldProps) {
  // The input finds its datalist by id, so each field on the page needs one of its own.
  const listId = useId();
  return (
    <>
      <LabeledInput {...props} placeholder="Выберите или введите" list={listId} />
      <datalist id={listId}>
        {PACKAGING_KINDS.map((kind) => (
          <option key={kind} value={kind} />
        ))}
      </datalist>
    </>
  );
}
