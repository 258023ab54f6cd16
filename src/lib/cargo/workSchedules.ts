import { useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAsyncEffect } from '@/lib/async/latest';
import { requestJson } from '@/lib/http/request';
import { asText, firstText, rowsOf, type WireRecord } from '@/lib/wire/record';
import type { CustomerWorkSchedule, WorkSchedules } from './deliveryTime';
import { rowInn } from './parties';
import type { Perevozka } from './perevozka';

/** The customers' working hours; where the answer leaves them open, Monday to Friday from nine to six. */
export async function fetchCustomerWorkSchedules(
  auth: AuthRecord,
  inns: string[],
): Promise<{ items: CustomerWorkSchedule[] }> {
  const { login, password } = auth;
  const answer = await requestJson('/api/customer-work-schedules', {
    auth,
    json: { login, password, inns },
    failure: 'Ошибка загрузки графиков',
  });
  return { items: rowsOf(answer).map(readSchedule) };
}

/** What a customer without a schedule of its own is taken to have. */
export const USUAL_SCHEDULE = { days_of_week: [1, 2, 3, 4, 5], work_start: '09:00', work_end: '18:00' };

export function readSchedule(item: WireRecord): CustomerWorkSchedule {
  return {
    inn: firstText(item, ['inn']),
    customer_name: firstText(item, ['customer_name']),
    days_of_week: Array.isArray(item.days_of_week)
      ? item.days_of_week.map(Number).filter((day) => day >= 1 && day <= 7)
      : USUAL_SCHEDULE.days_of_week,
    work_start: clockText(item.work_start) || USUAL_SCHEDULE.work_start,
    work_end: clockText(item.work_end) || USUAL_SCHEDULE.work_end,
  };
}

/** "09:00" of "9:00" and of "09:00:00": a time field takes nothing else. */
function clockText(value: unknown): string {
  return asText(value).replace(/^\d:/, '0$&').slice(0, 5);
}

const NO_SCHEDULES: WorkSchedules = new Map();

/** The schedules of the rows' customers. What was learned stays while the screen is open. */
export function useWorkSchedules(auth: AuthRecord | null, rows: readonly Perevozka[], enabled: boolean): WorkSchedules {
  const [schedules, setSchedules] = useState(NO_SCHEDULES);
  const inns = useMemo(() => (enabled ? [...new Set(rows.map(rowInn))].filter(Boolean).join() : ''), [rows, enabled]);
  useAsyncEffect(
    async (isCurrent) => {
      if (!inns || !auth?.login || !auth.password) return;
      try {
        const { items } = await fetchCustomerWorkSchedules(auth, inns.split(','));
        const known = items.filter((schedule) => schedule.inn);
        if (isCurrent()) setSchedules((old) => new Map([...old, ...known.map((item) => [item.inn, item] as const)]));
      } catch {
        // Without schedules the calendar days count.
      }
    },
    [auth?.login, auth?.password, inns],
  );
  return schedules;
}
