/*
 * Builds the sample delivery schedules: fixed rows for four companies, then rows for a scattering
 * of other customers. `named` gives a row its identity and a preset gives its days and hours.
 * Nothing here is random, so the same customers in the same order yield the same rows.
 */
import { COMPANIES } from './companies';
import type { CustomerRow } from './customers';

/** When a customer takes deliveries; a missing value means the usual one. */
export interface WorkScheduleRow {
  /** The tax number. */
  id: string;
  inn: string;
  customer_name: string;
  days_of_week?: readonly number[] | null;
  work_start: string | null;
  work_end: string | null;
}

const { yantar, mebel, tkach, apteka } = COMPANIES;

const KNOWN: readonly WorkScheduleRow[] = [
  { ...named(yantar), days_of_week: [1, 2, 3, 4, 5, 6], work_start: '10:00', work_end: '19:00' },
  { ...named(mebel), days_of_week: [1, 2, 3, 4, 5], work_start: '09:00', work_end: '18:00' },
  { ...named(tkach), days_of_week: [2, 4], work_start: '8:30', work_end: '13:00' },
  { ...named(apteka), days_of_week: null, work_start: null, work_end: '17:00' },
];

/**
 * The presets differ in form as well as in hours: an empty list of days, times with seconds, and
 * no days at all.
 */
const PAST = [
  { days_of_week: [], work_start: '09:00', work_end: '18:00' },
  { days_of_week: [1, 2, 3, 4, 5, 6, 7], work_start: '09:00:00', work_end: '21:00:00' },
  { work_start: '10:00', work_end: '17:30' },
] as const;

function named({ inn, name }: { inn: string; name: string }) {
  return { id: inn, inn, customer_name: name };
}

/** Most customers have told none. */
export function buildWorkSchedules(customers: readonly CustomerRow[]): WorkScheduleRow[] {
  const told = new Set(KNOWN.map(({ inn }) => inn));
  // Places 5, 28, 51 and so on of the full list qualify, unless that company already has its row
  // in `KNOWN`.
  const others = customers.filter(({ inn }, place) => place % 23 === 5 && !told.has(inn));
  const rest = others.map(({ inn, customer_name }, place) => {
    return { ...named({ inn, name: customer_name }), ...(PAST[place % PAST.length] ?? PAST[0]) };
  });
  return [...KNOWN, ...rest];
}
