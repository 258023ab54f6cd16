/*
 * Answers the questions about profit: report, unit economics, charts, alerts and operations. Each
 * handler reads its period from the query and leaves the calculation to the figures module, so
 * nothing is written here. The report takes its totals and breakdowns from one set of figures,
 * while the charts ask for further sets by month and by direction.
 */
import type { Context } from 'hono';
import { DAY } from '../../../access';
import { ApiError } from '../../../request';
import {
  alertsOf,
  figuresOf,
  monthLabel,
  openForReading,
  type PnlPeriod,
  sumsBy,
  totalsOf,
  unitEconomicsOf,
} from '../../../sample/pnl/figures';
import { monthsAgo, monthsBetween, ODD_MONTHS } from '../../../sample/pnl/months';
import type { Sample } from '../../../sample/sample';
import type { AddPnlRoute } from './request';

const DIRECTIONS = ['MSK_TO_KGD', 'KGD_TO_MSK'];
/**
 * Names for the charts. A department that is not listed, such as that of a subdivision added by
 * hand, appears under its stored value.
 */
const DEPARTMENT_NAMES: Readonly<Record<string, string>> = {
  LOGISTICS_MSK: 'Логистика Москва',
  LOGISTICS_KGD: 'Логистика КГД',
  ADMINISTRATION: 'Администрация',
  DIRECTION: 'Дирекция',
  SALES: 'Продажи',
  SERVICE: 'Сервис',
  GENERAL: 'Общее',
};

/**
 * Days are demanded but only their months count: 2026-04-20 to 2026-05-03 becomes 2026-04 to
 * 2026-05, both in full. Comparing the texts works because the year comes first, then the month,
 * then the day. A missing direction or transport becomes an empty text.
 */
export function readPnlPeriod(c: Context): PnlPeriod {
  const { from = '', to = '', direction = '', transportType = '' } = c.req.query();
  if (!DAY.test(from) || !DAY.test(to) || from > to) throw new ApiError(400, 'Укажите период');
  return { from: from.slice(0, 7), to: to.slice(0, 7), direction, transportType };
}

export function addFigureRoutes(add: AddPnlRoute, { pnl: books, now }: Sample): void {
  add('GET', 'report', (c) => {
    const figures = figuresOf(books, readPnlPeriod(c));
    return c.json({
      pnl: totalsOf(figures),
      opexByDept: sumsBy(figures, 'OPEX', ({ department }) => department).map(([dept, amount]) => ({ dept, amount })),
      opexByCategory: sumsBy(figures, 'OPEX', ({ category }) => category).map(([category, amount]) => ({
        category,
        amount,
      })),
      revenueByDir: sumsBy(figures, 'REVENUE', ({ direction }) => direction).map(([direction, amount]) => ({
        direction,
        amount,
      })),
    });
  });

  add('GET', 'unit-economics', (c) => {
    const period = readPnlPeriod(c);
    // Only a period of exactly this month is refused; a longer one that includes it gets its
    // answer.
    if (period.from === period.to && monthsAgo(period.from, now) === ODD_MONTHS.unchecked) {
      throw new ApiError(409, 'Вес за этот месяц ещё сверяют со складом');
    }
    return c.json(unitEconomicsOf(books, period));
  });

  add('GET', 'charts', (c) => {
    // Opened once and used for all the passes below: by month, over the whole period and by
    // direction.
    const pnl = openForReading(books);
    const period = readPnlPeriod(c);
    // Each month becomes a period of its own that keeps the direction and transport of the query.
    // Its totals are worked out once and serve all four lines.
    const months = monthsBetween(period.from, period.to).map((month) => ({
      month: monthLabel(month),
      totals: totalsOf(figuresOf(pnl, { ...period, from: month, to: month })),
    }));
    const line = (key: keyof ReturnType<typeof totalsOf>) =>
      months.map(({ month, totals }) => ({ month, value: totals[key] }));
    const figures = figuresOf(pnl, period);
    // Without a direction in the query both are shown, otherwise just the one asked for.
    const directions = DIRECTIONS.filter((direction) => !period.direction || direction === period.direction);
    return c.json({
      revenueLine: line('revenue'),
      cogsLine: line('cogs'),
      ebitdaLine: line('ebitda'),
      netAfterCapexLine: line('netAfterCapex'),
      cogsByStage: sumsBy(figures, 'COGS', ({ logisticsStage }) => logisticsStage).map(([stage, amount]) => ({
        stage,
        amount,
      })),
      revenueByDir: directions.map((direction) => ({
        direction,
        amount: totalsOf(figuresOf(pnl, { ...period, direction })).ebitda,
      })),
      opexByDept: sumsBy(figures, 'OPEX', ({ department }) => department).map(([dept, amount]) => ({
        dept: DEPARTMENT_NAMES[dept] ?? dept,
        amount,
      })),
    });
  });

  add('GET', 'charts-monthly-margin', (c) => {
    const pnl = openForReading(books);
    const period = readPnlPeriod(c);
    // The margin is worked out for each month separately, not as a share of the whole period.
    return c.json(
      monthsBetween(period.from, period.to).map((month) => ({
        month: monthLabel(month),
        marginPerKg: unitEconomicsOf(pnl, { ...period, from: month, to: month }).marginPerKg,
      })),
    );
  });

  add('GET', 'alerts', (c) => c.json({ alerts: alertsOf(books, readPnlPeriod(c)) }));

  add('GET', 'operations', (c) => {
    const { operations } = figuresOf(books, readPnlPeriod(c));
    // `toSorted` makes a copy, so the list inside the figures keeps its order. Operations of the
    // same date stay in the order they had.
    return c.json(operations.toSorted((one, other) => other.date.localeCompare(one.date)));
  });
}
