import type { CalcDraft } from '@/lib/calculator/records';
import { ARTICLES, type BlogArticle } from './articles';
import { buildActs, buildInvoices, type DocumentRow, type InvoiceRow } from './documents';
import { LEGAL_VERSIONS, type LegalAcceptance, type LegalVersion } from './legalTexts';
import { type Login, sampleLogins } from './logins';
import { once } from './once';
import { buildOrders, type OrderRow } from './orders';
import { buildSendings, type Sending } from './sendings';
import { generateShipments, type Shipment } from './shipments';
import { specialShipments } from './specialShipments';
import { createStore, type Store } from './store';
import type { TariffVersion } from './tariff';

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
  /** Saved calculations and requests of all logins. */
  readonly calcDrafts: Store<CalcDraft>;
  /** Whoever is saved here can sign in. */
  readonly logins: Store<Login>;
  /** All versions of the public texts. */
  readonly legal: Store<LegalVersion>;
  readonly legalAcceptances: Store<LegalAcceptance>;
  readonly articles: Store<BlogArticle>;
  /** Prices that replace the standard ones from a day on. */
  readonly tariffs: Store<TariffVersion>;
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
    calcDrafts: createStore(),
    logins: createStore(sampleLogins),
    legal: createStore(() => LEGAL_VERSIONS),
    legalAcceptances: createStore(),
    articles: createStore(() => ARTICLES),
    tariffs: createStore(),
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
