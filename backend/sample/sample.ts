import { createDraftStore, type DraftStore } from './calcDrafts';
import { buildActs, buildInvoices, type DocumentRow, type InvoiceRow } from './documents';
import { buildOrders, type OrderRow } from './orders';
import { buildSendings, type Sending } from './sendings';
import { generateShipments, type Shipment } from './shipments';
import { specialShipments } from './specialShipments';

/** The data of one back end, in memory. Each part is made when it is first asked for. */
export interface Sample {
  /** The moment the sample was made; everything is dated relative to it. */
  readonly now: Date;
  /** The present of the sample, which goes on from `now`. */
  readonly clock: () => Date;
  /** In the order of their receipt, the special ones last. */
  readonly shipments: readonly Shipment[];
  readonly invoices: readonly InvoiceRow[];
  readonly acts: readonly DocumentRow[];
  /** New orders are added to it, deleted ones leave it. */
  readonly orders: OrderRow[];
  readonly sendings: readonly Sending[];
  readonly calcDrafts: DraftStore;
}

export function createSample(now: Date, count: number): Sample {
  const shipments = once(() => [...generateShipments(now, count), ...specialShipments(now)]);
  const invoices = once(() => buildInvoices(shipments(), now));
  const acts = once(() => buildActs(shipments()));
  const orders = once(() => buildOrders(shipments(), now));
  const sendings = once(() => buildSendings(shipments()));
  const madeAt = Date.now();
  return {
    now,
    clock: () => new Date(now.getTime() + Date.now() - madeAt),
    calcDrafts: createDraftStore(),
    get shipments() {
      return shipments();
    },
    get invoices() {
      return invoices();
    },
    get acts() {
      return acts();
    },
    get orders() {
      return orders();
    },
    get sendings() {
      return sendings();
    },
  };
}

function once<T>(make: () => T): () => T {
  let made: { value: T } | null = null;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}
