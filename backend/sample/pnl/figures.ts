/*
 * Works out the figures of a period from the books. figuresOf gathers weights and operations month
 * by month, and the other functions add those up by type, by name or by the kilogram. Under a
 * filter, costs without a direction enter with just a share of their amount. Sums are rounded to
 * hundredths after the adding, not before. Nothing is written to the books.
 */
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { toHundredths } from '@/lib/format/rounding';
import { sumOf } from '@/lib/lists/sumOf';
import { monthBefore, monthsBetween } from './months';
import type { Operation, OperationType, SalesRow } from './records';
import type { PnlStore } from './store';

export interface PnlPeriod {
  /** Months, both included. */
  from: string;
  to: string;
  /**
   * "" in this field or the next sets no filter.
   */
  direction: string;
  transportType: string;
}

/** What a period or a part of it came to. */
export interface Figures {
  weightKg: number;
  /**
   * Sharing out common costs goes by this weight, figures per kilogram by weightKg.
   */
  paidWeightKg: number;
  /** Costs that belong to no direction count for each by the weight it carried. */
  operations: readonly Operation[];
}

/**
 * A row whose direction is null does not fit once a direction is asked for; figuresOfMonth then
 * decides whether it is shared out.
 */
const fits = (row: { direction: string | null; transportType: string | null }, period: PnlPeriod): boolean =>
  (!period.direction || row.direction === period.direction) &&
  (!period.transportType || row.transportType === period.transportType);

/** The same books for the time of one answer: each month is added up once. */
export function openForReading(pnl: PnlStore): PnlStore {
  // Filled at the first reading of a month and not cleared, so later changes to that month's book
  // don't show in its operations here. Open a new one for the next answer.
  const months = new Map<string, Operation[]>();
  return {
    ...pnl,
    // alertsOf reads the months of its period twice, for the totals and for the kilograms. Callers
    // get the same array each time and must not change it.
    operations(month) {
      const operations = months.get(month) ?? pnl.operations(month);
      months.set(month, operations);
      return operations;
    },
  };
}

function figuresOfMonth(pnl: PnlStore, month: string, period: PnlPeriod): Figures {
  const { sales } = pnl.book(month);
  const own = sales.filter((row) => fits(row, period));
  // Without weights the revenue has to tell how much of the business this is.
  const measure = (row: SalesRow) => (sumOf(sales, (one) => one.paidWeightKg) > 0 ? row.paidWeightKg : row.revenue);
  // If the filter leaves 3,000 of 12,000 kg of paid weight, the share is 0.25 and a common cost of
  // 40,000 counts as 10,000. A month without sales gives 0.
  const share = sales.length > 0 ? sumOf(own, measure) / sumOf(sales, measure) : 0;
  const isFiltered = period.direction !== '' || period.transportType !== '';
  return {
    weightKg: sumOf(own, (row) => row.weightKg),
    paidWeightKg: sumOf(own, (row) => row.paidWeightKg),
    operations: pnl.operations(month).flatMap((operation) => {
      // What fits counts in full, and without a filter that is everything. Of the rest, operations
      // with no direction are scaled and those with one are left out.
      if (fits(operation, period)) return [operation];
      const isCommon = isFiltered && operation.direction === null;
      return isCommon ? [{ ...operation, amount: operation.amount * share }] : [];
    }),
  };
}

/**
 * With counted given, the months come from there and the period serves as the filter alone.
 */
export function figuresOf(pnl: PnlStore, period: PnlPeriod, counted = monthsBetween(period.from, period.to)): Figures {
  const months = counted.map((month) => figuresOfMonth(pnl, month, period));
  return {
    weightKg: sumOf(months, (month) => month.weightKg),
    paidWeightKg: sumOf(months, (month) => month.paidWeightKg),
    operations: months.flatMap((month) => month.operations),
  };
}

function amountOf({ operations }: Figures, ...types: readonly OperationType[]): number {
  return toHundredths(sumOf(operations, ({ operationType, amount }) => (types.includes(operationType) ? amount : 0)));
}

/**
 * Revenue 1000, COGS 600, OPEX 150 and CAPEX 100 give a gross profit of 400, an EBITDA of 250 or
 * 25 percent, and 150 after CAPEX.
 */
export function totalsOf(figures: Figures) {
  const revenue = amountOf(figures, 'REVENUE');
  const cogs = amountOf(figures, 'COGS');
  const opex = amountOf(figures, 'OPEX');
  const capex = amountOf(figures, 'CAPEX');
  const ebitda = toHundredths(revenue - cogs - opex);
  // Recognised by the prefix that creditOperation puts before the id, so both must change
  // together. These payments are also part of belowEbitda; the two figures must not be added up.
  const credits = figures.operations.filter(({ id }) => id.startsWith('credit-'));
  return {
    revenue,
    cogs,
    grossProfit: toHundredths(revenue - cogs),
    opex,
    ebitda,
    ebitdaPercent: revenue > 0 ? (ebitda / revenue) * 100 : 0,
    capex,
    netAfterCapex: toHundredths(ebitda - capex),
    creditPayments: toHundredths(sumOf(credits, ({ amount }) => amount)),
    belowEbitda: amountOf(figures, 'BELOW_EBITDA_DIVIDENDS', 'BELOW_EBITDA_TRANSIT'),
  };
}

