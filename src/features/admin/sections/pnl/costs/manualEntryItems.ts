import { randomId } from '@/lib/browser/randomId';
import { readStrictAmount } from '@/lib/wire/numbers';
import type { ExpenseCategory } from '../../../pnl/pnlModel';
import { type ExpenseEntryRow, REQUEST_ID } from './costRows';

// What is sent to change the costs of a month. The back end does not add: it sets the amount of a category, direction and
// transport, and 0 takes the cost away.

export interface CostItem {
  categoryId: string;
  amount: number;
  comment?: string;
  direction: string;
  transportType: string;
}

type RequestItem =
  | { requestId: string; deleteRequest: true }
  | { requestId: string; categoryId?: string; amount: number; comment?: string };

export type ManualEntryItem = CostItem | RequestItem;

export interface ManualEntryLine {
  id: string;
  categoryId: string;
  /** As typed. */
  amount: string;
  direction: string;
  transportType: string;
}

export const newEntryLine = (): ManualEntryLine => ({
  id: randomId(7),
  categoryId: '',
  amount: '',
  direction: 'MSK_TO_KGD',
  transportType: 'AUTO',
});

export const typedAmount = ({ amount }: Pick<ManualEntryLine, 'amount'>): number => readStrictAmount(amount) ?? 0;

export const isNew = ({ categoryId, amount }: ManualEntryLine): boolean => !categoryId && !amount.trim();

/** Without a category there is nothing to enter the amount for. */
export const isEntered = (line: ManualEntryLine): boolean => line.categoryId !== '' && typedAmount(line) > 0;

/** In roubles and kopecks: 0.1 and 0.2 are 0.3. */
const plus = (one: number, other: number): number => Math.round((one + other) * 100) / 100;

export const isSameCost = (one: Omit<CostItem, 'amount'>, other: Omit<CostItem, 'amount'>): boolean =>
  one.categoryId === other.categoryId && one.direction === other.direction && one.transportType === other.transportType;

/** Only there a cost has a direction and a transport. */
export const isMainlineCategory = (id: string, categories: readonly ExpenseCategory[]): boolean =>
  categories.some((category) => category.id === id && category.logisticsStage === 'MAINLINE');

const NO_WAY = { direction: '', transportType: '' };

/** Lines of one category, direction and transport go as their sum, or only the last of them would count. */
export function entryItems(lines: readonly ManualEntryLine[], categories: readonly ExpenseCategory[]): CostItem[] {
  const items: CostItem[] = [];
  for (const line of lines.filter(isEntered)) {
    const { categoryId } = line;
    const { direction, transportType } = isMainlineCategory(categoryId, categories) ? line : NO_WAY;
    const item = { categoryId, amount: typedAmount(line), direction, transportType };
    const equal = items.find((one) => isSameCost(one, item));
    if (equal) equal.amount = plus(equal.amount, item.amount);
    else items.push(item);
  }
  return items;
}

/** `present` are the costs of the month as they are now. The amount alone would wipe out what it has of this one. */
export function onTopOf(present: readonly ExpenseEntryRow[], { comment = '', ...item }: CostItem): CostItem {
  const stored = present.find((cost) => cost.source === 'manual' && isSameCost(cost, item));
  const comments = new Set([stored?.comment, comment].filter(Boolean));
  return { ...item, amount: plus(stored?.amount ?? 0, item.amount), ...commentOf([...comments].join('; ')) };
}

/** What an edit makes of a cost. */
export interface CostChange {
  categoryId: string;
  categoryName: string;
  /** The category is one of the mainline. */
  isMainline: boolean;
  amount: number;
  comment: string;
}

const commentOf = (comment: string) => (comment ? { comment } : {});

export function requestChangeItems(row: ExpenseEntryRow, { categoryId, amount, comment }: CostChange): RequestItem[] {
  return [{ requestId: requestIdOf(row), ...(categoryId && { categoryId }), amount, ...commentOf(comment) }];
}

/** One that moves onto a category which has a cost is added to it. */
export function costChangeItems(
  row: ExpenseEntryRow,
  change: CostChange,
  present: readonly ExpenseEntryRow[],
): CostItem[] {
  const { direction, transportType } = row;
  const categoryId = change.categoryId || row.categoryId;
  if (categoryId === row.categoryId) {
    return [{ categoryId, direction, transportType, amount: change.amount, ...commentOf(change.comment) }];
  }
  const moved = { categoryId, ...(change.isMainline ? { direction, transportType } : NO_WAY) };
  const { amount, comment } = change;
  return [...(row.categoryId ? deletionItems(row) : []), onTopOf(present, { ...moved, amount, comment })];
}

export function deletionItems({ categoryId, direction, transportType }: ExpenseEntryRow): CostItem[] {
  return [{ categoryId, amount: 0, direction, transportType }];
}

export function requestDropItems(row: ExpenseEntryRow): RequestItem[] {
  return [{ requestId: requestIdOf(row), deleteRequest: true }];
}

const requestIdOf = ({ id }: ExpenseEntryRow): string => id.slice(REQUEST_ID.length);
