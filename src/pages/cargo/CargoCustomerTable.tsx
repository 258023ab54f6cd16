import { useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import type { WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { CargoCustomerGroup } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { TransitDays } from '@/lib/cargo/plannedArrival';
import { asText } from '@/lib/wire/record';
import type { ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import { cargoColumns, customerColumns } from './cargoColumns';
import { cargoRowKey } from './cargoRowKey';

interface CargoRowsOptions {
  showSums: boolean;
  innerSort: ColumnSort;
  /** Sorts by `innerSort`. */
  sortInnerItems: (items: readonly Perevozka[]) => readonly Perevozka[];
  /** Usual days on the road, by route and transport. */
  routeTypePlanDays: TransitDays;
  workScheduleByInn: WorkSchedules;
  onSelectCargo: (item: Perevozka) => void;
}

interface CargoCustomerTableProps extends CargoRowsOptions {
  /** When there are any, they are shown in one table without groups. */
  flatDirectItems?: readonly Perevozka[];
  /** Sorted already. */
  sortedGroupedByCustomer: readonly CargoCustomerGroup[];
  /** How a customer is shown. */
  customerLabel: (customer: string) => string;
  groupSort: ColumnSort;
  /** The customer whose shipments are shown, or none. */
  expandedTableCustomer: string | null;
  onToggleExpandedCustomer: (customer: string) => void;
  motionEnabled?: boolean;
}

const customerOf = (group: CargoCustomerGroup): string => group.customer;

/** The shipments as a table: by customer, one of whom can be opened, or all in a row. */
export function CargoCustomerTable({ flatDirectItems, ...props }: CargoCustomerTableProps) {
  const { showSums, customerLabel: labelOf } = props;
  const isMobile = useIsMobile();
  const columns = useMemo(() => customerColumns({ isMobile, showSums, labelOf }), [isMobile, showSums, labelOf]);
  if (flatDirectItems?.length) return <CargoRowsTable {...props} items={flatDirectItems} label="Перевозки" />;
  return (
    <GroupedTable
      label="Перевозки по заказчикам"
      columns={columns}
      rows={props.sortedGroupedByCustomer}
      keyOf={customerOf}
      narrow="columns"
      sort={props.groupSort}
      sortHint="Сортировка: первый клик А–Я, второй Я–А"
      openKey={props.expandedTableCustomer}
      onToggle={props.onToggleExpandedCustomer}
      openHint="Показать перевозки по строчно"
      content={(group) => <CargoRowsTable {...props} items={group.items} label={labelOf(group.customer)} />}
      motionEnabled={props.motionEnabled}
    />
  );
}

interface CargoRowsTableProps extends CargoRowsOptions {
  items: readonly Perevozka[];
  label: string;
}

/** The shipments of one customer, or of all when there is nothing to group. */
function CargoRowsTable({ items, label, ...options }: CargoRowsTableProps) {
  const { showSums, workScheduleByInn, routeTypePlanDays, onSelectCargo, sortInnerItems } = options;
  const isMobile = useIsMobile();
  const sorted = useMemo(() => sortInnerItems(items), [sortInnerItems, items]);
  const hasOrders = useMemo(() => items.some((item) => asText(item.Order) !== ''), [items]);
  const columns = useMemo(
    () => cargoColumns({ isMobile, showSums, hasOrders, workScheduleByInn, routeTypePlanDays, onSelectCargo }),
    [isMobile, showSums, hasOrders, workScheduleByInn, routeTypePlanDays, onSelectCargo],
  );
  return (
    <DataTable
      label={label}
      columns={columns}
      rows={sorted}
      keyOf={cargoRowKey}
      narrow="columns"
      sort={options.innerSort}
      sortMarks={isMobile ? 'none' : 'sorted'}
      onPress={onSelectCargo}
      pressHint="Открыть карточку перевозки"
    />
  );
}
