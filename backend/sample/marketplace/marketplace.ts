/*
 * Joins the builders into one marketplace whose parts refer to the same boxes. Inventories are
 * built once and handed to the builders of parcels, returned boxes and claims. The summary is
 * built on first reading, unless one has been assigned before.
 */
import { shiftDay } from '../calendar';
import { once } from '../once';
import type { Shipment } from '../shipments';
import { createStore } from '../store';
import { buildClaims } from './claims';
import { buildInventories } from './inventories';
import { buildParcels } from './parcels';
import type { Marketplace, Summary } from './records';
import { buildReturned } from './returned';
import { buildSummary } from './summary';

export function createMarketplace(now: Date, shipments: () => readonly Shipment[]): Marketplace {
  const inventories = once(() => buildInventories(now));
  const parcels = once(() => buildParcels(inventories(), shipments()));
  const market = {
    inventories: createStore(inventories),
    returned: createStore(() => buildReturned(inventories(), now)),
    claims: createStore(() => buildClaims(inventories(), now)),
    // A getter, so that shipments() is not called while the marketplace is being created. The
    // first reading fixes the map, and later shipments don't enter it.
    get parcels() {
      return parcels();
    },
  };
  const first = once(() => buildSummary(market, shiftDay(now, -1, 7, 15)));
  // Once set, this hides the first summary for good.
  let current: Summary | null = null;
  return {
    inventories: market.inventories,
    returned: market.returned,
    claims: market.claims,
    get parcels() {
      return parcels();
    },
    get summary() {
      return current ?? first();
    },
    set summary(summary) {
      current = summary;
    },
  };
}
