import type { AuthRecord } from '@/lib/accounts/types';
import { enqueuePlanDate } from '../sendingsClient';
import { uniqueCargoKeys } from './planDateTasks';

/** Something new stands in the queue: whoever shows it asks at once. */
export const PLAN_DATE_QUEUED_EVENT = 'quarn:plan-date-queued';

export const firePlanDateQueued = () => window.dispatchEvent(new Event(PLAN_DATE_QUEUED_EVENT));

export const NO_QUEUE_TEXT = 'Обновите API для работы с очередью плановых дат.';

/** Has the date written for every cargo, and tells what comes of it. */
export async function queueSendingPlanDate(
  date: string,
  cargoNumbers: readonly string[],
  auth: AuthRecord | null,
): Promise<string> {
  if (!date) throw new Error('Укажите плановую дату прибытия на терминал.');
  if (cargoNumbers.length === 0) throw new Error('Не найдены номера перевозок.');
  if (!auth?.login) throw new Error('Войдите в приложение.');
  const { queued, tasks } = await enqueuePlanDate(date, uniqueCargoKeys(cargoNumbers), auth);
  if (!tasks) throw new Error(NO_QUEUE_TEXT);
  firePlanDateQueued();
  return `В очереди обработки: ${queued}. Прогресс отображается в строках отправок.`;
}
