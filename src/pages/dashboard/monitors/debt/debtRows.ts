import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { estimatePlannedArrival, learnRouteTransitDays } from '@/lib/cargo/plannedArrival';
import { cargoRoles } from '@/lib/cargo/roles';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import { DAY_MS } from '@/lib/dates/calendar';
import { cargoNumbersInText, invoiceLines } from '@/lib/documents/documentNumbers';
import { DOCUMENT_NUMBER_KEYS } from '@/lib/documents/documentSearch';
import { stripCompanyForm } from '@/lib/format/names';
import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { parseAmount } from '@/lib/payments/amounts';
import { invoiceBalance, isInvoicePayableByQr, isPaymentUnknown } from '@/lib/payments/invoiceFinance';
import { paymentStatusKey } from '@/lib/payments/paymentText';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import { asText, firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { invoiceKeys } from '../../invoiceKeys';

/** Whatever arrives within so many days, or should have arrived already, is urgent. */
export const DEBT_PRIORITY_DAYS = 7;

const DEBT_MONITOR_MONTHS = 3;

/** The monitor looks so far back. */
export function debtMonitorStart(now: Date): Date {
  const start = new Date(now);
  start.setMonth(start.getMonth() - DEBT_MONITOR_MONTHS);
  return start;
}

interface Due {
  /** The planned arrival of the shipment at the terminal. */
  planDate: Date | null;
  priority: 'high' | 'low';
}

export interface UnpaidPlanRow extends Due {
  key: string;
  invoice: WireRecord;
  invoiceNumber: string;
  customer: string;
  balance: number;
  /** Of the invoice's shipments the one that arrives first; "" for none. */
  cargoNumber: string;
  cargoState: string;
}

export interface UnbilledCargoRow extends Due {
  cargo: Perevozka;
  cargoNumber: string;
  customer: string;
  sum: number;
  cargoState: string;
}

export interface CustomerDebtGroup extends Due {
  key: string;
  customer: string;
  balance: number;
  items: UnpaidPlanRow[];
  unbilledItems: UnbilledCargoRow[];
  unbilledSum: number;
}

type PlannedArrival = (cargo: Perevozka) => Date | null;

/** Both lists below ask for the same arrivals. */
const plannedArrivals = rememberObjects((cargoItems: readonly Perevozka[]): PlannedArrival => {
  const learned = learnRouteTransitDays(cargoItems);
  return rememberObjects((cargo) => estimatePlannedArrival(cargo, learned));
});

function due(planDate: Date | null, now: Date): Due {
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate());
  const days = planDate ? Math.round((planDate.getTime() - today.getTime()) / DAY_MS) : Number.POSITIVE_INFINITY;
  return { planDate, priority: days <= DEBT_PRIORITY_DAYS ? 'high' : 'low' };
}

/** The urgent first, then the earliest arrival, then the larger amount. */
function byUrgency<Row extends Due>(rows: Row[], amountOf: (row: Row) => number): Row[] {
  const planOf = ({ planDate }: Due) => planDate?.getTime() ?? Number.POSITIVE_INFINITY;
  return rows.sort((one, other) => {
    if (one.priority !== other.priority) return one.priority === 'high' ? -1 : 1;
    if (one.planDate || other.planDate) return planOf(one) === planOf(other) ? 0 : planOf(one) - planOf(other);
    return amountOf(other) - amountOf(one);
  });
}

interface KnownCargo {
  row: Perevozka;
  planDate: Date | null;
}

/** The first row of each number, with the earliest plan of all its rows. */
function cargoByNumber(cargoItems: readonly Perevozka[], plannedArrival: PlannedArrival): Map<string, KnownCargo> {
  const known = new Map<string, KnownCargo>();
  for (const row of cargoItems) {
    const number = cargoNumberKey(row.Number);
    const planDate = plannedArrival(row);
    const first = known.get(number);
    if (!first) known.set(number, { row, planDate });
    else if (planDate && (!first.planDate || planDate < first.planDate)) first.planDate = planDate;
  }
  return known;
}

/** Whether some invoices say nothing of their payment, and neither do the shipments that are known. */
export function hasUnknownPayments(invoices: readonly WireRecord[], cargoItems: readonly Perevozka[]): boolean {
  const payments = buildPaymentByCargoNumber(cargoItems);
  return invoices.some((invoice) => isPaymentUnknown(invoice, payments));
}

/** Invoices of which something is due, each with the shipment of its that arrives first. */
export function buildUnpaidInvoiceRows(
  invoices: readonly WireRecord[],
  cargoItems: readonly Perevozka[],
  now = new Date(),
): UnpaidPlanRow[] {
  const known = cargoByNumber(cargoItems, plannedArrivals(cargoItems));
  const payments = buildPaymentByCargoNumber(cargoItems);
  const keyOf = invoiceKeys(invoices);
  const rows = invoices.flatMap((invoice): UnpaidPlanRow[] => {
    if (!isInvoicePayableByQr(invoice, payments)) return [];
    const cargo = firstToArrive(invoice, known);
    return [
      {
        key: keyOf(invoice),
        invoice,
        invoiceNumber: firstText(invoice, DOCUMENT_NUMBER_KEYS) || '—',
        customer: firstText(invoice, ['Customer', 'customer', 'Контрагент', 'Contractor']) || '—',
        balance: invoiceBalance(invoice, payments),
        cargoNumber: cargo ? asText(cargo.row.Number) : '',
        cargoState: cargo ? asText(cargo.row.State) : '',
        ...due(cargo?.planDate ?? null, now),
      },
    ];
  });
  return byUrgency(rows, ({ balance }) => balance);
}

