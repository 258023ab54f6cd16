import type { AuthRecord } from '@/lib/accounts/types';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { CargoNumberMap } from '@/lib/documents/cargoLookups';
import type { InvoiceFilterInputs } from '@/lib/documents/documentFilters';
import type { SortOrder } from '@/lib/lists/useTableSort';
import type { ShipmentPayments } from '@/lib/payments/shipmentPayments';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import type { ListPlace } from '@/ui/lists/listPlace';
import type { ColumnSort } from '@/ui/tables/columns';

// What the page hands to the tabs "Счета", "УПД" and "ЭДО", which show the same papers in three ways.

/** What the cargo list knows of the shipments that the papers name. The maps are replaced when the list changes. */
export interface DocumentCargo {
  /** Some of it is still on its way: what the maps lack may yet come. */
  perevozkiLoading: boolean;
  /** False while shipments are missing: nobody knows then what they would tell. */
  perevozkiKnown: boolean;
  /** It only concerns what hangs on the shipments. */
  perevozkiError: string | null;
  onRetryPerevozki: () => unknown;
  perevozkiItems: readonly Perevozka[];
  cargoStateByNumber: CargoNumberMap<string>;
  cargoRouteByNumber: CargoNumberMap<string>;
  cargoTransportByNumber: CargoNumberMap<string>;
  cargoPayments: ShipmentPayments;
  /** What travels on the chosen vehicle; null while that is unknown or none is chosen. */
  transportLinkedCargoNumbers: ReadonlySet<string> | null;
}

/** The customer whose papers a grouped table shows. "Счета" and "ЭДО" have one in common. */
export interface ExpandedCustomer {
  expandedTableCustomer: string | null;
  setExpandedTableCustomer: (customer: string | null) => void;
}

/** For the hooks of all three tabs. */
export interface DocumentCatalogInputs {
  /** The tab is shown. Else its lists stay empty: nobody reads them. */
  active: boolean;
  /** The invoices of the period. */
  items: readonly WireRecord[];
  cargo: DocumentCargo;
  effectiveActiveInn: string;
  effectiveServiceMode: boolean;
  effectiveSearchText: string;
  /** Of the dates. */
  sortOrder: SortOrder;
  tableModeGroupedByCustomer: boolean;
  /** Of the customers: by "customer", "sum" or "count". */
  tableSort: ColumnSort;
}

/** For the two tabs that show invoices. */
export interface InvoiceCatalogInputs extends DocumentCatalogInputs, ExpandedCustomer {
  /** "" for all. */
  customerFilter: string;
  invoiceFilterInputs: InvoiceFilterInputs;
}

/** For the sections of all three tabs. */
export interface DocumentTabProps {
  auth: AuthRecord;
  cargo: DocumentCargo;
  effectiveServiceMode: boolean;
  /** Tables instead of cards, and among them the one without groups. */
  tableModeEffective: boolean;
  tableModeFlatDirect: boolean;
  docsMotionEnabled: boolean;
  /** Without it no amount is shown anywhere. */
  showSums: boolean;
  tableSort: ColumnSort;
  /** The page's place in its list; its `listRef` stands around the tabs. */
  place: ListPlace;
  onOpenCargo: AppNavigation['openCargoInPlace'];
}
