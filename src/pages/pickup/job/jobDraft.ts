import type { CityKey } from '@/lib/calculator/transportModes';
import { changedPlace, type OrderPlaceState, type PlaceChange } from '@/lib/orders/placeState';
import { EMPTY_PICKUP_JOB_DATA, normalizePickupJobData } from '@/lib/pickup/jobData';
import { hasPlacesLeft } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupJobData } from '@/lib/pickup/records';
import { defaultScheduleUi, type ScheduleUiState } from '@/lib/pickup/schedule';
import {
  encodeSiteInstructions,
  parseSiteInstructions,
  type SiteInstructionsState,
} from '@/lib/pickup/siteInstructions';
import type { WireRecord } from '@/lib/wire/record';
import {
  addressStateFromJob,
  emptyPickupAddressState,
  shownAddressState,
  unloadPlaceStateFromJob,
  warehouseUnloadPlaceState,
  withPickupAddress,
  withUnloadPlace,
} from './placeStates';

/** Everything that the job form holds. */
export interface PickupJobDraft {
  data: PickupJobData;
  day: string;
  addressState: OrderPlaceState;
  defaultPlaceState: OrderPlaceState;
  siteInstructions: SiteInstructionsState;
  scheduleUi: ScheduleUiState;
  /** What was taken over of earlier pickups, in place of a blank job's data: times that differ from it were typed. */
  takenOver?: PickupJobData;
}

/** What the form begins with when the tab keeps no draft. */
export interface JobFormStart {
  job?: PickupJob;
  copyFrom?: PickupJob;
  city: CityKey;
  /** The day that is being planned. */
  date: string;
}

export function startJobDraft({ job, copyFrom, city, date }: JobFormStart): PickupJobDraft {
  if (job) return draftOf(job.data, job.date, city);
  if (!copyFrom) return draftOf(EMPTY_PICKUP_JOB_DATA, date, city);
  const takenOver = copiedData(copyFrom);
  return { ...draftOf(takenOver, date, city), takenOver };
}

/** Cargo that was fetched has been billed with its order; what was left of it still belongs to that. */
function copiedData(job: PickupJob): PickupJobData {
  const data = normalizePickupJobData(job.data);
  const isFetched = (job.status === 'picked_up' || job.status === 'deposited') && !hasPlacesLeft(job);
  return isFetched ? { ...data, zayavkaNumber: '', cargoNumber: '', documents: [] } : data;
}

export function hasMoneyOrPapers({ data }: PickupJobDraft): boolean {
  const { zayavkaNumber, cargoNumber, issueCustomerBill, note, documents } = data;
  return Boolean(zayavkaNumber || cargoNumber || issueCustomerBill || note || documents.length > 0);
}

function draftOf(source: PickupJobData, day: string, city: CityKey): PickupJobDraft {
  const defaultPlaceState = unloadPlaceStateFromJob(source, city);
  const draft = {
    // A job without a place to unload at goes to the warehouse, also when nobody looks at that part of the form.
    data: source.defaultPlaceAddress ? source : withUnloadPlace(source, defaultPlaceState),
    day,
    addressState: shownAddressState(source, city),
    defaultPlaceState,
    scheduleUi: defaultScheduleUi(),
  };
  return withSiteInstructions(draft, parseSiteInstructions(source.instructions));
}

export function withSiteInstructions(
  draft: Omit<PickupJobDraft, 'siteInstructions'>,
  siteInstructions: SiteInstructionsState,
): PickupJobDraft {
  const data = { ...draft.data, instructions: encodeSiteInstructions(siteInstructions) };
  return { ...draft, data, siteInstructions };
}

export function withAddressChange(draft: PickupJobDraft, change: PlaceChange): PickupJobDraft {
  const addressState = changedPlace(draft.addressState, change);
  if (addressState === draft.addressState) return draft;
  return { ...draft, addressState, data: withPickupAddress(draft.data, addressState, draft.addressState) };
}

export function withUnloadChange(draft: PickupJobDraft, change: PlaceChange): PickupJobDraft {
  const defaultPlaceState = changedPlace(draft.defaultPlaceState, change);
  if (defaultPlaceState === draft.defaultPlaceState) return draft;
  return { ...draft, defaultPlaceState, data: withUnloadPlace(draft.data, defaultPlaceState) };
}

/** Another customer has other pickup points. An address that was typed stays. */
export function withCustomer(
  draft: PickupJobDraft,
  customer: Pick<PickupJobData, 'customerInn' | 'customerName'>,
): PickupJobDraft {
  const named = { ...draft, data: { ...draft.data, ...customer } };
  if (customer.customerInn === draft.data.customerInn) return named;
  const isPoint = ({ deliveryMode, addressKind, pvzRef, query }: OrderPlaceState) =>
    deliveryMode === 'courier' && addressKind === 'pvz' && (pvzRef !== '' || query !== '');
  const unlocated = withAddressChange(named, (old) => (isPoint(old) ? emptyPickupAddressState(old.city) : old));
  return withUnloadChange(unlocated, (old) => (isPoint(old) ? warehouseUnloadPlaceState(old.city) : old));
}

/** The page has moved on to another city: the places are looked for there, and the job's data stay as they are. */
export function draftInCity(draft: PickupJobDraft, city: CityKey): PickupJobDraft {
  const { addressState, defaultPlaceState: unload } = draft;
  if (addressState.city === city && unload.city === city) return draft;
  const isUnchosen = unload.deliveryMode === 'point' && !unload.pvzRef && !unload.query;
  const moved = { ...draft, addressState: { ...addressState, city }, defaultPlaceState: { ...unload, city } };
  return isUnchosen && unload.city !== city ? withUnloadChange(moved, warehouseUnloadPlaceState(city)) : moved;
}

/** Of an earlier job these are not taken over. */
const STAYS = /^(defaultPlace|schedule)/;

/** These neither, once somebody has typed them; half a window of another day might end before it begins. */
const TIMES = [['windowFrom', 'windowTo'], ['serviceMinutes']] as const;

/** Takes over where an earlier pickup of the sender was, whom the driver met there and what had to be minded. */
export function withSenderDefaults(draft: PickupJobDraft, earlier: WireRecord, city: CityKey): PickupJobDraft {
  const { data: old, takenOver = EMPTY_PICKUP_JOB_DATA } = draft;
  const typed: string[] = TIMES.filter((times) => times.some((field) => old[field] !== takenOver[field])).flat();
  const taken = Object.fromEntries(
    Object.entries(normalizePickupJobData(earlier)).filter(
      ([field]) => field in earlier && !STAYS.test(field) && !typed.includes(field),
    ),
  );
  const data: PickupJobData = {
    ...old,
    ...taken,
    deliveryMode: 'courier',
    addressKind: 'custom',
    pvzRef: '',
  };
  return withSiteInstructions(
    { ...draft, data, addressState: addressStateFromJob(data, city), takenOver: { ...takenOver, ...taken } },
    parseSiteInstructions(data.instructions),
  );
}
