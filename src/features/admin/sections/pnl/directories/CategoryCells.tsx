import { NativeSelect } from '@mantine/core';
import { IconTrash } from '@tabler/icons-react';
import { IconButton } from '@/ui/IconButton';
import type { Column } from '@/ui/tables/columns';
import styles from './directories.module.css';

interface Category {
  id: string;
  name: string;
}

export const keyOfCategory = ({ id }: Category): string => id;

interface CellSelectProps {
  label: string;
  options: readonly (string | { value: string; label: string })[];
  value: string;
  onChange: (value: string) => void;
}

/** A choice inside a table; saved as soon as it is made. */
export function CellSelect({ label, options, value, onChange }: CellSelectProps) {
  return (
    <NativeSelect
      size="xs"
      className={styles.select}
      aria-label={label}
      data={[...options]}
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}

export function removalColumn<Row extends Category>(remove: (id: string) => void): Column<Row> {
  return {
    key: 'actions',
    title: 'Действия',
    head: <span />,
    width: 3.5,
    grow: 0,
    cell: ({ id, name }) => (
      <IconButton title={`Удалить ${name}`} className={styles.remove} onClick={() => remove(id)}>
        <IconTrash size={18} stroke={1.75} aria-hidden="true" />
      </IconButton>
    ),
  };
}
