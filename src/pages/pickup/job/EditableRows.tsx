/*
 * Edits a list that its parent owns. Each change of a field, removal or addition builds a new
 * array and passes it to `onChange`; `rows` itself is never altered. A new row appears once the
 * parent has passed the longer list back, and then its first input takes the focus.
 */
import { Button } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { IconButton } from '@/ui/IconButton';
import styles from './jobEditor.module.css';

interface EditableRowsProps<Row> {
  rows: readonly Row[];
  onChange: (rows: Row[]) => void;
  /** What a new row begins with. */
  blank: Row;
  addText: string;
  removeLabel: string;
  /** The fields of one row. */
  children: (row: Row, patch: (fields: Partial<Row>) => void) => ReactNode;
}

/** Rows of fields that people add and remove. */
export function EditableRows<Row extends object>(props: EditableRowsProps<Row>) {
  const { rows, onChange, blank, addText, removeLabel, children } = props;
  const list = useRef<HTMLUListElement>(null);
  // Tells an addition from other changes of length. Without it, the first render or a removal
  // would also pull the focus into the last row.
  const isAdded = useRef(false);
  useEffect(() => {
    if (isAdded.current && rows.length > 0) list.current?.lastElementChild?.querySelector('input')?.focus();
    // Cleared after every change of length, so one press moves the focus at most once.
    isAdded.current = false;
  }, [rows.length]);

  return (
    <>
      <ul ref={list} className={styles.rows}>
        {rows.map((row, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no names, and their fields no state of their own
          <li key={place} className={styles.row}>
            <div className={styles.fields}>
              {children(row, (fields) => onChange(rows.with(place, { ...row, ...fields })))}
            </div>
            <IconButton
              title={removeLabel}
              className={styles.remove}
              data-one-press
              onClick={() => onChange(rows.toSpliced(place, 1))}
            >
              <IconTrash size={20} stroke={1.75} aria-hidden="true" />
            </IconButton>
          </li>
        ))}
      </ul>
      <Button
        variant="default"
        className={styles.add}
        onClick={() => {
          isAdded.current = true;
          // A copy, so that two added rows are not the same object as `blank`.
          onChange([...rows, { ...blank }]);
        }}
      >
        {addText}
      </Button>
    </>
  );
}
