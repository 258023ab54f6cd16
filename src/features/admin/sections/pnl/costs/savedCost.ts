/*
 * Turns a cost row into the texts that the table shows, and those texts into lines for the
 * clipboard. describeCost finds the place and the kind first, since the other texts depend on
 * them. savedCostText takes the finished texts, so a copy reads as the table does.
 */
import { DIRECTION_LABELS, type ExpenseCategory, transportLabelLower } from '../../../pnl/pnlModel';
import { formatRubPnl } from '../pnlFormat';
import {
  type CostKind,
  type CostPlace,
  costKind,
  type ExpenseEntryRow,
  formatExpenseCommentLine,
  normalizeCostType,
  placeCost,
  rowKeyOf,
  subdivisionLabel,
} from './costRows';

/** A cost in the words of the table. What it lacks is "—". */
export interface SavedCost {
  /**
   * For a salary useOpenCosts hands this key to fetchAccruals as the row id, so it has to stay
   * readable by readSalaryRowId.
   */
  key: string;
  row: ExpenseEntryRow;
  kind: CostKind;
  place: CostPlace;
  category: string;
  subdivision: string;
  type: string;
  /** "МСК → КГД паром" */
  way: string;
  amount: string;
  comment: string;
}

export function describeCost(
  row: ExpenseEntryRow,
  categories: readonly ExpenseCategory[],
  view: CostPlace,
  names: ReadonlyMap<string, string>,
): SavedCost {
  // Subdivision and type are taken from this place, not from the row itself.
  const place = placeCost(row, categories, view);
  const kind = costKind(row);
  return {
    key: rowKeyOf(row),
    row,
    kind,
    place,
    category: row.categoryName || '—',
    subdivision: subdivisionLabel(place, names),
    type: normalizeCostType(place.type),
    way: wayLabel(row) || '—',
    amount: formatRubPnl(row.amount),
    comment: commentOf(row, kind),
  };
}

export function wayLabel({ direction, transportType }: Pick<ExpenseEntryRow, 'direction' | 'transportType'>): string {
  // One without the other makes no way: the text is empty, and describeCost turns it into a dash.
  if (!direction || !transportType) return '';
  // A direction without a label is shown as its code.
  return `${DIRECTION_LABELS[direction] ?? direction} ${transportLabelLower(transportType)}`;
}

function commentOf(row: ExpenseEntryRow, kind: CostKind): string {
  // The kind is asked before the source, so a group gets its hint to press whatever its source is.
  if (kind === 'requestGroup') return `${row.comment} (нажмите для деталей)`;
  return row.source === 'expense_request' ? formatExpenseCommentLine(row) : row.comment || '—';
}

/** For the clipboard. */
export function savedCostText(cost: SavedCost, isMainline: boolean): string {
  return [
    `Статья: ${cost.category}`,
    `Подразделение: ${cost.subdivision}`,
    `Тип: ${cost.type}`,
    ...(isMainline ? [`Направление: ${cost.way}`] : []),
    `Сумма: ${cost.amount}`,
    `Комментарий: ${cost.comment}`,
  ].join('\n');
}
