/*
 * Reconstructs a plausible journal for a job from nothing but its present status. A table gives
 * the steps that lead to each status, with their distance in minutes from the last moment;
 * historyOf puts the saving and the assignment before them and turns all into events without ids.
 */
import type { PickupJobStatus, PickupRoute } from '@/lib/pickup/records';
import type { StoredEvent, StoredJob } from './records';

/**
 * Also stands in for the driver when the job has no route or its route no driver.
 */
const DISPATCHER = 'dispatcher@quarn.example';

interface Step {
  action: string;
  /** Before the last one. */
  minutesBefore: number;
  /**
   * Left out where the step does not change the status.
   */
  to?: PickupJobStatus;
  byDriver?: boolean;
}

const SAVED: Step = { action: 'save_job', minutesBefore: 900 };
const ARRIVED: Step = { action: 'arrive', to: 'arrived', minutesBefore: 25, byDriver: true };

/**
 * In each list that is not empty the last step leads to the status of its key, at 0 minutes.
 * historyOf relies on this to place the note.
 */
const STEPS: Record<PickupJobStatus, readonly Step[]> = {
  pending: [],
  arrived: [{ ...ARRIVED, minutesBefore: 0 }],
  picked_up: [ARRIVED, { action: 'complete', to: 'picked_up', minutesBefore: 0, byDriver: true }],
  partial: [ARRIVED, { action: 'complete', to: 'partial', minutesBefore: 0, byDriver: true }],
  problem: [ARRIVED, { action: 'problem', to: 'problem', minutesBefore: 0, byDriver: true }],
  deposited: [
    { ...ARRIVED, minutesBefore: 120 },
    { action: 'complete', to: 'picked_up', minutesBefore: 90, byDriver: true },
    { action: 'deposit', to: 'deposited', minutesBefore: 0, byDriver: true },
  ],
  resolved: [
    { ...ARRIVED, minutesBefore: 60 },
    { action: 'problem', to: 'problem', minutesBefore: 45, byDriver: true },
    { action: 'resolve', to: 'resolved', minutesBefore: 0 },
  ],
  cancelled: [{ action: 'cancel', to: 'cancelled', minutesBefore: 0 }],
};

/** How a job of the sample came to its status, the last step at the given moment. */
export function historyOf(job: StoredJob, route: PickupRoute | null, lastAt: Date): Omit<StoredEvent, 'id'>[] {
  // Ten hours before the end lies after the saving at 900 minutes and before the earliest arrival
  // at 120.
  const assigned: Step[] = route ? [{ action: 'assign', minutesBefore: 600 }] : [];
  const driver = route?.snapshot.driver?.data.login ?? DISPATCHER;
  // Carried from one step to the next, so the steps must be mapped in order: a deposited job goes
  // from pending to arrived, picked_up and deposited.
  let from: PickupJobStatus = 'pending';
  return [SAVED, ...assigned, ...STEPS[job.status]].map(({ action, to, minutesBefore, byDriver }) => {
    // The note belongs to the step that reached the present status; the resolution serves when
    // there is no note.
    const data = to ? { from, to, ...(to === job.status && { note: job.note || job.resolution }) } : {};
    from = to ?? from;
    return {
      action,
      actor: byDriver ? driver : DISPATCHER,
      job_id: job.id,
      route_id: route?.id ?? null,
      city: job.city,
      date: job.date,
      created_at: new Date(lastAt.getTime() - minutesBefore * 60_000).toISOString(),
      data,
    };
  });
}
