/*
 * Draws a list of shipments as a virtual table, used alone or nested under an open customer. The
 * items are sorted by the function the parent supplies, and the column and order given beside it
 * serve to mark the header. Each shipment is a tbody that opens its card when pressed, while the
 * cells inside come from CargoTableRow. The column conditions here and in that row must stay in
 * step, or cells slide under the wrong heads.
 */
import { useMemo } from 'react';
import type { WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { TransitDays } from '@/lib/cargo/plannedArrival';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { asText } from '@/lib/wire/record';
import { SortHeader } from '@/ui/SortHeader';
import { useVirtualRows } from '@/ui/useVirtualRows';
import { cargoRowKey } from '../cargoRowKey';
import { openingProps } from '../openingProps';
import type { InnerColumn } from '../sortCargoInnerRows';
import { CargoTableRow } from './CargoTableRow';
import { SpaceRows } from './SpaceRows';
import styles from './tables.module.css';

export interface CargoRowsTableOptions {
  showSums: boolean;
  /**
   * With null no column is marked, and the items keep the order in which they came.
   */
  innerTableSortColumn: InnerColumn | null;
  innerTableSortOrder: SortOrder;
  /** Sorts by the column and order above. */
  sortInnerItems: (items: readonly Perevozka[]) => readonly Perevozka[];
  onInnerTableSort: (column: InnerColumn) => void;
  /** Usual days on the road, by route and transport. */
  routeTypePlanDays: TransitDays;
  workScheduleByInn: WorkSchedules;
  onSelectCargo: (item: Perevozka) => void;
}

interface CargoRowsTableProps extends CargoRowsTableOptions {
  items: readonly Perevozka[];
  isMobile: boolean;
  label: string;
}

/**
 * Usual height of one shipment's tbody; the narrow one covers its two rows.
 */
const WIDE_ROW = 60.85;
const NARROW_ROW = 106.7;

/** The shipments of one customer, or of all when there is nothing to group. */
export function CargoRowsTable({ items, isMobile, label, ...table }: CargoRowsTableProps) {
  const { showSums, innerTableSortColumn, innerTableSortOrder, onInnerTableSort, onSelectCargo } = table;
  const { sortInnerItems } = table;
  // Sorting is repeated when the function changes, so the parent must keep it stable between
  // renders and replace it when the column, the order or the transit days change.
  const sorted = useMemo(() => sortInnerItems(items), [sortInnerItems, items]);
  // Looks through all items, not just the drawn ones, so the order column does not come and go
  // while scrolling. A single shipment with an order is enough to show it.
  const hasOrders = useMemo(() => items.some((item) => asText(item.Order) !== ''), [items]);
  const showOrderCol = hasOrders && !isMobile;
  // Phones have icon, number, two dates, places and weight, with the sum placed inside the weight
  // cell. Wide screens add the route, then the order and the sum where shown, which makes 9 at
  // most.
  const columns = isMobile ? 6 : 7 + Number(showOrderCol) + Number(showSums);
  // On phones a shipment takes two rows for screen readers too: three shipments start at rows 2, 4
  // and 6, and the table counts 7 with its header.
  const rowsEach = isMobile ? 2 : 1;
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<Perevozka, HTMLTableSectionElement>({
    items: sorted,
    keyOf: cargoRowKey,
    usualHeight: isMobile ? NARROW_ROW : WIDE_ROW,
    overscan: 3,
  });
  // Phones get no sort mark in the heads, though a press still sorts.
  const header = (column: InnerColumn, text: string, className?: string) => (
    <SortHeader
      column={column}
      sortedBy={innerTableSortColumn}
      order={innerTableSortOrder}
      onSort={onInnerTableSort}
      showMark={!isMobile}
      className={className}
    >
      {text}
    </SortHeader>
  );
  return (
    <table
      ref={listRef}
      className={`${styles.table} ${styles.shipments}`}
      aria-label={label}
      aria-rowcount={1 + sorted.length * rowsEach}
    >
      <thead>
        <tr aria-rowindex={1}>
          <th scope="col" title="Тип перевозки" aria-label="Тип перевозки" className={styles.type} />
          {header('number', isMobile ? '№' : 'Номер')}
          {showOrderCol && (
            <th scope="col" className={styles.order}>
              Номер заявки заказчика
            </th>
          )}
          {header('datePrih', isMobile ? 'Дата' : 'Дата прихода', styles.day)}
          {header('planDate', isMobile ? 'План' : 'Плановая дата прибытия на терминал', styles.planned)}
          {!isMobile && (
            <th scope="col" className={styles.route}>
              Маршрут
            </th>
          )}
          {header('mest', 'Мест', `${styles.amount} ${styles.places}`)}
          {header('pw', isMobile ? 'Пл.в.' : 'Плат. вес', `${styles.amount} ${styles.weight}`)}
          {!isMobile && showSums && header('sum', 'Сумма', `${styles.amount} ${styles.sum}`)}
        </tr>
      </thead>
      {rows.flatMap(({ item, index, key, spaceBefore }) => [
        <SpaceRows key={`before ${key}`} height={spaceBefore} columns={columns} />,
        <tbody
          key={key}
          ref={rowRef}
          data-index={index}
          className={styles.shipment}
          {...openingProps(() => onSelectCargo(item), 'Открыть карточку перевозки')}
        >
          <CargoTableRow
            item={item}
            rowIndex={2 + index * rowsEach}
            isMobile={isMobile}
            showOrderCol={showOrderCol}
            showSums={showSums}
            workScheduleByInn={table.workScheduleByInn}
            routeTypePlanDays={table.routeTypePlanDays}
            onSelectCargo={onSelectCargo}
          />
        </tbody>,
      ])}
      <SpaceRows height={spaceAfter} columns={columns} />
    </table>
  );
}
