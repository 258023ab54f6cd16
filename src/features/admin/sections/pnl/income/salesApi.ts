/*
 * Fetches a month's sales rows from the back end and sends the grouped sums back as revenue.
 * Between the two calls the rows pass through groupSales, so what is saved is one row for each
 * direction and transport.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf } from '@/lib/wire/record';
import { acceptedAnswer, pnlGet, pnlPostJson } from '../../../pnl/pnlClient';
import type { SalesAutoRow, SalesGroup } from './salesGroups';

/** 1 to 12. */
export interface SalesMonth {
  month: number;
  year: number;
}

/** What the back end makes of the month's shipments. */
export async function fetchSales(token: string, { month, year }: SalesMonth): Promise<SalesAutoRow[]> {
  // The query names the month; the rows themselves carry none.
  const answer = acceptedAnswer(await pnlGet(token, '/api/pnl-sales-auto', { month, year }));
  // A number that can't be read becomes 0, so that one bad field doesn't turn a whole sum into
  // NaN.
  return rowsOf(answer, ['rows']).map((row) => ({
    direction: asText(row.direction),
    transportType: asText(row.transportType),
    customer: asText(row.customer),
    count: readNumber(row.count) ?? 0,
    weightKg: readNumber(row.weightKg) ?? 0,
    volume: readNumber(row.volume) ?? 0,
    paidWeightKg: readNumber(row.paidWeightKg) ?? 0,
    revenue: readNumber(row.revenue) ?? 0,
  }));
}

/** Makes these the month's revenue; who the customers were is not kept. */
export async function saveSalesToPnl(
  token: string,
  { month, year }: SalesMonth,
  groups: readonly SalesGroup[],
): Promise<void> {
  // Picks the fields to send by name: key, count and the customers' rows stay behind.
  const rows = groups.map(({ direction, transportType, weightKg, volume, paidWeightKg, revenue }) => ({
    direction,
    transportType,
    weightKg,
    volume,
    paidWeightKg,
    revenue,
  }));
  acceptedAnswer(await pnlPostJson(token, '/api/sales/manual', { month, year, rows }));
}
