import { editsToSave } from '../../../mergeEdits';
import type { ExpenseEntryRow } from './costRows';
import { type CostChange, isSameCost } from './manualEntryItems';

/** What of a cost can be changed. */
const fieldsOf = ({ categoryId, amount, comment }: CostChange | ExpenseEntryRow) => ({ categoryId, amount, comment });

/**
 * The change on top of what others have made of the cost since it was opened; `present` are the costs of the month as they are
 * now. Null when the others' values shall stay.
 */
export function changeToSave(
  opened: ExpenseEntryRow,
  change: CostChange,
  present: readonly ExpenseEntryRow[],
): CostChange | null {
  const { source, id } = opened;
  const stored = present.find(
    (cost) => cost.source === source && (source === 'manual' ? isSameCost(cost, opened) : cost.id === id),
  );
  const fields = editsToSave({
    opened: fieldsOf(opened),
    mine: fieldsOf(change),
    present: stored && fieldsOf(stored),
    wordings: {
      categoryId: 'Статья',
      amount: 'Сумма',
      comment: 'Комментарий',
      ...Object.fromEntries([stored, change].map((cost) => [cost?.categoryId, cost?.categoryName])),
    },
  });
  return fields && { ...change, ...fields };
}
