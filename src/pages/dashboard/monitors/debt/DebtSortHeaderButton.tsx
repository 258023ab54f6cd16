/*
 * Draws one sortable heading and tells in its title and label which order the next press brings.
 * The order itself is kept by the owner of `sort`; a press only reports the column.
 */
import type { SortOrder } from '@/lib/lists/useTableSort';
import { type DebtColumn, firstDebtOrder } from './debtRows';

export interface DebtSortState {
  column: DebtColumn | null;
  order: SortOrder;
  press: (column: DebtColumn) => void;
}

interface DebtSortHeaderButtonProps {
  column: DebtColumn;
  label: string;
  showSums: boolean;
  sort: DebtSortState;
}

const WORDS: Record<SortOrder, string> = { asc: 'возрастанию', desc: 'убыванию' };

/** A heading that sorts, and says by its name how it will. */
export function DebtSortHeaderButton({ column, label, showSums, sort }: DebtSortHeaderButtonProps) {
  const isActive = sort.column === column;
  // The active column flips its order, any other starts with its own first order. This only words
  // the button, so `sort.press` has to follow the same rule.
  const next = isActive ? (sort.order === 'asc' ? 'desc' : 'asc') : firstDebtOrder(column);
  // The unbilled column holds two values, so its name says which one counts: the sum if sums are
  // shown, else the number of shipments.
  const name = column === 'unbilled' ? `${label}: по ${showSums ? 'сумме' : 'количеству перевозок'}` : label;
  const now = isActive ? `, по ${WORDS[sort.order]}` : '';
  return (
    <button
      type="button"
      data-column={column}
      title={`${name}: сортировать по ${WORDS[next]}`}
      aria-label={`${name}${now}. Сортировать по ${WORDS[next]}`}
      onClick={() => sort.press(column)}
    >
      {label} {isActive ? (sort.order === 'asc' ? '↑' : '↓') : '↕'}
    </button>
  );
}
