import type { Permissions } from '@/lib/accounts/types';
import type { PickupJob, PickupJobData, PickupJobStatus } from './records';
import { isPickupJobClosed, isPickupJobCollected, isPickupJobPendingOrCancelled } from './statuses';

const CLOSED_JOB_DELETE_PERMISSIONS = ['cms_access', 'service_mode', 'analytics', 'quarn'] as const;

/** What has been driven for may be deleted by few, what a driver is working on by nobody. */
export function canDeletePickupJob(status: PickupJobStatus, permissions: Permissions = {}): boolean {
  if (isPickupJobPendingOrCancelled(status)) return true;
  return isPickupJobClosed(status) && CLOSED_JOB_DELETE_PERMISSIONS.every((right) => permissions[right] === true);
}

/** The cargo is here, but not yet known to the accounting system. */
export function pickupJobNeedsOrderNumber({ status, data }: Pick<PickupJob, 'status' | 'data'>): boolean {
  return isPickupJobCollected(status) && !data.zayavkaNumber.trim();
}

export function pickupJobPlaceCount({ places }: Pick<PickupJobData, 'places'>): number {
  return places.reduce((sum, { count }) => sum + count, 0);
}

/** The driver took fewer places than planned. */
export function hasPlacesLeft({ actual_places, data }: Pick<PickupJob, 'actual_places' | 'data'>): boolean {
  return actual_places !== null && actual_places < pickupJobPlaceCount(data);
}

/** Cargo was left at the sender's, and the dispatcher has not said yet what follows. */
export function pickupJobNeedsDecision(
  job: Pick<PickupJob, 'status' | 'resolution' | 'actual_places' | 'data'>,
): boolean {
  const { status, resolution } = job;
  const isLeft = status === 'problem' || status === 'partial' || (status === 'deposited' && hasPlacesLeft(job));
  return isLeft && !resolution;
}

/** "10:00–17:00"; a dash where nobody has named a time. */
export function jobWindowText({ data: { windowFrom, windowTo } }: Pick<PickupJob, 'data'>): string {
  return windowFrom || windowTo ? `${windowFrom}–${windowTo}` : '—';
}
