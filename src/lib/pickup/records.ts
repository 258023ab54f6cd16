import type { CityKey } from '@/lib/calculator/transportModes';

export type PickupJobStatus =
  'pending' | 'arrived' | 'picked_up' | 'partial' | 'problem' | 'deposited' | 'resolved' | 'cancelled';

export type PickupRouteStatus = 'draft' | 'published' | 'started' | 'completed';

export type PickupBillingStatus = 'not_issued' | 'sending' | 'transmitted' | 'manual' | 'issued' | 'uncertain';

export interface PickupContact {
  name: string;
  phone: string;
  extension: string;
  purpose: string;
}

export interface PickupPlace {
  /** Packaging, in free words. */
  kind: string;
  count: number;
  lengthCm: number | null;
  widthCm: number | null;
  heightCm: number | null;
}

/** Everything about a job that people write; the rest is the back end's. */
export interface PickupJobData {
  customerInn: string;
  customerName: string;
  senderInn: string;
  senderName: string;
  address: string;
  latitude: number | null;
  longitude: number | null;
  /** How to drive there; typed by people, so not every text is an address of the web. */
  directionsUrl: string;
  /** Readable lines, and behind them the checklist that they were made of. */
  instructions: string;
  deliveryMode: 'courier' | 'point';
  addressKind: 'pvz' | 'custom';
  pvzRef: string;
  /** Where the cargo goes afterwards. */
  defaultPlaceAddress: string;
  defaultPlaceLatitude: number | null;
  defaultPlaceLongitude: number | null;
  defaultPlaceMode: 'courier' | 'point';
  defaultPlaceKind: 'pvz' | 'custom';
  defaultPlacePvzRef: string;
  contacts: PickupContact[];
  documents: { number: string; date: string }[];
  places: PickupPlace[];
  weightKg: number | null;
  volumeM3: number | null;
  /** "HH:MM", like `windowTo`. */
  windowFrom: string;
  windowTo: string;
  warehouseHours: string;
  /** Minutes that loading takes; absent when nobody has said. */
  serviceMinutes?: number;
  /** The order's number in the accounting system. */
  zayavkaNumber: string;
  cargoNumber: string;
  priceRub: number | null;
  payment: string;
  /** Kilometres beyond the ring road. */
  mkadKm: number | null;
  issueCustomerBill: boolean;
  customerBillMode: 'manual' | 'auto' | '';
  requirements: string;
  note: string;
  scheduleMode: 'once' | 'periodic' | '';
  schedulePattern: 'weekdays' | 'dates' | '';
  scheduleGroupId: string;
  scheduleWeekdays: string;
  scheduleUntil: string;
  scheduleDates: string;
}

/** One pickup at one sender's address on one day. */
export interface PickupJob {
  id: string;
  /** Shown to people; "" before there is one. */
  job_number: string;
  city: CityKey;
  date: string;
  status: PickupJobStatus;
  /** Raised by every change; a write names the one that it has seen. */
  version: number;
  route_id: string | null;
  /** Place among the stops of its route. */
  position: number;
  /** Places that the driver took. */
  actual_places: number | null;
  /** The driver's words. */
  note: string;
  /** The dispatcher's decision, or why the job was cancelled. */
  resolution: string;
  photo_count: number;
  linked_transport_number?: string;
  billing_status?: PickupBillingStatus;
  billing_info?: { amount?: number | null; transportNumber?: string; updatedAt?: string; error?: string };
  /** How the order number got to the accounting system. */
  number_sync_info?: { state: string; error?: string };
  data: PickupJobData;
}

interface ResourceBase {
  id: string;
  name: string;
  /** On offer for new routes. */
  active: boolean;
  version: number;
}

export interface DriverResource extends ResourceBase {
  kind: 'driver';
  data: {
    type: 'own' | 'hired';
    login: string;
    phone: string;
    phoneExtra: string;
    carrier: string;
    note: string;
    /** The shift; no form edits it. */
    from?: string;
    to?: string;
  };
}

export interface VehicleResource extends ResourceBase {
  kind: 'vehicle';
  /** Capacities are numbers as text; "" for no limit. */
  data: Record<
    | 'type'
    | 'plate'
    | 'model'
    | 'bodyType'
    | 'loading'
    | 'permits'
    | 'dimensions'
    | 'capacityKg'
    | 'capacityM3'
    | 'pallets'
    | 'lift'
    | 'note',
    string
  >;
}

export interface DepotResource extends ResourceBase {
  kind: 'depot';
  /** `from` and `to` are its working hours. */
  data: Record<'address' | 'from' | 'to' | 'phone' | 'directionsUrl' | 'note', string>;
}

export type PickupResource = DriverResource | VehicleResource | DepotResource;

/** One driver's trip in one city on one day. */
export interface PickupRoute {
  id: string;
  name: string;
  city: CityKey;
  date: string;
  status: PickupRouteStatus;
  version: number;
  /** The version that the driver last confirmed. */
  acknowledged_version: number;
  /** Marks of its stops were accepted since it was loaded, and each may have raised its version. */
  hasNewerVersion?: boolean;
  driver_id: string;
  vehicle_id: string;
  depot_id: string;
  start_time: string;
  /** As they were when the route was saved. */
  snapshot: {
    driver?: DriverResource;
    vehicle?: VehicleResource;
    depot?: DepotResource;
    start?: { mode: 'depot' | 'address'; address: string };
  };
}

export interface PickupEvent {
  id: string;
  action: string;
  job_id: string | null;
  route_id: string | null;
  created_at: string;
  actor: string;
  data: { from?: string; to?: string; note?: string };
}

export interface DriverLocation {
  route_id: string;
  latitude: number;
  longitude: number;
  /** Metres. */
  accuracy: number;
  measured_at: string;
  /** Why the position cannot be trusted; "" when it can. */
  warning: string;
}

export interface DriverProfile {
  name: string;
  phone: string;
  phoneExtra: string;
  carrier: string;
  city: CityKey;
}

/** A city's day. */
export interface PickupSnapshot {
  resources: PickupResource[];
  jobs: PickupJob[];
  routes: PickupRoute[];
  events: PickupEvent[];
  /** The back end lets this user plan. */
  dispatcher: boolean;
  driverProfile?: DriverProfile;
  locations: DriverLocation[];
  /** Positions are reported at all; unknown when left out. */
  locationAvailable?: boolean;
  syncedAt: string;
}
