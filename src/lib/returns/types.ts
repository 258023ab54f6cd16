// The result of a returns session: one workbook, made of the shipment list and of the packing lists ("УЛ"). A workbook
// is a value: every operation gives a new one and changes nothing in place.

/** By the keys of the sheet's columns. */
export interface ReturnsRow {
  [column: string]: unknown;
  /** Unique within its sheet. */
  _rowId?: string;
  _isSummary?: boolean;
  /** Chosen by the user, "#FFF1CC" for example. */
  markColor?: string;
}

export interface SheetColumn {
  key: string;
  label: string;
}

export interface ReturnsSheet {
  /** "itog", "kgd", "plomby", "stop", "fix", or "ul-" and the number of a packing list. */
  id: string;
  name: string;
  columns: readonly SheetColumn[];
  rows: readonly ReturnsRow[];
  // Of packing lists:
  carrierId?: string | null;
  /** Of the customs declaration. */
  tdNumber?: string | null;
  /** "dd.mm.yyyy" */
  tdDate?: string | null;
  /** The rows are still on the server. */
  ulDeferred?: boolean;
  /** The user has changed the rows: the source file no longer counts. */
  ulLocallyEdited?: boolean;
  // Of itog:
  itogDeferred?: boolean;
  // Of the meta sheet, which exists in the saved form only:
  tdDraft?: TdDraft;
  tdPrepared?: TdPrepared;
}

export interface ReturnsWorkbook {
  /** In the order of the tabs. */
  sheets: readonly ReturnsSheet[];
  /** Control numbers of the itog rows. */
  itogControlKeys: ReadonlySet<string>;
  /** Numbers of packing lists that were taken out for good. */
  excludedUlNumbers: ReadonlySet<string>;
  tdDraft?: TdDraft;
  tdPrepared?: TdPrepared;
}

// ---------- Source files ----------

/** A parcel of the shipment list and the cargo place in which it travels. */
export interface ShipmentPair {
  cargoPlace: string;
  parcel: string;
}

export interface PackingListRow {
  rowNum: string;
  cargoPlace: string;
  parcel: string;
  airport: string;
  /** A number or a text, as the file has it, like the other quantities. */
  weight: unknown;
  volume: unknown;
  category: string;
  name: string;
  qty: unknown;
  cost: unknown;
}

export interface ParsedPackingList {
  fileName: string;
  ulNumber: string;
  /** "dd.mm.yyyy" */
  ulDate: string | null;
  sheet: { ulNumber: string; rows: PackingListRow[] };
}

/** Of a file only the first sheet is read. */
export interface ListFile {
  fileName: string;
  /** The names of other sheets that hold a list, too. */
  furtherLists: readonly string[];
}

export interface ShipmentFile extends ListFile {
  pairs: ShipmentPair[];
}

export interface PackingListFile extends ListFile, ParsedPackingList {
  /** What the server calls the list, and what older sessions call it. */
  formerUlNumber: string | null;
}

// ---------- Customs papers ----------

/** A quantity: a number, or a text that is none. */
export type CustomsCell = number | string;

/** Texts of a document; a missing one is worked out anew. */
export interface SpecificationDraft {
  productEaeu?: string;
  exportPermit?: string;
  zpu?: string;
  fts?: string;
  title?: string;
  headerTd?: string;
}

export type ProformaDraft = Omit<SpecificationDraft, 'headerTd'>;

export interface InstructionDraft {
  number?: string;
  date?: string;
  contractNumber?: string;
  contractDate?: string;
}

export interface TdDraft {
  specification?: SpecificationDraft;
  proforma?: ProformaDraft;
  /** By the number of the packing list; carried along as it came. */
  writeoff?: Record<string, { title?: string; tdLine?: string }>;
  /** By the number of the packing list; one entry for all, and one for the contract with each carrier. */
  poruchenie?: Record<string, InstructionDraft>;
}

export interface FixRow {
  num: number;
  ul: string;
  line: string;
  id: string;
  parcel: string;
  name: string;
  qty: CustomsCell;
  weight: CustomsCell;
  cost: CustomsCell;
  tdNumber: string;
  seal: string;
}

export interface WriteoffRow {
  num: number;
  ulNumber: string;
  rowNum: string;
  line: string;
  id: string;
  parcel: string;
  airport: string;
  weight: CustomsCell;
  volume: CustomsCell;
  category: string;
  name: string;
  qty: CustomsCell;
  cost: CustomsCell;
}

export interface WriteoffSheet {
  ulNumber: string;
  tdNumber: string;
  sheetNumber: number;
  rows: WriteoffRow[];
}

/** The customs data as they were when they were last prepared. */
export interface TdPrepared {
  preparedAt: string;
  fixRows: FixRow[];
  writeoffs: WriteoffSheet[];
  draft: TdDraft;
}
