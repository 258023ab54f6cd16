/*
 * Lists late deliveries in a sortable table whose rows can open to the steps of a shipment. Column
 * definitions are built first and then thinned out by what the viewer may see, sums and customer
 * being the optional ones. The cargo number identifies a row throughout, for the table as well as
 * for the open state kept here. The order of the rows is governed by the sort object passed in,
 * which the parent owns.
 */
import { useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import { readMomentMs } from '@/lib/cargo/deliveryTime';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import { roublesOrDash } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { wholeOrDash } from '@/lib/format/numbers';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { CargoNumberLink } from '@/ui/cargo/links';
import { OpenedCargoSteps } from '@/ui/cargo/OpenedCargoSteps';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { CustomerName, cargoNumber } from '../cargoColumns';
import { useCustomerColumn } from '../useCustomerColumn';
import styles from './OutOfSlaTable.module.css';
import type { JudgedCargo } from './slaStats';

interface OutOfSlaTableProps {
  auth: AuthRecord;
  /**
   * Expected to hold late deliveries only: nothing is filtered here, and the delay is printed with
   * a plus sign whatever its value.
   */
  rows: readonly JudgedCargo[];
  /**
   * Comes from outside, so several tables can share one order.
   */
  sort: ColumnSort;
  showSums: boolean;
  /** A row opens to the history of its shipment. */
  opensRows: boolean;
  /**
   * Used twice, by the number link and by the opened steps.
   */
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/**
 * Must give the same value for a row on each render, as the open row is remembered by it.
 */
const keyOf = ({ item }: JudgedCargo) => cargoNumber(item);

/**
 * Each column has a separate value to sort by and a cell to show, because formatted text such as
 * an amount with a currency sign would not sort as a number. The `key` values matter beyond this
 * function: the component filters on 'sum' and 'customer'.
 */
function slaColumns(opensRows: boolean, onOpenCargo: OutOfSlaTableProps['onOpenCargo']): Column<JudgedCargo>[] {
  return [
    {
      key: 'number',
      title: 'Номер',
      width: 5.5,
      sortBy: ({ item }) => cargoNumber(item),
      // Without opening rows the number is plain text, with a dash when it is empty.
      cell: ({ item }) =>
        opensRows ? (
          <CargoNumberLink
            className={styles.late}
            number={cargoNumber(item)}
            onOpen={(number) => onOpenCargo(number, item)}
          />
        ) : (
          <span className={styles.late}>{cargoNumber(item) || '—'}</span>
        ),
    },
    {
      key: 'date',
      title: 'Дата прихода',
      width: 6.75,
      // A missing or unreadable date counts as 0, so such rows gather at the early end instead of
      // upsetting the comparison.
      sortBy: ({ item }) => readMomentMs(item.DatePrih) ?? 0,
      cell: ({ item }) => <DateWithWeekday value={item.DatePrih} />,
    },
    {
      key: 'status',
      title: 'Статус',
      width: 5.75,
      // Sorts by the label shown, so raw states that share a label stay together.
      sortBy: ({ item }) => cargoStatusDisplay(item.State),
      cell: ({ item }) => cargoStatusDisplay(item.State),
    },
    {
      key: 'customer',
      title: 'Заказчик',
      width: 6.5,
      // Sorts by the name as displayed; with the legal form left in, customers would be grouped by
      // that form.
      sortBy: ({ item }) => stripCompanyForm(cargoFacts(item).customer),
      cell: ({ item }) => <CustomerName name={stripCompanyForm(cargoFacts(item).customer) || '—'} />,
    },
    {
      key: 'mest',
      title: 'Мест',
      width: 3,
      figures: true,
      sortBy: ({ item }) => cargoFacts(item).pieces,
      cell: ({ item }) => wholeOrDash(item.Mest),
    },
    {
      key: 'pw',
      title: 'Плат. вес',
      width: 4.5,
      figures: true,
      sortBy: ({ item }) => cargoFacts(item).paidWeight,
      cell: ({ item }) => wholeOrDash(item.PW, 'кг'),
    },
    {
      key: 'sum',
      title: 'Сумма',
      width: 5,
      figures: true,
      sortBy: ({ item }) => cargoFacts(item).sum,
      cell: ({ item }) => <strong>{roublesOrDash(item.Sum)}</strong>,
    },
    {
      key: 'days',
      title: 'Дней',
      width: 3,
      figures: true,
      sortBy: ({ sla }) => sla.actualDays,
      cell: ({ sla }) => sla.actualDays,
    },
    {
      key: 'plan',
      title: 'План',
      width: 3,
      figures: true,
      sortBy: ({ sla }) => sla.planDays,
      cell: ({ sla }) => sla.planDays,
    },
    {
      key: 'delay',
      title: 'Просрочка',
      width: 5.25,
      figures: true,
      sortBy: ({ sla }) => sla.delayDays,
      // The non-breaking space keeps number and unit on one line; a delay of 5 reads +5 дн.
      cell: ({ sla }) => <span className={styles.late}>{`+${sla.delayDays}\u00a0дн.`}</span>,
    },
  ];
}

/** The deliveries that took longer than their norm. */
export function OutOfSlaTable({ auth, rows, sort, showSums, opensRows, onOpenCargo }: OutOfSlaTableProps) {
  const showsCustomer = useCustomerColumn();
  // A single key rather than a set, so opening one row closes the one before.
  const [openKey, setOpenKey] = useState<string | null>(null);
  // The table wants a set of keys. It is rebuilt only when the open key changes, so other renders
  // hand over the same object.
  const openKeys = useMemo(() => new Set(openKey === null ? [] : [openKey]), [openKey]);
  // The column objects stay the same until a dependency changes. That depends on the parent
  // passing a stable `onOpenCargo`; a new function on each render would rebuild them each time.
  const columns = useMemo(
    () =>
      slaColumns(opensRows, onOpenCargo).filter(
        ({ key }) => (showSums || key !== 'sum') && (showsCustomer || key !== 'customer'),
      ),
    [opensRows, onOpenCargo, showSums, showsCustomer],
  );
  return (
    <DataTable
      label="Перевозки вне SLA"
      columns={columns}
      rows={rows}
      keyOf={keyOf}
      sort={sort}
      sortHint="Сортировка"
      box="31rem"
      opening={
        opensRows
          ? {
              openKeys,
              // A click on the open row closes it; a click on another one moves the opening there.
              toggle: (key) => setOpenKey(key === openKey ? null : key),
              content: ({ item }) => (
                <OpenedCargoSteps auth={auth} row={item} onOpenCargo={onOpenCargo} forceServiceAuth />
              ),
              hint: 'Показать статусы перевозки',
              closeHint: 'Свернуть статусы',
            }
          : undefined
      }
    />
  );
}
