/*
 * Creates pickup jobs and carries out the changes that are made to them outside the driver's own
 * marks: editing, deleting, routing, decisions, status, billing and order number. Actions on an
 * existing job fetch it through seenJob, which refuses an outdated version, then test the job's
 * state and hand the changed fields with a journal note to changeJob. A new job takes another
 * path: its schedule is expanded into dates, and each date becomes a job that shares the same
 * data. Helpers put the order number and the sum in place before the change is stored.
 */
import { randomUuid } from '@/lib/browser/randomId';
import { assertPickupInput, clipText, isValidTimeHHMM } from '@/lib/pickup/inputRules';
import { normalizePickupJobData } from '@/lib/pickup/jobData';
import { canDeletePickupJob, pickupJobNeedsDecision } from '@/lib/pickup/jobRules';
import type { PickupJobData, PickupJobStatus, PickupRoute } from '@/lib/pickup/records';
import { expandScheduleDates, type PickupSchedulePayload } from '@/lib/pickup/schedule';
import { isPickupJobOpen, isPickupJobPending, PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, textsOf } from '@/lib/wire/record';
import { ApiError } from '../../request';
import { changeJob, noteEvent, stopsOf, touchRoute } from '../../sample/pickup/changes';
import { withBillSum } from '../../sample/pickup/price';
import { NOT_BILLED, pickupNumber, type StoredJob } from '../../sample/pickup/records';
import { DONE, noteOf, type PickupAction, type PickupCommand, requireVersion, routeOf, seenJob } from './command';
import { handedIn, withOrderNumber } from './orders';
import { readCity, readDate } from './reads';

const NO_TEXT = 'Напишите комментарий';

/** They decide about the sum. */
const BILL_FIELDS = ['issueCustomerBill', 'customerBillMode', 'priceRub'] as const;

/**
 * Anything that is not a record is read as an empty form, so it meets the same checks. The two
 * times are compared as text, which follows the clock when hours have two digits: '09:30' comes
 * before '10:00'. Equal times are refused, and so is a window that runs past midnight.
 */
function readJobData(value: unknown): PickupJobData {
  const data = normalizePickupJobData(isRecord(value) ? value : {});
  assertPickupInput(isValidTimeHHMM(data.windowFrom) && isValidTimeHHMM(data.windowTo), 'Укажите время забора');
  assertPickupInput(data.windowFrom < data.windowTo, 'Время «Забрать до» должно быть позже времени «Забрать с»');
  return data;
}

function readSchedule(value: unknown): PickupSchedulePayload {
  // Whatever is not a periodic schedule means a single job. Within a periodic one an unknown
  // pattern is refused, so a series is not quietly cut down to one day.
  if (!isRecord(value) || value.mode !== 'periodic') return { mode: 'once' };
  if (value.pattern === 'dates') return { mode: 'periodic', pattern: 'dates', dates: textsOf(value.dates) };
  assertPickupInput(value.pattern === 'weekdays', 'Укажите тип периодического графика');
  const weekdays = textsOf(value.weekdays).map(Number);
  return { mode: 'periodic', pattern: 'weekdays', until: asText(value.until), weekdays };
}

/**
 * Spread first, it clears the series fields that came along with the form. A field that the chosen
 * pattern doesn't set then stays empty instead of keeping a value from another job.
 */
const NO_SERIES = {
  scheduleMode: '',
  schedulePattern: '',
  scheduleGroupId: '',
  scheduleWeekdays: '',
  scheduleUntil: '',
  scheduleDates: '',
} as const satisfies Partial<PickupJobData>;

function seriesData(schedule: PickupSchedulePayload): Partial<PickupJobData> {
  // A copy of a job is not one of its series.
  if (schedule.mode === 'once') return { ...NO_SERIES, scheduleMode: 'once' };
  const { pattern } = schedule;
  // createJobs calls this once, before its loop, so the jobs of one schedule share one
  // scheduleGroupId, and the next schedule gets another.
  const group = { scheduleMode: 'periodic', schedulePattern: pattern, scheduleGroupId: randomUuid() } as const;
  const common = { ...NO_SERIES, ...group };
  // Lists are stored as text: the weekdays 1 and 3 become '1, 3'.
  return pattern === 'dates'
    ? { ...common, scheduleDates: schedule.dates.join(', ') }
    : { ...common, scheduleUntil: schedule.until, scheduleWeekdays: schedule.weekdays.join(', ') };
}

