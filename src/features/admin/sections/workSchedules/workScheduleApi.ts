/*
 * Loads and saves the work schedules through one admin path. `useWorkSchedule` hands both
 * functions to the shared settings hook, which decides when they run.
 */
import type { CustomerWorkSchedule } from '@/lib/cargo/deliveryTime';
import { readSchedule } from '@/lib/cargo/workSchedules';
import { rowsOf } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

const PATH = '/api/admin-work-schedule';

/** What is left out stays as it is. */
export type ScheduleChanges = Partial<Pick<CustomerWorkSchedule, 'days_of_week' | 'work_start' | 'work_end'>>;

export async function fetchWorkSchedules(token: string): Promise<CustomerWorkSchedule[]> {
  const answer = await adminRequest(token, PATH, { failure: 'Ошибка загрузки графиков' });
  return rowsOf(answer).map(readSchedule);
}

/**
 * Takes one customer as `inn` or several as `inns`, with the same changes for all of them. The
 * answer is not read; only a failure matters.
 */
export async function saveWorkSchedule(
  token: string,
  body: ScheduleChanges & ({ inn: string } | { inns: string[] }),
): Promise<void> {
  await adminRequest(token, PATH, { json: body, failure: 'Ошибка сохранения' });
}
