import { loginKey } from '@/lib/accounts/loginKey';
import { PICKUP_LONG_TTL_MS } from '@/lib/pickup/pickupCache';
import type { PickupJob } from '@/lib/pickup/records';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord } from '@/lib/wire/record';

export const MOST_PHOTOS = 3;

const STEPS = ['arrive', 'pickup_places', 'pickup_photos', 'pickup_confirm', 'problem'] as const;
export type DriverStep = (typeof STEPS)[number];

/** What the driver has entered at one stop. It lies on the device until the mark is sent. */
export interface DriverStopDraft {
  step: DriverStep;
  /** Places taken, as typed. */
  actual: string;
  /** Comment, reason of a difference, or what went wrong. */
  note: string;
  /** JPEG data addresses. */
  photos: readonly string[];
  /** Of the job that the driver saw when the input began. */
  version: number;
  /** The server had not heard of the arrival at that version. */
  beforeArrival?: boolean;
  updatedAt?: number;
  /** The request id of its mark, which was on its way when this was stored. Sent once more, it is the same mark. */
  sentAs?: string;
}

export function driverDraftKey(login: string, jobId: string): string {
  return `driver-draft:${JSON.stringify([loginKey(login), jobId])}`;
}

/** A job as the server has it. */
type JobState = Pick<PickupJob, 'version' | 'status'>;

/** What the input is based on from now on. */
export function stateSeen({ version, status }: JobState): Pick<DriverStopDraft, 'version' | 'beforeArrival'> {
  return { version, beforeArrival: status === 'pending' };
}

export function initialDriverDraft(job: JobState): DriverStopDraft {
  return { step: 'arrive', actual: '', note: '', photos: [], ...stateSeen(job) };
}

/** Whatever can be read of a stored draft; null when there is none. */
export function readDriverDraft(stored: unknown): DriverStopDraft | null {
  if (!isRecord(stored)) return null;
  const { actual, note, photos, version, beforeArrival, updatedAt, sentAs } = stored;
  return {
    step: STEPS.find((step) => step === stored.step) ?? 'arrive',
    actual: asText(actual),
    note: asText(note),
    photos: Array.isArray(photos) ? photos.filter(isJpegAddress) : [],
    version: readNumber(version) ?? 0,
    beforeArrival: beforeArrival === true,
    ...(typeof updatedAt === 'number' && { updatedAt }),
    ...(typeof sentAs === 'string' && { sentAs }),
  };
}

const isJpegAddress = (photo: unknown): photo is string =>
  typeof photo === 'string' && photo.startsWith('data:image/jpeg;base64,');

/** There is something to lose. The step alone is nothing. */
export function isDriverStopDraftDirty({ actual, note, photos }: DriverStopDraft): boolean {
  return actual !== '' || note !== '' || photos.length > 0;
}

/** Until something is entered the draft follows the job; from then on it remembers what the driver saw. */
export function applyDriverDraftChange(
  draft: DriverStopDraft,
  change: Partial<DriverStopDraft>,
  initial: DriverStopDraft,
): DriverStopDraft {
  const { version, beforeArrival } = isDriverStopDraftDirty(draft) ? draft : initial;
  return { ...draft, version, beforeArrival, sentAs: undefined, ...change, updatedAt: Date.now() };
}

/** So old that the driver should look at it again. */
export function needsDriverReview(draft: DriverStopDraft): boolean {
  return isDriverStopDraftDirty(draft) && !(Date.now() - (draft.updatedAt ?? 0) <= PICKUP_LONG_TTL_MS);
}

/** Somebody else has changed the job since the input began. The driver's own arrival is no such change. */
export function isDriverDraftOutdated(draft: DriverStopDraft, job: JobState): boolean {
  if (!isDriverStopDraftDirty(draft) || draft.version === job.version) return false;
  const isOwnArrival = draft.beforeArrival && job.status === 'arrived' && job.version === draft.version + 1;
  return !isOwnArrival;
}

/** The typed number of places; null unless it is a whole number above 0. */
export function readTakenPlaces({ actual }: Pick<DriverStopDraft, 'actual'>): number | null {
  return /^\s*\d+\s*$/.test(actual) && Number(actual) > 0 ? Number(actual) : null;
}

export function needsReason(draft: DriverStopDraft, planned: number): boolean {
  return readTakenPlaces(draft) !== planned;
}

/** The cargo is photographed, and a difference from the plan explained. */
export function arePhotosDone(draft: DriverStopDraft, planned: number): boolean {
  return draft.photos.length > 0 && (!needsReason(draft, planned) || draft.note.trim() !== '');
}

interface StopNow {
  hasArrived: boolean;
  /** Places that the job names now. */
  planned: number;
}

/**
 * The stored step, or the first one before it that is not done: a kept arrival may have been refused, and the plan changed,
 * after the driver had gone on.
 */
export function driverStepNow(draft: DriverStopDraft, { hasArrived, planned }: StopNow): DriverStep {
  if (!hasArrived) return 'arrive';
  if (draft.step === 'problem') return 'problem';
  if (draft.step === 'arrive' || readTakenPlaces(draft) === null) return 'pickup_places';
  if (draft.step === 'pickup_confirm' && !arePhotosDone(draft, planned)) return 'pickup_photos';
  return draft.step;
}
