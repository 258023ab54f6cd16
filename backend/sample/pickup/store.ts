/*
 * Fills the in-memory pickup store from three parts: past pickups and the sample day of each of
 * the two cities. All of them are given one directory of resources, the same that goes into the
 * store, so the ids in the routes can be found there.
 */
import type { InvoiceRow } from '../documents';
import type { Shipment } from '../shipments';
import { createStore } from '../store';
import { buildDirectory } from './directory';
import { buildPastPickups } from './pastPickups';
import type { PickupStore } from './records';
import { buildSampleDay } from './sampleDay';

export function createPickupStore(
  now: Date,
  shipments: readonly Shipment[],
  invoices: readonly InvoiceRow[],
): PickupStore {
  const resources = buildDirectory();
  const parts = [
    buildPastPickups(now, shipments, invoices, resources),
    buildSampleDay('moscow', now, shipments, resources),
    buildSampleDay('kaliningrad', now, shipments, resources),
  ];
  // Joined before numbering, because the parts bring events without ids and counting within each
  // part would repeat them.
  const events = parts.flatMap((part) => part.events);
  return {
    jobs: createStore(() => parts.flatMap(({ jobs }) => jobs)),
    routes: createStore(() => parts.flatMap(({ routes }) => routes)),
    resources: createStore(() => resources),
    events: createStore(() => events.map((event, index) => ({ ...event, id: String(index + 1) }))),
    locations: createStore(() => parts.flatMap(({ locations }) => locations)),
    answers: new Map(),
  };
}
