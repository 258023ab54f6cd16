import type { CityKey } from '@/lib/calculator/transportModes';
import type {
  DepotResource,
  DriverLocation,
  PickupBillingStatus,
  PickupEvent,
  PickupJob,
  PickupResource,
  PickupRoute,
} from '@/lib/pickup/records';
import type { Store } from '../store';

/** One request to the accounting system and what came of it. */
export interface BillingAttempt {
  id: string;
  method: string;
  createdAt: string;
  error: string;
  /** Was not kept in earlier times. */
  diagnostics?: { status?: number; elapsedMs: number; curl: string; response: string };
}

/** How far the price of a pickup is on its way to an invoice. */
export interface JobBilling {
  status: PickupBillingStatus;
  amount: number | null;
  /** Chosen by hand, the one that carries the invoice first. */
  matchedTransports: readonly string[];
  invoice: { number: string; date: string; customer: string } | null;
  attempts: readonly BillingAttempt[];
  /** ISO */
  updatedAt: string;
  /** The accounting system never answers for this one. */
  unanswered?: boolean;
}

export const NOT_BILLED: JobBilling = {
  status: 'not_issued',
  amount: null,
  matchedTransports: [],
  invoice: null,
  attempts: [],
  updatedAt: '',
};

export interface StoredJob extends Omit<PickupJob, 'billing_status' | 'billing_info' | 'photo_count'> {
  billing: JobBilling;
  /** The driver's pictures as data addresses, or how many to draw. */
  photos: readonly string[] | number;
}

export type StoredResource = PickupResource & { city: CityKey };

/** With the day to whose journal it belongs. */
export interface StoredEvent extends PickupEvent {
  city: CityKey;
  date: string;
}

/** The last position of a route, under the route's id. */
export interface StoredLocation extends DriverLocation {
  id: string;
}

/** All that the pickup system knows, in memory. */
export interface PickupStore {
  jobs: Store<StoredJob>;
  routes: Store<PickupRoute>;
  resources: Store<StoredResource>;
  events: Store<StoredEvent>;
  locations: Store<StoredLocation>;
  /** By login and request id: the answers to commands, which may come again. */
  answers: Map<string, unknown>;
}

/** What the sample begins with. */
export interface PickupRows {
  jobs: readonly StoredJob[];
  routes: readonly PickupRoute[];
  events: readonly Omit<StoredEvent, 'id'>[];
  locations: readonly StoredLocation[];
}

/** The city's only one: every route ends there. */
export function depotOf(resources: readonly StoredResource[], city: CityKey): DepotResource | undefined {
  return resources.find((entry): entry is DepotResource & StoredResource => {
    return entry.kind === 'depot' && entry.city === city;
  });
}

/** What people call a pickup, as in the list of shipments. */
export function pickupNumber(id: number): string {
  return `ZB-${id % 100_000}`;
}
