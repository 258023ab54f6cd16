/*
 * Reports how long shipments took from stage to stage and which were overdue in loading or
 * delivery. The handler picks shipments by company, period and direction, and timelineRow turns
 * each into its dates, gaps and overdue flags. The summary is counted before the delay filter and
 * the row limit apply, so its totals don't change with either.
 */
import { Hono } from 'hono';
import type { WireRecord } from '@/lib/wire/record';
import { companyScope, inPeriod, inScope, readPeriod } from '../access';
import { readBody } from '../request';
import { midnightText, timeText } from '../sample/calendar';
import { serialOf } from '../sample/cargoRow';
import type { Sample } from '../sample/sample';
import { receivedDay, type Shipment, stageTime } from '../sample/shipments';
import type { StageKey } from '../sample/stages';

/**
 * The order matters: a gap is measured from the entry just before, so moving an entry changes what
 * is measured.
 */
const STEPS: { key: StageKey; label: string }[] = [
  { key: 'received', label: 'Получена' },
  { key: 'loaded', label: 'Загружена в ТС' },
  { key: 'sent', label: 'Отправлена' },
  { key: 'arrived', label: 'Прибыла' },
  { key: 'delivered', label: 'Доставлена' },
];
/**
 * Exactly 24 hours is still within the norm, as only a longer gap counts as late.
 */
const NORM_HOURS = 24;
const ROWS_SHOWN = 200;
/**
 * Rows take these by the remainder of their serial: 7 % 3 is 1, which gives 'fetched'.
 */
const SOURCES = ['embedded', 'fetched', 'partial'];

/** Null while the later stage is yet to come. */
function hoursBetween(shipment: Shipment, from: StageKey, to: StageKey): number | null {
  const [start, end] = [stageTime(shipment, from), stageTime(shipment, to)];
  // A tenth of an hour is 360,000 ms, so rounding at that scale and dividing by 10 leaves one
  // decimal. Ninety minutes are 5,400,000 ms, or 15 tenths, which gives 1.5.
  return start && end ? Math.round((end.getTime() - start.getTime()) / 360_000) / 10 : null;
}

function timelineRow(shipment: Shipment): WireRecord {
  const received = stageTime(shipment, 'received');
  const loadingGapHours = hoursBetween(shipment, 'received', 'loaded');
  const deliveryGapHours = hoursBetween(shipment, 'arrived', 'delivered');
  const isLate = (hours: number | null) => hours !== null && hours > NORM_HOURS;
  // slice(1) shifts the index by one, so STEPS[index] is the step before: 'loaded' has index 0 and
  // is measured from 'received'. The index stays below the length of STEPS, so the fallback isn't
  // reached.
  const gaps = STEPS.slice(1).map(({ key, label }, index) => {
    const before = STEPS[index] ?? STEPS[0];
    const hours = before ? hoursBetween(shipment, before.key, key) : null;
    // Only loading and delivery are held to the norm. The other gaps show their hours but have no
    // kind and so are never overdue.
    const overdueKind = key === 'loaded' ? 'loading' : key === 'delivered' ? 'delivery' : '';
    return {
      fromLabel: before?.label,
      toLabel: label,
      hours,
      overdueKind,
      overdue: overdueKind !== '' && isLate(hours),
    };
  });
  return {
    cargoNumber: shipment.number,
    customer: shipment.customer.name,
    route: shipment.from === 'moscow' ? 'MSK – KGD' : 'KGD – MSK',
    datePrih: received && midnightText(received),
    loadingGapHours,
    loadingOverdue: isLate(loadingGapHours),
    deliveryGapHours,
    deliveryOverdue: isLate(deliveryGapHours),
    timelineSource: SOURCES[serialOf(shipment) % SOURCES.length],
    steps: STEPS.map(({ key, label }) => {
      // A stage without a time keeps its place in the steps with an empty date, while a gap that
      // touches it is left out below.
      const at = stageTime(shipment, key);
      return { label, date: at ? timeText(at) : '' };
    }),
    gaps: gaps.filter(({ hours }) => hours !== null),
  };
}

export default function cargoTimelineRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/cargo-timeline-report', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    // A missing filter becomes the text 'undefined', which finds no entry here, so both directions
    // stay in the report.
    const from = { 'MSK-KGD': 'moscow', 'KGD-MSK': 'kaliningrad' }[String(body.routeFilter)];
    const rows = sample.shipments
      .filter((shipment) => inScope(scope, shipment.customer) && inPeriod(receivedDay(shipment), period))
      .filter((shipment) => stageTime(shipment, 'loaded') && (!from || shipment.from === from))
      .map(timelineRow);
    const summary = {
      withTimeline: rows.length,
      loadingOverdue: rows.filter((row) => row.loadingOverdue).length,
      deliveryOverdue: rows.filter((row) => row.deliveryOverdue).length,
    };
    // Each condition lets every row through unless its own kind of delay was asked for.
    const chosen = rows.filter(
      (row) =>
        (body.delayFilter !== 'loading' || row.loadingOverdue) &&
        (body.delayFilter !== 'delivery' || row.deliveryOverdue),
    );
    // The message gives the count before the cut: 250 chosen rows read as the first 200 of 250.
    // With exactly 200 it is absent, since spreading false adds nothing.
    return c.json({
      summary,
      rows: chosen.slice(0, ROWS_SHOWN),
      ...(chosen.length > ROWS_SHOWN && { truncatedMessage: `показаны первые ${ROWS_SHOWN} из ${chosen.length}` }),
    });
  });

  return routes;
}
