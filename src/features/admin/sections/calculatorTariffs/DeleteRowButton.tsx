import { IconTrash } from '@tabler/icons-react';
import { IconButton } from '@/ui/IconButton';
import { useFieldLock } from './fieldLock';

const TITLE = 'Удалить';

interface DeleteRowButtonProps {
  /** What the row is called. */
  label: string;
  onDelete: () => void;
}

/** Takes its row out of the list. The focus goes on to a neighbour, for it would be lost with the row. */
export function DeleteRowButton({ label, onDelete }: DeleteRowButtonProps) {
  return (
    <IconButton
      title={TITLE}
      aria-label={`${TITLE} ${label}`}
      disabled={useFieldLock()}
      data-one-press
      onClick={({ currentTarget }) => {
        const list = currentTarget.closest('ul, table')?.querySelectorAll<HTMLElement>(`button[title="${TITLE}"]`);
        const all = [...(list ?? [])];
        const at = all.indexOf(currentTarget);
        (all[at - 1] ?? all[at + 1])?.focus();
        onDelete();
      }}
    >
      <IconTrash size={18} stroke={1.75} aria-hidden="true" />
    </IconButton>
  );
}
