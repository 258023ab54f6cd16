import type { CalcDraft } from '@/lib/calculator/records';
import type { WireRecord } from '@/lib/wire/record';
import { buildApiKeys, type StoredApiKey } from './apiKeys';
import { ARTICLES, type BlogArticle } from './articles';
import { type AuditEntry, buildAudit } from './audit';
import { buildCalcDrafts } from './calcDrafts';
import { buildClaims, type StoredClaim } from './claims';
import { createContentDesk } from './content/desk';
import type { ContentDesk } from './content/records';
import { buildCustomers, type CustomerRow } from './customers';
import { buildActs, buildInvoices, type DocumentRow, type InvoiceRow } from './documents';
import { buildExpenses, type StoredExpense } from './expenses';
import { FERRIES, type FerryRow } from './ferries';
import { createGrowthProgram, type GrowthProgram } from './growth';
import { buildLegalAcceptances, buildLegalVersions, type LegalAcceptance, type LegalVersion } from './legalTexts';
import { type Login, sampleLogins } from './logins';
import { createMarketplace } from './marketplace/marketplace';
import type { Marketplace } from './marketplace/records';
import { once } from './once';
import { buildOrders, type OrderRow } from './orders';
import { buildPapers, buildSverkaRequests, type Papers, type StoredSverkaRequest } from './papers';
import { buildPastExpenses } from './pastExpenses';
import type { PickupStore } from './pickup/records';
import { createPickupStore } from './pickup/store';
import { buildPickupPoints } from './pickupPoints';
import { createPnlStore, type PnlStore } from './pnl/store';
import { buildPortalUsers } from './portalUsers';
import { PRESETS, type PresetRow } from './presets';
import { createPushStore, type PushStore } from './push';
import { buildRequestErrors, type RequestErrorEntry } from './requestErrors';
import { createReturnsDesk } from './returns/desk';
import type { ReturnsDesk } from './returns/records';
import { buildSendings, type Sending } from './sendings';
import { generateShipments, type Shipment } from './shipments';
import { specialShipments } from './specialShipments';
import { createStaffStore } from './staff';
import type { StaffStore } from './staff/records';
import { createStore, type Store } from './store';
import { buildSuppliers, type SupplierRow } from './suppliers';
import type { TariffVersion } from './tariff';
import { buildTariffVersions } from './tariffSets';
import { buildWorkSchedules, type WorkScheduleRow } from './workSchedules';

/** The data of one back end, in memory. Each part is made when it is first asked for. */
export interface Sample {
  /** The moment the sample was made; everything is dated relative to it. */
  readonly now: Date;
  /** The present of the sample, which goes on from `now`. */
  readonly clock: () => Date;
  /** In the order of their receipt, the special ones last. */
  readonly shipments: readonly Shipment[];
  /** Those of pickups are added to it. */
  readonly invoices: InvoiceRow[];
  readonly acts: readonly DocumentRow[];
  /** New orders are added to it, deleted ones leave it. */
  readonly orders: OrderRow[];
  /** A number that no new order has had. */
  readonly nextOrderId: () => number;
  readonly sendings: readonly Sending[];
  /** Saved calculations and requests of all logins. */
  readonly calcDrafts: Store<CalcDraft>;
  /** Of all customers; the console works on the same ones. */
  readonly claims: Store<StoredClaim>;
  /** Tariffs, reconciliation acts and contracts. */
  readonly papers: Papers;
  readonly sverkaRequests: Store<StoredSverkaRequest>;
  /** Whoever is saved here can sign in. */
  readonly logins: Store<Login>;
  /** Sets of rights that the console gives in one step. */
  readonly presets: Store<PresetRow>;
  /** Those that ship, and many more. */
  readonly customers: readonly CustomerRow[];
  /** By tax number. */
  readonly workSchedules: Store<WorkScheduleRow>;
  /** Whom the carrier itself pays. */
  readonly suppliers: readonly SupplierRow[];
  /** Of all customers, in the accounting system's words. */
  readonly pickupPoints: readonly WireRecord[];
  /** What is fetched from senders, by whom and when; the console works on the same. */
  readonly pickup: PickupStore;
  readonly marketplace: Marketplace;
  /** Returned parcels, checked for customs. */
  readonly returns: ReturnsDesk;
  readonly ferries: Store<FerryRow>;
  /** What is done for the company to be found, by search engines and others. */
  readonly growth: GrowthProgram;
  /** What was changed in the console; written by `noteChange`. */
  readonly audit: Store<AuditEntry>;
  /** Requests that this back end refused or failed at. */
  readonly requestErrors: Store<RequestErrorEntry>;
  /** Who is notified on which phone, of what, and in which words. */
  readonly push: PushStore;
  /** All versions of the public texts. */
  readonly legal: Store<LegalVersion>;
  readonly legalAcceptances: Store<LegalAcceptance>;
  readonly articles: Store<BlogArticle>;
  /** Where the articles are planned and written. */
  readonly content: ContentDesk;
  /** With which customers' own programs ask. */
  readonly apiKeys: Store<StoredApiKey>;
  /** The carrier's own people, their hours and their pay. */
  readonly staff: StaffStore;
  /** What staff had to pay, and what became of it; the console decides on the same. */
  readonly expenses: Store<StoredExpense>;
  /** What the carrier earns and spends. */
  readonly pnl: PnlStore;
  /** Prices that replace the standard ones from a day on. */
  readonly tariffs: Store<TariffVersion>;
}

