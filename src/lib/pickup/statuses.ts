/*
 * Names pickup statuses for the screen and sorts them into the groups other code may ask about.
 * The label tables are typed as full records, so a status added to its union fails type checking
 * until it has a label. The job predicates are built from plain status lists, which nothing checks
 * for completeness, so a new job status answers false until it is added by hand.
 */
import type { PickupBillingStatus, PickupJob, PickupJobStatus, PickupRouteStatus } from './records';

export const PICKUP_JOB_STATUS_LABELS: Record<PickupJobStatus, string> = {
  pending: 'Ожидает забора',
  arrived: 'На точке',
  picked_up: 'Груз забран',
  partial: 'Частичный забор',
  problem: 'Проблема',
  deposited: 'Сдан на склад',
  resolved: 'Закрыто диспетчером',
  cancelled: 'Отменён',
};

export const PICKUP_ROUTE_STATUS_LABELS: Record<PickupRouteStatus, string> = {
  draft: 'Черновик',
  published: 'Опубликован',
  started: 'Выполняется',
  completed: 'Завершён',
};

export const PICKUP_BILLING_STATUS_LABELS: Record<PickupBillingStatus, string> = {
  not_issued: 'Не выставлен',
  sending: 'Отправляется / требуется сверка',
  transmitted: 'Стоимость передана — ожидается счёт',
  manual: 'Не передано в 1С — требуется ручное выставление',
  issued: 'Выставление подтверждено вручную — счёт не найден',
  uncertain: 'Передача в 1С не подтверждена — требуется сверка',
};

/**
 * Fixes the list once and returns the test over it: isPickupJobOpen('arrived') is true,
 * isPickupJobOpen('cancelled') false.
 */
const among =
  (...statuses: PickupJobStatus[]) =>
  (status: PickupJobStatus): boolean =>
    statuses.includes(status);

export const isPickupJobPending = among('pending');
export const isPickupJobPendingOrCancelled = among('pending', 'cancelled');
/** May still be cancelled. */
export const isPickupJobOpen = among('pending', 'arrived', 'problem');
/** The driver took the cargo. */
export const isPickupJobCollected = among('picked_up', 'partial', 'deposited');
/**
 * A cancelled job is neither open nor closed here, so one group is not the negation of the other.
 */
export const isPickupJobClosed = among('picked_up', 'partial', 'deposited', 'resolved');

export function isPickupJobForBilling({ status, data }: Pick<PickupJob, 'status' | 'data'>): boolean {
  // The strict comparison makes a missing flag mean no bill.
  return status === 'deposited' && data.issueCustomerBill === true;
}

export function isPickupRouteStatus(value: unknown): value is PickupRouteStatus {
  // Own keys alone count, so 'toString' is refused although the object inherits it.
  return typeof value === 'string' && Object.hasOwn(PICKUP_ROUTE_STATUS_LABELS, value);
}

export function isPickupRouteCompleted(status: PickupRouteStatus): boolean {
  return status === 'completed';
}
