import type { CargoStatusKey } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { firstDayMs } from '@/lib/cargo/plannedArrival';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import type { TransportType } from '@/lib/cargo/transport';
import { isoDate } from '@/lib/dates/calendar';
import { sortBy } from '@/lib/lists/sorting';
import { asText } from '@/lib/wire/record';

/** Shipments of one day and what they weigh. */
interface FlowLoad {
  count: number;
  pw: number;
  mest: number;
  vol: number;
}

export interface CargoFlowDay extends FlowLoad, Record<TransportType, FlowLoad> {
  /** "YYYY-MM-DD". */
  key: string;
}

export type CargoFlowBadge = 'withPlan' | 'overdue' | 'dueToday' | 'dueTomorrow' | 'dueNext7' | 'withoutPlan';

export interface CargoFlowByPlan extends Record<CargoFlowBadge, number> {
  total: number;
  /** Today and the six days after it. */
  upcomingSeries: CargoFlowDay[];
}

export type CargoFlowSelection = { kind: 'tile'; dateKey: string } | { kind: 'badge'; badge: CargoFlowBadge };

export function sameCargoFlowSelection(one: CargoFlowSelection | null, other: CargoFlowSelection | null): boolean {
  if (one?.kind === 'tile') return other?.kind === 'tile' && one.dateKey === other.dateKey;
  return one?.kind === 'badge' && other?.kind === 'badge' && one.badge === other.badge;
}

/** The planned day of arrival at the terminal; null when nothing tells. */
export type PlannedDay = (row: Perevozka) => Date | null;

const ARRIVED: readonly unknown[] = ['ready', 'delivering', 'delivered'] satisfies CargoStatusKey[];

/** What has not reached its terminal yet. */
export const isAwaited = (row: Perevozka): boolean => !ARRIVED.includes(cargoFacts(row).status);

const HANDED_OVER = ['DateVr', 'DateDeliveryFact', 'FactDeliveryDate', 'ДатаФактическойДоставки', 'ДатаВручения'];
const LAST_STATUS = `StatusDate DateStatus DateState UpdatedAt updated_at ДатаСтатуса ДатаИзменения DateVr
  DatePrih`.split(/\s+/);

/** The day of the latest status as "YYYY-MM-DD"; "" when none is known. */
export function getLastStatusDateKey(row: Perevozka): string {
  const day = firstDayMs(row, LAST_STATUS);
  return day === null ? '' : isoDate(new Date(day));
}

/** Local midnight so many calendar days after today. */
function dayFrom(now: Date, days: number): number {
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days).getTime();
}

/** Tells when a shipment is due; null for more than seven days from now. */
function dueBadges(now: Date) {
  const [today, tomorrow, inSevenDays] = [dayFrom(now, 0), dayFrom(now, 1), dayFrom(now, 7)];
  return (planned: number): 'overdue' | 'dueToday' | 'dueTomorrow' | 'dueNext7' | null => {
    if (planned < today) return 'overdue';
    if (planned === today) return 'dueToday';
    if (planned === tomorrow) return 'dueTomorrow';
    return planned <= inSevenDays ? 'dueNext7' : null;
  };
}

const noLoad = (): FlowLoad => ({ count: 0, pw: 0, mest: 0, vol: 0 });

function emptyDay(now: Date, days: number): CargoFlowDay {
  const key = isoDate(new Date(dayFrom(now, days)));
  return { key, ...noLoad(), ferry: noLoad(), auto: noLoad(), air: noLoad() };
}

/** How the awaited shipments arrive by plan: what is late, and what the coming days bring. */
export function buildCargoFlow(rows: readonly Perevozka[], plannedDay: PlannedDay, now = new Date()): CargoFlowByPlan {
  const upcomingSeries = [0, 1, 2, 3, 4, 5, 6].map((days) => emptyDay(now, days));
  const days = new Map(upcomingSeries.map((day, index) => [dayFrom(now, index), day]));
  const dueBadge = dueBadges(now);
  const flow: CargoFlowByPlan = {
    total: rows.length,
    withPlan: 0,
    overdue: 0,
    dueToday: 0,
    dueTomorrow: 0,
    dueNext7: 0,
    withoutPlan: 0,
    upcomingSeries,
  };
  for (const row of rows) {
    const planned = plannedDay(row)?.getTime();
    if (planned === undefined) {
      flow.withoutPlan += 1;
      continue;
    }
    flow.withPlan += 1;
    const day = days.get(planned);
    if (day) addToDay(day, row);
    const badge = dueBadge(planned);
    if (badge) flow[badge] += 1;
  }
  return flow;
}

/** How many of the deliveries came by their planned day, and how many after it. */
export function deliveriesByPlan(rows: readonly Perevozka[], plannedDay: PlannedDay): { onTime: number; late: number } {
  const count = { onTime: 0, late: 0 };
  for (const row of rows) {
    const planned = plannedDay(row)?.getTime();
    const delivered = firstDayMs(row, HANDED_OVER);
    if (planned !== undefined && delivered !== null) count[delivered <= planned ? 'onTime' : 'late'] += 1;
  }
  return count;
}

function addToDay(day: CargoFlowDay, row: Perevozka): void {
  const facts = cargoFacts(row);
  for (const load of [day, day[facts.type]]) {
    load.count += 1;
    load.pw += facts.paidWeight;
    load.mest += facts.pieces;
    load.vol += facts.volume;
  }
}

/** The shipments behind a badge or a day, those planned first at the top. */
export function cargoFlowDetail(
  rows: readonly Perevozka[],
  selection: CargoFlowSelection,
  plannedDay: PlannedDay,
  now = new Date(),
): Perevozka[] {
  const dueBadge = dueBadges(now);
  const chosen = rows.filter((row) => isSelected(selection, plannedDay(row), dueBadge));
  const byNumber = sortBy(chosen, (row) => asText(row.Number));
  return sortBy(byNumber, (row) => plannedDay(row)?.getTime() ?? 0);
}

function isSelected(
  selection: CargoFlowSelection,
  planned: Date | null,
  dueBadge: ReturnType<typeof dueBadges>,
): boolean {
  if (selection.kind === 'tile') return planned !== null && isoDate(planned) === selection.dateKey;
  if (selection.badge === 'withoutPlan') return planned === null;
  if (planned === null || selection.badge === 'withPlan') return planned !== null;
  return dueBadge(planned.getTime()) === selection.badge;
}