export function createSample(now: Date, count: number): Sample {
  const shipments = once(() => [...generateShipments(now, count), ...specialShipments(now)]);
  const invoices = once(() => buildInvoices(shipments(), now));
  const acts = once(() => buildActs(shipments()));
  const orders = once(() => buildOrders(shipments(), now));
  const sendings = once(() => buildSendings(shipments()));
  const customers = once(() => buildCustomers(Math.min(2000, Math.max(240, count / 10))));
  const suppliers = once(() => buildSuppliers(Math.min(10_000, Math.max(400, count / 2))));
  const pickupPoints = once(buildPickupPoints);
  const pickup = once(() => createPickupStore(now, shipments(), invoices()));
  const papers = once(() => buildPapers(now));
  const logins = createStore(() => {
    const known = sampleLogins();
    const users = Math.min(5000, Math.max(130, count / 4));
    return [...known, ...buildPortalUsers(now, customers(), users, known.length + 1)];
  });
  const staff = createStaffStore(now, count >= 10_000 ? 300 : 40);
  const expenses = createStore(() => [...buildPastExpenses(now), ...buildExpenses(now)]);
  const madeAt = Date.now();
  let lastOrderId = 100;
  return {
    nextOrderId: () => ++lastOrderId,
    now,
    clock: () => new Date(now.getTime() + Date.now() - madeAt),
    calcDrafts: createStore(() => buildCalcDrafts(orders(), now)),
    claims: createStore(() => buildClaims(shipments(), now)),
    sverkaRequests: createStore(() => buildSverkaRequests(now)),
    logins,
    marketplace: createMarketplace(now, shipments),
    returns: createReturnsDesk(now),
    presets: createStore(() => PRESETS),
    ferries: createStore(() => FERRIES),
    growth: createGrowthProgram(now),
    audit: createStore(() => buildAudit(now)),
    requestErrors: createStore(() => buildRequestErrors(now)),
    push: createPushStore(now, logins),
    legal: createStore(() => buildLegalVersions(now)),
    legalAcceptances: createStore(() => buildLegalAcceptances(now)),
    articles: createStore(() => ARTICLES),
    content: createContentDesk(now),
    apiKeys: createStore(() => buildApiKeys(now)),
    workSchedules: createStore(() => buildWorkSchedules(customers())),
    staff,
    expenses,
    pnl: createPnlStore({ now, size: count >= 10_000 ? 7.5 : 1, staff, requests: expenses }),
    tariffs: createStore(() => buildTariffVersions(now)),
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
    get papers() {
      return papers();
    },
    get customers() {
      return customers();
    },
    get suppliers() {
      return suppliers();
    },
    get pickupPoints() {
      return pickupPoints();
    },
    get pickup() {
      return pickup();
    },
  };
}
