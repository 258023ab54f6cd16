/** Where money is spent: a department, and for logistics a stage of the cargo's way. */
export interface CostPlace {
  department: string;
  logisticsStage: string | null;
}

export interface SubdivisionRow extends CostPlace {
  id: string | number;
  name: string;
  code: string | null;
}

export type CostType = 'COGS' | 'OPEX' | 'CAPEX';

export interface CostCategory extends CostPlace {
  id: number;
  name: string;
  type: CostType;
  /** The article of expense requests that it was made from. */
  expenseCategoryId: string | null;
}

export interface IncomeCategoryRow {
  id: number;
  name: string;
  direction: string;
  /** "" for any. */
  transportType: string;
}

/** What was carried one way by one kind of transport. */
export interface SalesRow {
  direction: string;
  transportType: string;
  weightKg: number;
  volume: number;
  paidWeightKg: number;
  revenue: number;
}

export interface CustomerSales extends SalesRow {
  customer: string;
  count: number;
}

/** Known by its category, direction and transport. */
export interface ManualCost {
  categoryId: number;
  direction: string;
  transportType: string;
  amount: number;
  comment: string;
}

/** What became of an expense request in the costs; the request itself stays as it is. */
export interface RequestChange {
  dropped?: boolean;
  categoryId?: number;
  amount?: number;
  comment?: string;
}

export interface StatementLine {
  counterparty: string;
  totalAmount: number;
  count: number;
  accounted: boolean;
}

export interface CreditRow {
  id: number;
  /** "YYYY-MM-DD" */
  date: string;
  type: 'CREDIT' | 'LEASING';
  counterparty: string;
  purpose: string | null;
  /** Below zero: it was paid. */
  amount: number;
}

export type OperationType = 'REVENUE' | CostType | 'BELOW_EBITDA_DIVIDENDS' | 'BELOW_EBITDA_TRANSIT';

/** One sum that came or went. All figures are sums of these. */
export interface Operation extends CostPlace {
  id: string;
  /** "YYYY-MM-DD" */
  date: string;
  counterparty: string;
  purpose: string;
  /** Groups the expenses of a report. */
  category: string;
  /** Not below zero; its type says which way it went. */
  amount: number;
  operationType: OperationType;
  direction: string | null;
  transportType: string | null;
}

/** What was entered for one month. */
export interface MonthBook {
  sales: readonly SalesRow[];
  manual: Map<string, ManualCost>;
  /** By the id of the request. */
  requestChanges: Map<string, RequestChange>;
  /** From bank statements. */
  bank: Operation[];
  statement: readonly StatementLine[];
}

export const costKey = ({ categoryId, direction, transportType }: Omit<ManualCost, 'amount' | 'comment'>): string =>
  `${categoryId}:${direction}:${transportType}`;

export const samePlace = (one: CostPlace, other: CostPlace): boolean =>
  one.department === other.department && one.logisticsStage === other.logisticsStage;