/** A schedule makes one job for each of its days. */
function createJobs(command: PickupCommand): number {
  const { sample, pickup, fields } = command;
  const city = readCity(fields.city);
  const schedule = readSchedule(fields.schedule);
  // The dates and the form are read and checked before the loop, so that a missing customer,
  // sender or address is refused before the first job of a series is saved.
  const dates = expandScheduleDates(schedule, readDate(fields.date));
  const data = { ...readJobData(fields.data), ...seriesData(schedule) };
  assertPickupInput(data.customerName, 'Выберите заказчика');
  assertPickupInput(data.senderName, 'Выберите отправителя');
  assertPickupInput(data.address, 'Укажите адрес забора');
  for (const date of dates) {
    const id = pickup.jobs.nextId();
    const job: StoredJob = {
      id: String(id),
      job_number: pickupNumber(id),
      city,
      date,
      status: 'pending',
      version: 1,
      route_id: null,
      position: 0,
      actual_places: null,
      note: '',
      resolution: '',
      photos: 0,
      billing: NOT_BILLED,
      data,
    };
    noteEvent(pickup, pickup.jobs.save(withOrderNumber(sample, job, data.zayavkaNumber)), noteOf(command));
  }
  return dates.length;
}

/**
 * A route takes jobs of its own city and day, and none once it is completed. A route that is
 * already started still accepts them here.
 */
function requireOpenRoute(route: PickupRoute, { city, date }: StoredJob): void {
  assertPickupInput(route.status !== 'completed', 'Маршрут уже завершён');
  assertPickupInput(route.city === city && route.date === date, 'Маршрут другого дня или города');
}

/** Behind the last stop. */
function putOnRoute(command: PickupCommand, job: StoredJob, route: PickupRoute | null): void {
  // A null route takes the job off its route. This too is possible only while the job is pending,
  // as the driver has begun with it otherwise.
  assertPickupInput(isPickupJobPending(job.status), 'Назначить можно только забор, который ожидает водителя');
  if (route) requireOpenRoute(route, job);
  // Counts on from the last stop and not from the number of stops, so gaps do no harm: after
  // positions 0 and 2 comes 3. An empty route gives -1 + 1 = 0. This relies on stopsOf listing the
  // stops by position.
  const position = route ? (stopsOf(command.pickup, route.id).at(-1)?.position ?? -1) + 1 : 0;
  changeJob(command.pickup, job, { route_id: route?.id ?? null, position }, noteOf(command));
}

function readPlaces(value: unknown): number {
  const places = readNumber(value);
  assertPickupInput(places !== null && Number.isInteger(places) && places > 0, 'Укажите, сколько мест забрали');
  return places;
}

function readStatus(value: unknown): PickupJobStatus {
  // Searching the listed keys for an identical value accepts neither a name inherited from Object
  // nor a value that is not text.
  const status = Object.keys(PICKUP_JOB_STATUS_LABELS).find((known) => known === value);
  assertPickupInput(status, 'Укажите новый статус');
  return status as PickupJobStatus;
}

/** What a dispatcher sets by hand needs the same facts as the driver's own marks. */
function statusChange({ sample, fields }: PickupCommand, job: StoredJob): Partial<StoredJob> {
  // The note has a different place for each status: partial and problem keep it as the job's note,
  // resolved and cancelled as the resolution. For the others it goes into the journal alone,
  // through noteOf. A change to a status that is no decision clears the old resolution, which
  // would otherwise seem to answer the new state.
  const status = readStatus(fields.status);
  const note = asText(fields.note);
  if (status === 'picked_up') return { status, actual_places: readPlaces(fields.actual_places), resolution: '' };
  if (status === 'partial') return { status, actual_places: readPlaces(fields.actual_places), resolution: '', note };
  if (status === 'problem') return { status, resolution: '', note };
  // Uses the same handedIn as the driver's deposit, so a job handed in by hand gets its change
  // from the same place.
  if (status === 'deposited') {
    const zayavkaNumber = clipText(fields.zayavkaNumber, 100);
    assertPickupInput(zayavkaNumber, 'Укажите номер заявки');
    return handedIn(sample, job, zayavkaNumber);
  }
  const isDecision = status === 'resolved' || status === 'cancelled';
  return { status, resolution: isDecision ? note : '' };
}

