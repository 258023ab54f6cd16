import { createContext, useContext } from 'react';
import type { Account } from '@/lib/accounts/types';
import type { CityKey } from '@/lib/calculator/transportModes';
import type { DateFilter } from '@/lib/filters/dateFilter';
import type { PickupJob, PickupResource, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import type { KeptBillingDrafts } from './billing/useBillingDrafts';
import type { PickupOutbox } from './outbox/usePickupOutbox';
import type { PickupCall, PickupRpcRequest } from './pickupClient';

/**
 * Runs one change after another. Gives whether it was sent, or kept on the device: `queueable` ones are when the
 * connection or the server fails. The title is what the user then reads.
 */
export type PickupAct = (command: PickupRpcRequest, title: string, queueable?: boolean) => Promise<boolean>;

export type DispatcherTab =
  'jobs' | 'routes' | 'monitor' | 'attention' | 'directories' | 'driver' | 'vehicle' | 'billing';

export type DriverTab = 'home' | 'route' | 'profile';

/** The form over the page, and the record that it is for. */
export type PickupEditor =
  | { kind: 'job'; job?: PickupJob; copyFrom?: PickupJob }
  | { kind: 'route'; route?: PickupRoute }
  | { kind: 'driver' | 'vehicle'; resource?: PickupResource };

/** What all screens of the pickup section share. */
export interface PickupPageState {
  account: Account;
  /** The page is a driver's, or that of staff who look at the drivers' routes. */
  isDriverMode: boolean;
  /** For reads, and for forms that report their own failures. */
  call: PickupCall;
  act: PickupAct;
  /** A change is under way: no other one starts. */
  busy: boolean;
  error: string | null;
  showError: (message: string | null) => void;
  showNotice: (message: string) => void;
  /** The city's day has not been answered yet. */
  loading: boolean;
  /** What is shown is not the answer to the last request. */
  stale: boolean;
  refresh: () => Promise<void>;
  /** The same after a change that a form or a panel has sent by itself. */
  showOwnChange: () => Promise<void>;
  /** The day on the screen does not know yet what was changed here last. */
  settling: boolean;
  snapshot: PickupSnapshot;
  city: CityKey;
  date: string;
  /** Moves on every half minute. */
  now: Date;

  /** Those that this person may see. */
  routes: readonly PickupRoute[];
  /** The selected one. */
  route: PickupRoute | null;
  /** Its jobs in their order, without the cancelled ones. */
  stops: readonly PickupJob[];
  isDispatcher: boolean;
  /** The selected route is this driver's own. */
  canOperate: boolean;
  /** Staff look at the routes of all drivers. */
  serviceBrowse: boolean;

  outbox: PickupOutbox & { sync: () => Promise<void> };

  /** Gives whether it was done: a driver with unsaved input stays at the stop. */
  selectRoute: (id: string | null) => boolean;
  tab: DispatcherTab;
  openTab: (tab: DispatcherTab) => void;
  driverTab: DriverTab;
  openDriverTab: (tab: DriverTab) => void;
  editor: PickupEditor | null;
  openEditor: (editor: PickupEditor | null) => void;
  /** The driver's open stop holds input that is nowhere else. */
  hasStopInput: boolean;
  onStopInput: (hasInput: boolean) => void;
  /** Of the billing journal; one state for the control and the journal. */
  billingPeriod: DateFilter;
  billingDrafts: KeptBillingDrafts;
  /** Short rows; chosen outside this application. */
  isCompact: boolean;
}

export const PickupPageContext = createContext<PickupPageState | null>(null);

export function usePickupPage(): PickupPageState {
  const page = useContext(PickupPageContext);
  if (!page) throw new Error('usePickupPage needs the pickup page around it');
  return page;
}