/** Null when no shipment of the invoice has a plan. */
function firstToArrive(invoice: WireRecord, known: ReadonlyMap<string, KnownCargo>): KnownCargo | null {
  const numbers = invoiceLines(invoice).flatMap((line) =>
    cargoNumbersInText(firstPresent(line, ['Operation', 'Name'])),
  );
  let first: KnownCargo | null = null;
  for (const number of numbers) {
    const cargo = known.get(cargoNumberKey(number));
    if (cargo?.planDate && (!first?.planDate || cargo.planDate < first.planDate)) first = cargo;
  }
  return first;
}

/** Shipments of the monitor's months that a customer pays for and nobody has billed yet. */
export function buildUnbilledCargoRows(cargoItems: readonly Perevozka[], now = new Date()): UnbilledCargoRow[] {
  const plannedArrival = plannedArrivals(cargoItems);
  const start = debtMonitorStart(now).setHours(0, 0, 0, 0);
  const rows = cargoItems.flatMap((cargo): UnbilledCargoRow[] => {
    // Older ones are there for the sake of their invoices.
    if ((cargoFacts(cargo).receivedMs ?? start) < start) return [];
    const cargoNumber = asText(cargo.Number);
    const customer = firstText(cargo, ['Customer', 'customer', 'Заказчик']);
    const sum = parseAmount(firstPresent(cargo, ['Sum', 'sum']));
    const bill = paymentStatusKey(firstText(cargo, ['StateBill', 'stateBill', 'StatusBill']));
    if (!cargoNumber || !customer || sum <= 0.005 || bill !== 'unknown' || !cargoRoles(cargo).has('Customer'))
      return [];
    return [{ cargo, cargoNumber, customer, sum, cargoState: asText(cargo.State), ...due(plannedArrival(cargo), now) }];
  });
  return byUrgency(rows, ({ sum }) => sum);
}

const debtCustomerKey = (name: string): string => stripCompanyForm(name).toUpperCase();

/** What each customer owes, and what is still to be billed to them. */
export function groupDebtByCustomer(
  unpaid: readonly UnpaidPlanRow[],
  unbilled: readonly UnbilledCargoRow[],
): CustomerDebtGroup[] {
  const groups = new Map<string, CustomerDebtGroup>();
  const groupOf = ({ customer, planDate }: UnpaidPlanRow | UnbilledCargoRow) => {
    const key = debtCustomerKey(customer);
    const group = groups.get(key) ?? {
      key,
      customer: stripCompanyForm(customer) || '—',
      priority: 'low',
      planDate: null,
      balance: 0,
      items: [],
      unbilledItems: [],
      unbilledSum: 0,
    };
    groups.set(key, group);
    // The rows come in the order of their urgency, the invoices first.
    group.planDate ??= planDate;
    return group;
  };
  for (const row of unpaid) {
    const group = groupOf(row);
    group.items.push(row);
    group.balance += row.balance;
    if (row.priority === 'high') group.priority = 'high';
  }
  for (const row of unbilled) {
    const group = groupOf(row);
    group.unbilledItems.push(row);
    group.unbilledSum += row.sum;
    if (row.priority === 'high') group.priority = 'high';
  }
  const all = [...groups.values()];
  const billed = all.filter(({ items }) => items.length > 0);
  // Of those whose cargo arrives on one day, whoever has more to be billed stands first.
  const toBill = all
    .filter(({ items }) => items.length === 0)
    .sort((one, other) => other.unbilledSum - one.unbilledSum);
  return byUrgency([...billed, ...toBill], ({ balance, unbilledSum }) => balance + unbilledSum);
}

export type DebtColumn = 'customer' | 'invoice' | 'priority' | 'unbilled' | 'balance';

/** Names start with the first, figures with the largest. */
export const firstDebtOrder = (column: DebtColumn): SortOrder =>
  column === 'customer' || column === 'invoice' ? 'asc' : 'desc';

interface DebtSort {
  column: DebtColumn | null;
  order: SortOrder;
}

/** Rows or groups by a pressed heading; a heading of the other view changes nothing. */
export function sortDebt<Row extends UnpaidPlanRow | CustomerDebtGroup>(
  rows: readonly Row[],
  { column, order }: DebtSort,
  showSums: boolean,
): readonly Row[] {
  if (!column) return rows;
  const keyOf = (row: UnpaidPlanRow | CustomerDebtGroup): string | number => {
    if (column === 'priority') return row.priority === 'high' ? 1 : 0;
    if (column === 'balance') return row.balance;
    if ('invoice' in row) return column === 'invoice' ? row.invoiceNumber : 0;
    if (column === 'unbilled') return showSums ? row.unbilledSum : row.unbilledItems.length;
    return column === 'customer' ? row.customer : 0;
  };
  return sortBy(rows, keyOf, order, { numericRuns: true });
}
