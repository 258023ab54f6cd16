import { EMPTY_PICKUP_JOB_DATA } from '@/lib/pickup/jobData';
import type { PickupJob, PickupJobData } from '@/lib/pickup/records';

/** A pickup that waits for its driver, with what a test says about it. */
export function pickupJob(fields: Partial<PickupJob> = {}, data: Partial<PickupJobData> = {}): PickupJob {
  return {
    id: '7',
    job_number: 'ZB-7',
    city: 'moscow',
    date: '2026-03-20',
    status: 'pending',
    version: 3,
    route_id: null,
    position: 0,
    actual_places: null,
    note: '',
    resolution: '',
    photo_count: 0,
    data: { ...EMPTY_PICKUP_JOB_DATA, ...data },
    ...fields,
  };
}
