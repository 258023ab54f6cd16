import type { WireRecord } from '@/lib/wire/record';
import type { Shipment } from '../shipments';
import type { Store } from '../store';

/** One thing in a box that a marketplace sent. Prices are in roubles. */
export interface InventoryLine {
  rowNumber: number;
  boxNumber: string;
  /** Barcode of the box, by which the partner knows the parcel. */
  boxShk: string;
  /** Barcode of the thing. */
  shk: string;
  article: string;
  brand: string;
  description: string;
  priceRub: number;
  massKg: number;
}

/** Known by its number. */
export interface Inventory {
  id: string;
  createdAt: Date;
  lines: readonly InventoryLine[];
}

export interface ReturnedBox {
  boxId: string;
  cargoNumber: string;
  description: string;
  amountRub: number | null;
}

/** The boxes that came back under one document and in one batch; either may be unknown. */
export interface ReturnedGroup {
  id: number;
  documentNumber: string | null;
  batchId: number | null;
  uploadedAt: Date;
  boxes: readonly ReturnedBox[];
}

export interface ClaimLine {
  shk: string;
  priceRub: number;
  /** By the headings of the file, which every marketplace office writes in its own way. */
  columns: Readonly<Record<string, string | number>>;
  /** Named where the marketplace knows the parcel by the partner's code only. */
  parcelCode?: string;
}

/** One imported claims file. The newest feeds the summary. */
export interface ClaimsRevision {
  id: number;
  sourceFilename: string;
  uploadedAt: Date;
  lines: readonly ClaimLine[];
}

/** How a box travels. */
export interface Parcel {
  shipment: Shipment;
  /** The carrier's number is known from the workbook of the logistics; otherwise only the partner names it. */
  isHandedOver: boolean;
}

/** A claimed thing with all that is known of it. */
export interface SummaryRow {
  /** As it is answered. */
  row: WireRecord;
  claimId: string;
  claimRub: number;
  /** 0 for what no inventory names. */
  inboundRub: number;
  hasInbound: boolean;
  /** Of its inventory; without one, that of the claims file. */
  day: string;
  parcel: Parcel | null;
  /** At the partner, as it comes from there. */
  status: unknown;
}

export interface Summary {
  /** Null after it was cleared. */
  formedAt: Date | null;
  rows: readonly SummaryRow[];
}

/** What a marketplace sent, what came back of it, and what its sellers claim. */
export interface Marketplace {
  readonly inventories: Store<Inventory>;
  readonly returned: Store<ReturnedGroup>;
  readonly claims: Store<ClaimsRevision>;
  /** By the barcodes of their boxes. */
  readonly parcels: Map<string, Parcel>;
  /** As it was when somebody last had it put together. */
  summary: Summary;
}
