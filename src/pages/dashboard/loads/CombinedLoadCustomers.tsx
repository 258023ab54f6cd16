/*
 * Lists the customers of one load bucket and, under an opened customer, that customer's shipments.
 * The rows come grouped and totalled from the parent, which also holds the open customer; this
 * code picks columns, sorts the shipments and reports presses. `showSums` has to reach both
 * levels, as each has a money column of its own.
 */
import { Button } from '@mantine/core';
import { memo, useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { formatWhole, ruNumber } from '@/lib/format/numbers';
import { sortBy } from '@/lib/lists/sorting';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { readNumber } from '@/lib/wire/numbers';
import { firstPresent } from '@/lib/wire/record';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import {
  cargoNumber,
  numberColumn,
  paidWeightColumn,
  placesColumn,
  receivedColumn,
  routeColumn,
  statusColumn,
  sumColumn,
} from '../cargoColumns';
import styles from './CombinedLoadCustomers.module.css';
import type { LoadBucket, LoadCustomerGroup } from './logisticsLoads';

interface CombinedLoadCustomersProps {
  bucket: LoadBucket;
  customers: readonly LoadCustomerGroup[];
  /**
   * Null when every customer is folded; pressing the open one sends null through `onOpenCustomer`.
   */
  openCustomer: string | null;
  onOpenCustomer: (customer: string | null) => void;
  onClose: () => void;
  showSums: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/**
 * The key is the full name, while the cell shows it through `stripCompanyForm`. Two customers that
 * differ only in their company form may look alike in the table but still open separately.
 */
const customerKey = (group: LoadCustomerGroup) => group.customer;

const CUSTOMER_COLUMNS: Column<LoadCustomerGroup>[] = [
  { key: 'place', title: '#', width: 2.5, grow: 0, cell: (_, index) => index + 1 },
  { key: 'customer', title: 'Заказчик', opens: true, width: 12, cell: ({ customer }) => stripCompanyForm(customer) },
  { key: 'count', title: 'Перевозки', width: 5.5, figures: true, cell: ({ count }) => formatWhole(count) },
  { key: 'w', title: 'Кг', width: 5, figures: true, cell: ({ w }) => formatWhole(w) },
  { key: 'vol', title: 'Объём', width: 5, figures: true, cell: ({ vol }) => ruNumber(vol, 2) },
  { key: 'pw', title: 'Плат. вес', width: 5.5, figures: true, cell: ({ pw }) => formatWhole(pw) },
  { key: 'mest', title: 'Мест', width: 4, figures: true, cell: ({ mest }) => formatWhole(mest) },
  { key: 'sum', title: 'Рубли', width: 7, figures: true, cell: ({ sum }) => <strong>{formatRub(sum, true)}</strong> },
];

const volumeColumn: Column<Perevozka> = {
  key: 'vol',
  title: 'Объём',
  width: 5,
  figures: true,
  // Takes the first value present under the three field names. Only a value that cannot be read as
  // a number shows a dash; a volume of zero is still printed as a number.
  cell: (row) => {
    const volume = readNumber(firstPresent(row, ['Value', 'Volume', 'V']));
    return volume === null ? '—' : ruNumber(volume, 2);
  },
};

/** Whose shipments make up a bucket; each customer opens to them. */
export const CombinedLoadCustomers = memo(function CombinedLoadCustomers(props: CombinedLoadCustomersProps) {
  const { bucket, customers, openCustomer, onOpenCustomer, onClose, showSums, onOpenCargo } = props;
  // The filter goes by the column key, so renaming 'sum' in `CUSTOMER_COLUMNS` would let money
  // through to those who may not see it.
  const columns = useMemo(() => CUSTOMER_COLUMNS.filter(({ key }) => showSums || key !== 'sum'), [showSums]);
  return (
    <div>
      <div className={styles.head}>
        <h3>Заказчики: {bucket.label}</h3>
        <Button variant="default" size="xs" flex="none" onClick={onClose}>
          Свернуть
        </Button>
      </div>
      <GroupedTable
        label={`Заказчики: ${bucket.label}`}
        columns={columns}
        rows={customers}
        keyOf={customerKey}
        box="26.25rem"
        openKey={openCustomer}
        onToggle={(customer) => onOpenCustomer(customer === openCustomer ? null : customer)}
        openHint="Показать перевозки"
        closeHint="Свернуть перевозки"
        content={(group) => <Shipments rows={group.items} showSums={showSums} onOpenCargo={onOpenCargo} />}
      />
    </div>
  );
});

interface ShipmentsProps {
  rows: readonly Perevozka[];
  showSums: boolean;
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/** The latest received first. */
function Shipments({ rows, showSums, onOpenCargo }: ShipmentsProps) {
  // A shipment without a received date counts as 0, the start of 1970, and so sinks below the
  // dated ones. The memo spares a new sort while `rows` stays the same array.
  const latestFirst = useMemo(() => sortBy(rows, (row) => cargoFacts(row).receivedMs ?? 0, 'desc'), [rows]);
  // `onOpenCargo` is among the dependencies because the number column is built around it; a
  // handler that changed on each render would rebuild the columns each time.
  const columns = useMemo(
    () => [
      numberColumn(onOpenCargo),
      receivedColumn,
      statusColumn,
      routeColumn,
      placesColumn,
      paidWeightColumn,
      volumeColumn,
      ...(showSums ? [sumColumn] : []),
    ],
    [onOpenCargo, showSums],
  );
  // Pressing a row opens the same shipment as its number does. A row with an empty number cannot
  // be pressed, since there would be nothing to open it by.
  return (
    <DataTable
      label="Перевозки заказчика"
      columns={columns}
      rows={latestFirst}
      keyOf={cargoNumber}
      onPress={(row) => onOpenCargo(cargoNumber(row), row)}
      canPress={(row) => cargoNumber(row) !== ''}
      pressHint="Открыть карточку перевозки"
    />
  );
}