export const JOB_ACTIONS: Record<string, PickupAction> = {
  save_job(command) {
    // A form without an id is a new job, or a whole series. An id means a change to one job, and
    // createdCount is then 0.
    if (!command.fields.id) return { createdCount: createJobs(command) };
    const { sample, pickup, fields } = command;
    const job = seenJob(command);
    assertPickupInput(isPickupJobPending(job.status), 'Водитель уже работает с этим забором');
    const date = readDate(fields.date);
    // A route is one day's.
    const route_id = date === job.date ? job.route_id : null;
    // The series fields are taken from the stored job and spread after the form, so editing can
    // neither move a job into another series nor take it out of its own. Other jobs of the series
    // are not changed.
    const { scheduleMode, schedulePattern, scheduleGroupId, scheduleWeekdays, scheduleUntil, scheduleDates } = job.data;
    const series = { scheduleMode, schedulePattern, scheduleGroupId, scheduleWeekdays, scheduleUntil, scheduleDates };
    const data = { ...readJobData(fields.data), ...series };
    const changed = withOrderNumber(sample, { ...job, date, route_id, data }, data.zayavkaNumber);
    changeJob(pickup, job, changed, noteOf(command));
    return { createdCount: 0 };
  },

  delete_job(command) {
    const { pickup, account } = command;
    const job = seenJob(command);
    if (!canDeletePickupJob(job.status, account.permissions)) throw new ApiError(403, 'Этот забор удалить нельзя');
    // The job object read above outlives the removal and still gives the event its details and
    // touchRoute the route that lost a stop.
    pickup.jobs.remove(job.id);
    noteEvent(pickup, job, noteOf(command));
    touchRoute(pickup, job.route_id, noteOf(command));
    return DONE;
  },

  assign(command) {
    const { route_id } = command.fields;
    // An empty route_id passes null, which takes the job off its route.
    putOnRoute(command, seenJob(command), route_id ? routeOf(command, route_id) : null);
    return DONE;
  },

  assign_many(command) {
    const { fields } = command;
    const route = routeOf(command, fields.route_id);
    requireVersion(route, fields.route_version);
    // Each row stands in for the fields of a command of its own, so seenJob reads the id and
    // version from that row and checks every job separately.
    const jobs = rowsOf(fields.jobs).map((fields) => seenJob({ ...command, fields }));
    assertPickupInput(jobs.length > 0, 'Выберите заборы');
    // All or none.
    for (const job of jobs) {
      // putOnRoute makes the same tests again, but it stores as it goes. Without this pass a
      // refusal at the third job would leave the first two on the route.
      requireOpenRoute(route, job);
      assertPickupInput(isPickupJobPending(job.status), `${job.job_number}: забор уже не ожидает водителя`);
    }
    // The position is worked out anew for each job, so they line up in the order they were sent:
    // behind a last stop at 4 they get 5, 6 and 7.
    for (const job of jobs) putOnRoute(command, job, route);
    return DONE;
  },

  // A problem becomes resolved. Any other job that needs a decision keeps its status and gains the
  // resolution, so a partial pickup stays partial.
  resolve(command) {
    const job = seenJob(command);
    const resolution = asText(command.fields.note);
    assertPickupInput(resolution, NO_TEXT);
    assertPickupInput(pickupJobNeedsDecision(job), 'По этому забору решать нечего');
    // What was taken in part still goes to the warehouse.
    const status = job.status === 'problem' ? 'resolved' : job.status;
    changeJob(command.pickup, job, { status, resolution }, noteOf(command));
    return DONE;
  },

  cancel(command) {
    const job = seenJob(command);
    const resolution = asText(command.fields.note);
    assertPickupInput(resolution, 'Укажите причину отмены');
    assertPickupInput(isPickupJobOpen(job.status), 'Этот забор отменить уже нельзя');
    changeJob(command.pickup, job, { status: 'cancelled', resolution }, noteOf(command));
    return DONE;
  },

  set_job_status(command) {
    const job = seenJob(command);
    // A comment is required for every status, so statusChange can use it as note or resolution
    // without testing it again.
    assertPickupInput(asText(command.fields.note), NO_TEXT);
    changeJob(command.pickup, job, statusChange(command, job), noteOf(command));
    return DONE;
  },

  // Money and papers are not the driver's business.
  set_job_billing(command) {
    const job = seenJob(command);
    // Once billing has left not_issued, the terms stay as they are.
    assertPickupInput(job.billing.status === 'not_issued', 'Стоимость уже передавалась в 1С');
    const { data: wanted } = command.fields;
    // Of the form only these fields are taken over; the rest of the job's data stays, even if
    // other values were sent. Without a form the job's own data is read again.
    const { issueCustomerBill, customerBillMode, priceRub, mkadKm, note, payment } = normalizePickupJobData(
      isRecord(wanted) ? wanted : job.data,
    );
    const data = { ...job.data, issueCustomerBill, customerBillMode, priceRub, mkadKm, note, payment };
    // The sum is worked out anew when one of BILL_FIELDS differs from the stored value. A change
    // to nothing but note or payment passes on the data alone.
    const isNewBill = BILL_FIELDS.some((field) => data[field] !== job.data[field]);
    const changed = isNewBill ? withBillSum(command.sample, { ...job, data }) : { data };
    changeJob(command.pickup, job, changed, noteOf(command, { note: '', confirmed: true }));
    return DONE;
  },

  set_job_order(command) {
    const job = seenJob(command);
    const zayavkaNumber = clipText(command.fields.zayavkaNumber, 100);
    assertPickupInput(zayavkaNumber, 'Укажите номер заявки');
    // The order number goes in first, because withBillSum has to see the job as it is with its new
    // number.
    const changed = withBillSum(command.sample, withOrderNumber(command.sample, job, zayavkaNumber));
    changeJob(command.pickup, job, changed, noteOf(command, { confirmed: true }));
    return DONE;
  },
};
