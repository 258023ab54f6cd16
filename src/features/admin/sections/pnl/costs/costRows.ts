import { getDateInfo } from '@/lib/dates/format';
import { sortBy } from '@/lib/lists/sorting';
import { parseAmount } from '@/lib/payments/amounts';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { DEPARTMENT_LABELS, type ExpenseCategory, type Subdivision } from '../../../pnl/pnlModel';

/** Where money is spent. A cost or a category may lack the department too: "". */
export interface CostPlace {
  department: string;
  logisticsStage: string | null;
}

const TEXT_FIELDS = [
  'id',
  'categoryId',
  'categoryName',
  'comment',
  'direction',
  'transportType',
  'type',
  'department',
  'requestStatus',
  'docNumber',
  'docDate',
  'vatRate',
  'employeeName',
  'vehicleText',
  'supplierName',
  'supplierInn',
  'createdAt',
] as const;

/** One cost of a month. A text that it lacks is "". */
export interface ExpenseEntryRow extends CostPlace, Record<(typeof TEXT_FIELDS)[number], string> {
  source: 'manual' | 'expense_request' | 'timesheet_salary';
  /** Roubles. */
  amount: number;
  /** The requests that one row stands for. */
  requestDetails?: readonly ExpenseEntryRow[];
}

export function readCostRow(row: WireRecord): ExpenseEntryRow {
  const texts = Object.fromEntries(TEXT_FIELDS.map((field) => [field, asText(row[field])]));
  const { source } = row;
  return {
    ...(texts as Record<(typeof TEXT_FIELDS)[number], string>),
    source: source === 'expense_request' || source === 'timesheet_salary' ? source : 'manual',
    logisticsStage: asText(row.logisticsStage) || null,
    amount: parseAmount(row.amount),
  };
}

export const REQUEST_ID = 'request:';
export const LOCAL_REQUEST_ID = 'local-request:';
const REQUEST_GROUP_ID = 'request-group:';

/** What can be done with a cost depends on where it came from, and of a request only its id tells that. */
export type CostKind = 'manual' | 'salary' | 'request' | 'localRequest' | 'requestGroup' | 'unknownRequest';

export function costKind({ source, id }: ExpenseEntryRow): CostKind {
  if (source === 'manual') return 'manual';
  if (source === 'timesheet_salary') return 'salary';
  if (id.startsWith(REQUEST_ID)) return 'request';
  if (id.startsWith(LOCAL_REQUEST_ID)) return 'localRequest';
  return id.startsWith(REQUEST_GROUP_ID) ? 'requestGroup' : 'unknownRequest';
}

export function rowKeyOf({ id, categoryId, direction, transportType }: ExpenseEntryRow): string {
  return id || `${categoryId}:${direction}:${transportType}`;
}

export function normalizeMatchText(value: unknown): string {
  return asText(value).toLowerCase().replaceAll('ё', 'е').replace(/\s+/g, ' ');
}

export function normalizeCostType(value: unknown): string {
  return asText(value).toUpperCase() || '—';
}

/** A department and its stage as one text. */
export function pairKey({ department, logisticsStage }: CostPlace): string {
  return [department, logisticsStage].map((code) => asText(code).toUpperCase()).join('::');
}

/** The names of the subdivisions by `pairKey`; of two at one place the later one counts. */
export function subdivisionNames(subdivisions: readonly Subdivision[]): ReadonlyMap<string, string> {
  return new Map(
    subdivisions.filter(({ name }) => name).map((subdivision) => [pairKey(subdivision), subdivision.name]),
  );
}

export function subdivisionLabel(place: CostPlace, names: ReadonlyMap<string, string>): string {
  const department = place.department.toUpperCase();
  const ownLabel = department === 'SALES' ? 'Отдел продаж' : DEPARTMENT_LABELS[department];
  return names.get(pairKey(place)) ?? ownLabel ?? '—';
}

/** "№12 • от 05.03.2026 • ООО «Порт» (3900000000). За причал (Оплачено)" */
export function formatExpenseCommentLine(row: ExpenseEntryRow): string {
  const { docNumber, docDate, supplierName, supplierInn, employeeName, vehicleText, vatRate, comment } = row;
  const head = [
    docNumber && `№${docNumber}`,
    docDate && `от ${getDateInfo(docDate).text}`,
    supplierName && (supplierInn ? `${supplierName} (${supplierInn})` : supplierName),
    employeeName,
    vehicleText && `ТС: ${vehicleText}`,
    vatRate && `НДС ${vatRate}%`,
  ];
  const text = [head.filter(Boolean).join(' • '), comment].filter(Boolean).join('. ');
  const mark = row.requestStatus === 'paid' ? '(Оплачено)' : '(Согласовано)';
  const isDecided = row.source === 'expense_request' && row.requestStatus !== '';
  return [text, isDecided && mark].filter(Boolean).join(' ') || '—';
}

