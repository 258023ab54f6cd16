/*
 * Requests the lists and the timeline report that the analysis pages work on, and turns loosely
 * typed answers into values the pages can rely on. Every fetch goes through postListRequest with
 * the account and its parameters. Shipments and invoices are then unwrapped as plain rows, while
 * the timeline report is read field by field. Errors are not caught here, so a failed request
 * rejects and the caller has to show it.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DateRange } from '@/lib/dates/periods';
import { CARGO_TIMELINE_REPORT_PATH, INVOICES_PATH, PEREVOZKI_PATH } from '@/lib/http/endpoints';
import { postListRequest } from '@/lib/lists/listRequest';
import { readListRows } from '@/lib/lists/listRows';
import { parseAmount } from '@/lib/payments/amounts';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';

// What the staff analyses ask for: whole lists, uncached. Over all customers no company is named.

function listParameters(auth: AuthRecord, range: DateRange, serviceMode: boolean): WireRecord {
  // In service mode, or when the account has an empty inn, the value becomes undefined rather than
  // false or "", and JSON leaves undefined properties out of the body.
  return { ...range, serviceMode, inn: (!serviceMode && auth.inn) || undefined };
}

export async function fetchAnalyticsPerevozki(
  auth: AuthRecord,
  range: DateRange,
  serviceMode: boolean,
  { dateField }: { dateField?: 'vr' | 'prih' } = {},
): Promise<Perevozka[]> {
  // Without a dateField the property stays undefined and is not sent, so the choice of date is
  // left to the back end.
  const parameters = { ...listParameters(auth, range, serviceMode), dateField };
  return readListRows(await postListRequest(PEREVOZKI_PATH, auth, parameters));
}

export async function fetchAnalyticsInvoices(
  auth: AuthRecord,
  range: DateRange,
  serviceMode: boolean,
): Promise<WireRecord[]> {
  const answer = await postListRequest(INVOICES_PATH, auth, listParameters(auth, range, serviceMode));
  // The names under which the answer may carry its list of invoices.
  return readListRows(answer, ['items', 'Invoices', 'invoices']);
}

/**
 * Shipments late in being loaded, late in being delivered, or no selection by delay.
 */
export type TimelineDelay = 'all' | 'loading' | 'delivery';

export interface CargoTimelineParameters extends DateRange {
  routeFilter: 'all' | 'MSK-KGD' | 'KGD-MSK';
  delayFilter: TimelineDelay;
}

export interface CargoTimelineGap {
  fromLabel: string;
  toLabel: string;
  /**
   * Null means that no duration is known, which is not the same as zero hours.
   */
  hours: number | null;
  overdue: boolean;
  /**
   * Tells which norm applies to the gap; the details table looks its wording up by this value.
   */
  overdueKind: string;
}

export interface CargoTimelineRow {
  cargoNumber: string;
  customer: string;
  route: string;
  datePrih: string;
  loadingGapHours: number | null;
  loadingOverdue: boolean;
  deliveryGapHours: number | null;
  deliveryOverdue: boolean;
  /** Where the back end has the history from. */
  timelineSource: string;
  steps: { label: string; date: string }[];
  gaps: CargoTimelineGap[];
}

export interface CargoTimelineReport {
  summary: { withTimeline: number; loadingOverdue: number; deliveryOverdue: number } | null;
  /** Says that the list was cut; "" when it was not. */
  truncatedMessage: string;
  rows: CargoTimelineRow[];
}

export async function fetchCargoTimelineReport(
  auth: AuthRecord,
  parameters: CargoTimelineParameters,
  serviceMode: boolean,
): Promise<CargoTimelineReport> {
  const answer = await postListRequest(CARGO_TIMELINE_REPORT_PATH, auth, { ...parameters, serviceMode });
  // An answer that is not an object is read as an empty report instead of throwing on its fields.
  const report = isRecord(answer) ? answer : {};
  // A missing summary stays null, so the page can leave the counts out instead of showing zeros
  // that nobody counted.
  const { summary } = report;
  return {
    summary: isRecord(summary)
      ? {
          withTimeline: parseAmount(summary.withTimeline),
          loadingOverdue: parseAmount(summary.loadingOverdue),
          deliveryOverdue: parseAmount(summary.deliveryOverdue),
        }
      : null,
    truncatedMessage: asText(report.truncatedMessage),
    rows: rowsOf(report.rows).map(readTimelineRow),
  };
}

/**
 * Flags count as set only when they are exactly true; "true" or 1 reads as not overdue. Hours that
 * cannot be read become null and are shown as a dash, and missing steps or gaps must come out as
 * lists because the details map over them.
 */
function readTimelineRow(row: WireRecord): CargoTimelineRow {
  return {
    cargoNumber: asText(row.cargoNumber),
    customer: asText(row.customer),
    route: asText(row.route),
    datePrih: asText(row.datePrih),
    loadingGapHours: readNumber(row.loadingGapHours),
    loadingOverdue: row.loadingOverdue === true,
    deliveryGapHours: readNumber(row.deliveryGapHours),
    deliveryOverdue: row.deliveryOverdue === true,
    timelineSource: asText(row.timelineSource),
    steps: rowsOf(row.steps).map(({ label, date }) => ({ label: asText(label), date: asText(date) })),
    gaps: rowsOf(row.gaps).map((gap) => ({
      fromLabel: asText(gap.fromLabel),
      toLabel: asText(gap.toLabel),
      hours: readNumber(gap.hours),
      overdue: gap.overdue === true,
      overdueKind: asText(gap.overdueKind),
    })),
  };
}
