import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';

// What all views of profit and loss share: the back end's codes with their names, and the records that several views
// read. A code that is not in its table is shown as it came.

type Labels = Readonly<Record<string, string>>;
type Options = readonly { value: string; label: string }[];

export const PNL_TYPE_LABELS: Labels = {
  REVENUE: 'Выручка',
  COGS: 'COGS',
  OPEX: 'OPEX',
  CAPEX: 'CAPEX',
  BELOW_EBITDA_DIVIDENDS: 'Ниже EBITDA (дивиденды)',
  BELOW_EBITDA_TRANSIT: 'Транзит (кредиты/нал)',
};

/** What an expense can be. */
export const COST_TYPES = ['COGS', 'OPEX', 'CAPEX'] as const;

export const DEPARTMENT_LABELS: Labels = {
  LOGISTICS_MSK: 'Логистика Москва',
  LOGISTICS_KGD: 'Логистика КГД',
  ADMINISTRATION: 'Администрация',
  DIRECTION: 'Дирекция',
  IT: 'IT',
  SALES: 'Продажи',
  SERVICE: 'Сервис',
  GENERAL: 'Общее',
};

/** Along the way of the cargo. */
export const LOGISTICS_STAGE_ORDER = [
  'PICKUP',
  'DEPARTURE_WAREHOUSE',
  'MAINLINE',
  'ARRIVAL_WAREHOUSE',
  'LAST_MILE',
] as const;

export const LOGISTICS_STAGE_LABELS: Labels = {
  PICKUP: 'Заборная логистика',
  DEPARTURE_WAREHOUSE: 'Склад отправления',
  MAINLINE: 'Магистраль',
  ARRIVAL_WAREHOUSE: 'Склад получения',
  LAST_MILE: 'Последняя миля',
};

/** For the axis of a chart. */
export const STAGE_SHORT_LABELS: Labels = {
  PICKUP: 'Забор',
  DEPARTURE_WAREHOUSE: 'Склад отпр.',
  MAINLINE: 'Магистраль',
  ARRIVAL_WAREHOUSE: 'Склад приб.',
  LAST_MILE: 'Последняя миля',
};

/** In the order in which they stand everywhere. */
export const DIRECTION_IDS = ['MSK_TO_KGD', 'KGD_TO_MSK'] as const;

export const DIRECTION_LABELS: Labels = { MSK_TO_KGD: 'МСК → КГД', KGD_TO_MSK: 'КГД → МСК' };

export const TRANSPORT_LABELS: Labels = { AUTO: 'Авто', FERRY: 'Паром', AIR: 'Авиа' };

export const TRANSPORT_OPTIONS_LOWER: Options = [
  { value: 'AUTO', label: 'авто' },
  { value: 'FERRY', label: 'паром' },
  { value: 'AIR', label: 'авиа' },
];

/** The empty value stands for any transport. */
export const TRANSPORT_OPTIONS_WITH_EMPTY: Options = [{ value: '', label: '—' }, ...TRANSPORT_OPTIONS_LOWER];

/** Cargo without a known transport goes by road. */
export function transportLabelLower(code: unknown): string {
  return TRANSPORT_OPTIONS_LOWER.find(({ value }) => value === code)?.label ?? 'авто';
}

/** The cost centres that the company always has. */
export const DEFAULT_SUBDIVISIONS = [
  {
    id: 'pickup_msk',
    label: 'Заборная логистика Москва',
    department: 'LOGISTICS_MSK',
    logisticsStage: 'PICKUP',
  },
  {
    id: 'warehouse_msk',
    label: 'Склад Москва',
    department: 'LOGISTICS_MSK',
    logisticsStage: 'DEPARTURE_WAREHOUSE',
  },
  { id: 'mainline', label: 'Магистраль', department: 'LOGISTICS_MSK', logisticsStage: 'MAINLINE' },
  {
    id: 'warehouse_kgd',
    label: 'Склад Калининград',
    department: 'LOGISTICS_KGD',
    logisticsStage: 'ARRIVAL_WAREHOUSE',
  },
  {
    id: 'lastmile_kgd',
    label: 'Последняя миля Калининград',
    department: 'LOGISTICS_KGD',
    logisticsStage: 'LAST_MILE',
  },
  { id: 'sales', label: 'Отдел продаж', department: 'SALES', logisticsStage: null },
  { id: 'administration', label: 'Администрация', department: 'ADMINISTRATION', logisticsStage: null },
  { id: 'direction', label: 'Дирекция', department: 'DIRECTION', logisticsStage: null },
] as const;

/** Of a period, in roubles. All of them are the back end's: no screen adds them up. */
export interface PnlTotals {
  revenue: number;
  cogs: number;
  grossProfit: number;
  opex: number;
  ebitda: number;
  /** Null when the back end gives none. */
  ebitdaPercent: number | null;
  capex: number;
  netAfterCapex: number;
  creditPayments: number;
  belowEbitda: number;
}

export interface DepartmentAmount {
  /** A code of `DEPARTMENT_LABELS`, or a name. */
  dept: string;
  amount: number;
}