function categoryOf(row: ExpenseEntryRow, categories: readonly ExpenseCategory[]): ExpenseCategory | undefined {
  const name = normalizeMatchText(row.categoryName);
  return (
    categories.find(({ id }) => id === row.categoryId) ??
    categories.find((category) => normalizeMatchText(category.name) === name)
  );
}

/**
 * Place and type of a cost. What it does not say itself its category does, and then the subdivision in view; but no stage
 * comes from another department, whose stages it does not have.
 */
export function placeCost(
  row: ExpenseEntryRow,
  categories: readonly ExpenseCategory[],
  view: CostPlace,
): CostPlace & { type: string } {
  const category = categoryOf(row, categories);
  const department = row.department || category?.department || view.department;
  const kin = [category, view].find((place) => place?.department === department && place.logisticsStage);
  return {
    department,
    logisticsStage: row.logisticsStage ?? kin?.logisticsStage ?? null,
    type: row.type || category?.type || 'OPEX',
  };
}

export const ALL = 'ALL';

interface DisplayedCosts {
  rows: readonly ExpenseEntryRow[];
  /** By the ids of salary rows. */
  overrides: WireRecord;
  /** Each a label, or `ALL`. */
  subdivisionFilter: string;
  typeFilter: string;
  categories: readonly ExpenseCategory[];
  names: ReadonlyMap<string, string>;
  /** The subdivision chosen above the table. */
  view: CostPlace;
}

/** The rows on the screen: salaries as they were changed here, and requests of one kind as one row, after all others. */
export function buildDisplayedCostRows(costs: DisplayedCosts): ExpenseEntryRow[] {
  const { subdivisionFilter, typeFilter, names } = costs;
  const rows = costs.rows
    .flatMap((row) => overrideSalary(row, costs.overrides))
    .filter((row) => subdivisionFilter === ALL || subdivisionLabel(row, names) === subdivisionFilter)
    .filter(({ type }) => typeFilter === ALL || normalizeCostType(type) === typeFilter);
  const isRequest = ({ source }: ExpenseEntryRow) => source === 'expense_request';
  const groups = new Map<string, ExpenseEntryRow[]>();
  for (const row of rows.filter(isRequest)) {
    const key = groupKey(row, costs);
    groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return [...rows.filter((row) => !isRequest(row)), ...[...groups].flatMap(joinRequests)];
}

function overrideSalary(row: ExpenseEntryRow, overrides: WireRecord): ExpenseEntryRow | [] {
  const change = row.source === 'timesheet_salary' ? overrides[row.id] : null;
  if (!isRecord(change)) return row;
  if (change.hidden === true) return [];
  const { amount, comment } = change;
  return {
    ...row,
    amount: typeof amount === 'number' && Number.isFinite(amount) ? amount : row.amount,
    comment: typeof comment === 'string' ? comment.trim() : row.comment,
  };
}

function groupKey(row: ExpenseEntryRow, { categories, view }: DisplayedCosts): string {
  const place = placeCost(row, categories, view);
  const name = row.categoryName || categoryOf(row, categories)?.name || row.categoryId;
  return [normalizeMatchText(name), pairKey(place), normalizeCostType(place.type)].join('::');
}

function joinRequests([key, members]: [string, ExpenseEntryRow[]]): ExpenseEntryRow[] {
  const [first] = members;
  if (!first || members.length === 1) return members;
  return [
    {
      ...first,
      id: REQUEST_GROUP_ID + key,
      amount: members.reduce((sum, { amount }) => sum + amount, 0),
      comment: `${members.length} заявок`,
      requestDetails: sortBy(members, ({ docDate, createdAt }) => docDate || createdAt, 'desc'),
    },
  ];
}

/** Of the amounts as they are shown, so that the column adds up. */
export function sumShown(rows: readonly ExpenseEntryRow[]): number {
  return rows.reduce((sum, { amount }) => sum + Math.round(amount), 0);
}
