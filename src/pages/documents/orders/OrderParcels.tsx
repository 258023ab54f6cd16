import { useMemo } from 'react';
import { parseCommaNumber } from '@/lib/documents/documentNumbers';
import { sortBy } from '@/lib/lists/sorting';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import type { WireRecord } from '@/lib/wire/record';
import { deepText, searchPattern } from '@/lib/wire/searchText';
import { CargoNumberLink } from '@/ui/cargo/links';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './orders.module.css';
import { type OrderParcel, orderParcels } from './orderValues';

export interface OrderParcelsProps {
  order: WireRecord;
  /** Of the parcels, only those are shown that it finds, when it finds any. */
  effectiveSearchText: string;
  ordersParcelsSort: ColumnSort;
  /** Else they stand in the order's own sequence. */
  sortable: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  showSums?: boolean;
}

export function OrderParcels(props: OrderParcelsProps) {
  const { order, effectiveSearchText, ordersParcelsSort, sortable, onOpenCargo, showSums = true } = props;
  const parcels = useMemo(() => orderParcels(order), [order]);
  const found = useMemo(() => findParcels(parcels, effectiveSearchText), [parcels, effectiveSearchText]);
  const shown = found.length > 0 ? found : parcels;
  const { column, order: direction } = ordersParcelsSort;
  const sorted = useMemo(() => {
    const value = sortable && PARCEL_VALUES[column ?? ''];
    return value ? sortBy(shown, value, direction, { numericRuns: true }) : shown;
  }, [sortable, shown, column, direction]);
  const columns = useMemo(() => {
    const all = parcelColumns(onOpenCargo, sortable);
    return showSums ? all : all.filter(({ key }) => key !== 'cost');
  }, [onOpenCargo, sortable, showSums]);
  if (parcels.length === 0) return <p className={styles.none}>Нет данных по посылкам</p>;
  return (
    <div className={sortable && found.length > 0 ? styles.found : undefined}>
      <DataTable
        label="Посылки"
        columns={columns}
        rows={sorted}
        keyOf={keyOf}
        sort={sortable ? ordersParcelsSort : undefined}
      />
    </div>
  );
}

const keyOf = ({ id }: OrderParcel) => id;

function findParcels(parcels: readonly OrderParcel[], searchText: string): OrderParcel[] {
  if (!searchText.trim()) return [];
  const pattern = searchPattern(searchText);
  return parcels.filter(({ row }) => pattern.test(deepText(row, 8)));
}

const PARCEL_VALUES: Record<string, (parcel: OrderParcel) => string | number> = {
  parcel: ({ label }) => label,
  cargo: ({ cargo }) => cargo,
  tmc: ({ tmc }) => tmc,
  consolidation: ({ consolidation }) => consolidation,
  count: ({ count }) => parseCommaNumber(count),
  cost: ({ cost }) => parseCommaNumber(cost),
};

function parcelColumns(onOpenCargo: OrderParcelsProps['onOpenCargo'], sortable: boolean): Column<OrderParcel>[] {
  const sortBy = sortable || undefined;
  const consolidation: Column<OrderParcel> = {
    key: 'consolidation',
    title: 'Консолидация',
    width: 8,
    sortBy,
    cell: (parcel) => parcel.consolidation || '—',
  };
  return [
    { key: 'parcel', title: 'Посылка', width: 12, sortBy, cell: ({ label }) => label || '—' },
    {
      key: 'cargo',
      title: 'Консолидация',
      width: 8,
      sortBy,
      cell: ({ cargo }) => <CargoNumberLink number={cargo} onOpen={onOpenCargo} />,
    },
    { key: 'tmc', title: 'Номенклатура', width: 16, sortBy, cell: ({ tmc }) => tmc || '—' },
    ...(sortable ? [consolidation] : []),
    { key: 'count', title: 'Кол-во', width: 5, sortBy, figures: true, cell: ({ count }) => count || '—' },
    { key: 'cost', title: 'Стоимость', width: 7, sortBy, figures: true, cell: ({ cost }) => cost || '—' },
  ];
}