export interface DirectionAmount {
  direction: string;
  /** "" when only the code is known. */
  label: string;
  amount: number;
}

export interface PnlReportAnswer {
  pnl: PnlTotals;
  opexByDept: DepartmentAmount[];
  opexByCategory: { category: string; amount: number }[];
  revenueByDir: DirectionAmount[];
}

/** Of a period; roubles per kilogram, except the weights. */
export interface UnitEconomics {
  weightKg: number;
  paidWeightKg: number;
  revenuePerKg: number;
  cogsPerKg: number;
  marginPerKg: number;
  ebitdaPerKg: number;
  cogsByStagePerKg: Record<string, number>;
  /** In the back end's order. */
  cogsByDeptPerKg: Record<string, number>;
}

export interface Subdivision {
  id: string;
  name: string;
  /** For addresses, made by the back end; "" when it has none. */
  code: string;
  department: string;
  logisticsStage: string | null;
}

/** A kind of expense of one subdivision. */
export interface ExpenseCategory {
  id: string;
  name: string;
  department: string;
  logisticsStage: string | null;
  /** One of `COST_TYPES`. */
  type: string;
  /** The article of the expense requests it was made from; "" when there is none. */
  expenseCategoryId: string;
}

export interface IncomeCategory {
  id: string;
  name: string;
  direction: string;
  /** "" for any. */
  transportType: string;
}

const amountOf = (value: unknown): number => readNumber(value) ?? 0;

const TOTALS = [
  'revenue',
  'cogs',
  'grossProfit',
  'opex',
  'ebitda',
  'capex',
  'netAfterCapex',
  'creditPayments',
  'belowEbitda',
] as const satisfies readonly (keyof PnlTotals)[];

/** Null when the answer holds no totals: a refusal or an empty answer must not pass for a period without money. */
export function readPnlReport(answer: unknown): PnlReportAnswer | null {
  if (!isRecord(answer)) return null;
  const totals = answer.pnl ?? answer;
  if (!isRecord(totals) || !TOTALS.some((key) => readNumber(totals[key]) !== null)) return null;
  return {
    pnl: { ...readFigures(totals, TOTALS), ebitdaPercent: readNumber(totals.ebitdaPercent) },
    opexByDept: readOpexByDept(answer),
    opexByCategory: rowsOf(answer, ['opexByCategory']).map((row) => ({
      category: asText(row.category),
      amount: amountOf(row.amount),
    })),
    revenueByDir: readRevenueByDir(answer),
  };
}

export function readOpexByDept(answer: unknown): DepartmentAmount[] {
  return rowsOf(answer, ['opexByDept']).map((row) => ({ dept: asText(row.dept), amount: amountOf(row.amount) }));
}

export function readRevenueByDir(answer: unknown): DirectionAmount[] {
  return rowsOf(answer, ['revenueByDir']).map((row) => ({
    direction: asText(row.direction),
    label: asText(row.label),
    amount: amountOf(row.amount),
  }));
}

export function directionName({ direction, label }: Pick<DirectionAmount, 'direction' | 'label'>): string {
  return label || (DIRECTION_LABELS[direction] ?? direction);
}

const PER_KG = [
  'weightKg',
  'paidWeightKg',
  'revenuePerKg',
  'cogsPerKg',
  'marginPerKg',
  'ebitdaPerKg',
] as const satisfies readonly (keyof UnitEconomics)[];

/** Null when the answer holds none. */
export function readUnitEconomics(answer: unknown): UnitEconomics | null {
  if (!isRecord(answer) || !PER_KG.some((key) => readNumber(answer[key]) !== null)) return null;
  return {
    ...readFigures(answer, PER_KG),
    cogsByStagePerKg: readAmountMap(answer.cogsByStagePerKg),
    cogsByDeptPerKg: readAmountMap(answer.cogsByDeptPerKg),
  };
}

function readFigures<Key extends string>(row: WireRecord, keys: readonly Key[]): Record<Key, number> {
  return Object.fromEntries(keys.map((key) => [key, amountOf(row[key])])) as Record<Key, number>;
}

function readAmountMap(map: unknown): Record<string, number> {
  const entries = isRecord(map) ? Object.entries(map) : [];
  return Object.fromEntries(entries.map(([code, amount]) => [code, amountOf(amount)]));
}

export function readSubdivision(row: WireRecord): Subdivision {
  return {
    id: asText(row.id),
    name: asText(row.name),
    code: asText(row.code),
    department: asText(row.department),
    logisticsStage: asText(row.logisticsStage) || null,
  };
}

export function readExpenseCategory(row: WireRecord): ExpenseCategory {
  return {
    id: asText(row.id),
    name: asText(row.name),
    department: asText(row.department),
    logisticsStage: asText(row.logisticsStage) || null,
    type: asText(row.type),
    expenseCategoryId: asText(row.expenseCategoryId),
  };
}

export function readIncomeCategory(row: WireRecord): IncomeCategory {
  return {
    id: asText(row.id),
    name: asText(row.name),
    direction: asText(row.direction),
    transportType: asText(row.transportType),
  };
}