/** Amounts of one type by department, by stage and the like, the largest first. */
export function sumsBy(
  figures: Figures,
  type: OperationType,
  nameOf: (operation: Operation) => string | null,
): [name: string, amount: number][] {
  const sums = new Map<string, number>();
  for (const operation of figures.operations) {
    // False for another type; null or "" where the operation has no such name. Both are skipped,
    // so the sums can come to less than the total of the type.
    const name = operation.operationType === type && nameOf(operation);
    if (name) sums.set(name, (sums.get(name) ?? 0) + operation.amount);
  }
  return [...sums].map(([name, amount]): [string, number] => [name, toHundredths(amount)]).sort((a, b) => b[1] - a[1]);
}

/** Money by the kilogram. A month without weights has no part in it, or its money would weigh on the others' cargo. */
export function unitEconomicsOf(pnl: PnlStore, period: PnlPeriod) {
  const months = monthsBetween(period.from, period.to);
  // Judged by all sales of the month, whatever the filter.
  const weighed = months.filter((month) => pnl.book(month).sales.some(({ weightKg }) => weightKg > 0));
  const figures = figuresOf(pnl, period, weighed);
  const { weightKg, paidWeightKg } = figures;
  const totals = totalsOf(figures);
  // 600,000 over 50,000 kg gives 12; without weight the answer is 0 instead of a division by zero.
  const perKg = (amount: number) => (weightKg > 0 ? toHundredths(amount / weightKg) : 0);
  const mapOf = (nameOf: (operation: Operation) => string | null) =>
    Object.fromEntries(
      weightKg > 0 ? sumsBy(figures, 'COGS', nameOf).map(([name, amount]) => [name, perKg(amount)]) : [],
    );
  return {
    weightKg: toHundredths(weightKg),
    paidWeightKg: toHundredths(paidWeightKg),
    revenuePerKg: perKg(totals.revenue),
    cogsPerKg: perKg(totals.cogs),
    marginPerKg: perKg(totals.grossProfit),
    ebitdaPerKg: perKg(totals.ebitda),
    cogsByStagePerKg: mapOf(({ logisticsStage }) => logisticsStage),
    // Service costs nothing here, and is listed all the same.
    cogsByDeptPerKg: weightKg > 0 ? { SERVICE: 0, ...mapOf(({ department }) => department) } : {},
  };
}

/**
 * "2024-03" takes the third name, cut to three letters, and "24".
 */
export function monthLabel(month: string): string {
  return `${MONTH_NAMES[Number(month.slice(5)) - 1]?.slice(0, 3)} ${month.slice(2, 4)}`;
}

interface Alert {
  severity: 'error' | 'warning';
  type: string;
  message: string;
}

/**
 * Takes a fraction: 0.25 becomes "25%".
 */
const ruPercent = (share: number): string => `${Math.round(share * 100)}%`;

/** What is out of the ordinary, also beside the period of the same length before. */
export function alertsOf(pnl: PnlStore, period: PnlPeriod): Alert[] {
  const figures = figuresOf(pnl, period);
  const length = monthsBetween(period.from, period.to).length;
  // For April to June the length is 3, so this runs from January to March.
  const before = { ...period, from: monthBefore(period.from, length), to: monthBefore(period.from, 1) };
  const { revenue, cogs, opex } = totalsOf(figures);
  const { cogsPerKg, marginPerKg } = unitEconomicsOf(pnl, period);
  // From 10 to 12 per kilogram is a growth of 0.2. If the earlier period had no cost per kilogram,
  // the division gives Infinity or NaN, and the check for a finite number below drops the alert.
  const growth = cogsPerKg / unitEconomicsOf(pnl, before).cogsPerKg - 1;
  const mainline = sumsBy(figures, 'COGS', ({ logisticsStage }) => logisticsStage).find(([key]) => key === 'MAINLINE');
  const alerts: (Alert | false)[] = [
    figures.weightKg > 0 &&
      marginPerKg < 5 && {
        severity: 'error',
        type: 'margin_per_kg',
        message: `Маржа на 1 кг упала до ${marginPerKg.toFixed(2).replace('.', ',')} ₽`,
      },
    Number.isFinite(growth) &&
      growth > 0.1 && {
        severity: 'warning',
        type: 'cost_per_kg',
        message: `Себестоимость 1 кг выросла на ${ruPercent(growth)}`,
      },
    mainline !== undefined &&
      mainline[1] > cogs * 0.6 && {
        severity: 'warning',
        type: 'mainline_share',
        message: `Магистраль — ${ruPercent(mainline[1] / cogs)} себестоимости`,
      },
    revenue > 0 &&
      opex > revenue * 0.15 && {
        severity: 'warning',
        type: 'overhead',
        message: `Накладные расходы — ${ruPercent(opex / revenue)} выручки`,
      },
  ];
  // A condition that was not met has left false in its place.
  return alerts.filter((alert) => alert !== false);
}
