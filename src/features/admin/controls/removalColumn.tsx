import { IconTrash } from '@tabler/icons-react';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { IconButton } from '@/ui/IconButton';
import { CellSpinner } from '@/ui/Spinner';
import type { Column } from '@/ui/tables/columns';
import type { ReportError } from '../sectionTypes';
import styles from './controls.module.css';
import { useRowFocus } from './useRowFocus';

interface Removal<Row> {
  /** What is asked before. */
  question: string;
  remove: (row: Row) => Promise<unknown>;
  onError: ReportError;
}

/** The last column of a table whose rows can be deleted. */
export function removalColumn<Row extends { name: string }>(removal: Removal<Row>): Column<Row> {
  return {
    key: 'actions',
    title: 'Действия',
    head: <span />,
    width: 3.5,
    grow: 0,
    // In a card the icon needs no heading.
    cellProps: () => ({ 'data-label': '', className: styles.removal }),
    cell: (row) => <RemoveButton row={row} {...removal} />,
  };
}

/** Minds its own row, so that several can be on their way out. */
function RemoveButton<Row extends { name: string }>({ row, question, remove, onError }: Removal<Row> & { row: Row }) {
  const { busyKey, run } = useAction(onError);
  const busy = busyKey !== null;
  const press = () => {
    if (!askUser(question)) return;
    onError(null);
    void run('remove', () => remove(row), `Не удалось удалить «${row.name}»`);
  };
  return (
    <div ref={useRowFocus(busy)}>
      <IconButton
        title={`Удалить ${row.name}`}
        className={styles.remove}
        disabled={busy}
        data-one-press
        onClick={press}
      >
        {busy ? <CellSpinner /> : <IconTrash size={18} stroke={1.75} aria-hidden="true" />}
      </IconButton>
    </div>
  );
}
