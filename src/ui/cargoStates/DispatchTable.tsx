/*
 * Shows the shipments of one dispatch state, either as a flat table or grouped by customer, as the
 * list context decides. DispatchTable sorts the rows and passes them to Shipments directly, or as
 * groups to CustomerTable, whose opened row shows GroupShipments and through it the same Shipments
 * table. What is folded or open is not kept here: it comes in as one value and goes back through
 * setOpen, so it outlives the table. The sorting is the caller's as well.
 */
import { Button } from '@mantine/core';
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useCallback, useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import type { useTableSort } from '@/lib/lists/useTableSort';
import { useListContext } from '@/lib/shell/listContext';
import { asText } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { RouteLabelBadge } from '../cargo/badges';
import { CargoNumberLink } from '../cargo/links';
import { OpenedCargoSteps } from '../cargo/OpenedCargoSteps';
import { TransportIcon } from '../cargo/TransportIcon';
import { DateWithWeekday } from '../DateWithWeekday';
import type { Column } from '../tables/columns';
import { DataTable } from '../tables/DataTable';
import { GroupedTable } from '../tables/GroupedTable';
import styles from './DispatchTable.module.css';
import {
  DISPATCH_ROW_LIMIT,
  type DispatchGroup,
  dispatchGroups,
  isDispatchRowLate,
  sortDispatchRows,
} from './dispatchRows';

/**
 * Handed down unchanged through the nested tables by spreading, so an option added here reaches
 * Shipments without further wiring.
 */
interface ShipmentOptions {
  schedules: WorkSchedules;
  auth: AuthRecord;
  useServiceRequest: boolean;
  showSums: boolean;
  onOpenCargo: (number: string, row?: Perevozka) => void;
  open: OpenInDispatch;
  setOpen: (open: OpenInDispatch) => void;
}

/** What is open in the table: one customer, one shipment. */
export interface OpenInDispatch {
  isFolded: boolean;
  /**
   * Null means that no customer is open. Otherwise it is the group's customer name, which is also
   * its row key.
   */
  customer: string | null;
  /** All of the customer's shipments, not only the first ones. */
  showsAll: boolean;
  /**
   * The number of the shipment whose history is open, as text, or null. There is room for one, so
   * opening another closes the former.
   */
  cargo: string | null;
}

/**
 * The starting point for resets. It is shared, so spread it into a new object and do not change it
 * in place.
 */
export const NOTHING_OPEN: OpenInDispatch = { isFolded: false, customer: null, showsAll: false, cargo: null };

interface DispatchTableProps extends ShipmentOptions {
  rows: readonly Perevozka[];
  sort: Sort;
}

/** Five rows are in sight; more of them scroll. */
const BOX = '13.5rem';
/**
 * Applies to an opened customer; the flat table has DISPATCH_ROW_LIMIT instead.
 */
const GROUP_PREVIEW_ROWS = 5;

/**
 * Serves as row key and as the value kept in open.cargo, so both have to come from this one
 * function. A row without a number gives an empty string.
 */
const cargoNumber = (row: Perevozka): string => asText(row.Number);
const customerKey = ({ customer }: DispatchGroup): string => customer;

/** The shipments of one state, by customer where the screen shows several. */
export function DispatchTable({ rows: all, sort, ...options }: DispatchTableProps) {
  const { showCustomerColumn: isGrouped } = useListContext();
  const isOpen = !options.open.isFolded;
  const { column, order } = sort;
  // The cut comes after the sorting, so the rows kept are the first in the chosen order. Grouped
  // rows are not cut, because the groups need all of them for their counts and sums. With 75 rows
  // and a limit of 60 the flat table has 60, and the note below it says so.
  const rows = useMemo(() => {
    const sorted = sortDispatchRows(all, column, order);
    return isGrouped ? sorted : sorted.slice(0, DISPATCH_ROW_LIMIT);
  }, [all, column, order, isGrouped]);
  const groups = useMemo(
    () => (isGrouped ? dispatchGroups(rows, column, order) : []),
    [isGrouped, rows, column, order],
  );
  const Chevron = isOpen ? IconChevronUp : IconChevronDown;
  // This return has to stay below the hooks: React needs them to run in the same order on each
  // render, with or without rows.
  if (all.length === 0) return <p className={styles.empty}>Нет перевозок в этом разделе за период.</p>;
  return (
    <div className={styles.panel}>
      <button
        type="button"
        className={styles.fold}
        title={isOpen ? 'Свернуть таблицу' : 'Развернуть таблицу'}
        aria-expanded={isOpen}
        onClick={() => options.setOpen({ ...NOTHING_OPEN, isFolded: isOpen })}
      >
        {isGrouped ? 'Перевозки по заказчикам' : 'Перевозки'}
        <small>{isGrouped ? `${groups.length} зак. · ${rows.length} пер.` : `${rows.length} пер.`}</small>
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      {isOpen &&
        (isGrouped ? (
          <CustomerTable groups={groups} sort={sort} {...options} />
        ) : (
          <Shipments rows={rows} sort={sort} box={BOX} {...options} />
        ))}
      {isOpen && rows.length < all.length && (
        <p className={styles.note}>
          Показаны {rows.length} из {formatWhole(all.length)}. Уточните период или фильтры.
        </p>
      )}
    </div>
  );
}

/**
 * Derived from the hook, so the type follows whatever useTableSort returns.
 */
type Sort = ReturnType<typeof useTableSort<string>>;

const SORT_HINT = 'Сортировка по столбцу';

function CustomerTable({
  groups,
  sort,
  ...options
}: ShipmentOptions & { groups: readonly DispatchGroup[]; sort: Sort }) {
  const { schedules, showSums, open, setOpen } = options;
  // The lateness check is wrapped inside the memo on purpose: new schedules build a new isRowLate,
  // and no answer from the old schedules is carried over.
  const columns = useMemo(() => {
    // A customer may have thousands of them.
    const isRowLate = rememberObjects((row: Perevozka) => isDispatchRowLate(row, schedules));
    // One late shipment marks the whole customer, and the search stops at the first one found.
    const isLate = ({ rows }: DispatchGroup) => rows.some(isRowLate);
    const all: Column<DispatchGroup>[] = [
      { key: 'number', title: '№', width: 3.5, grow: 0, sortBy: true, cell: ({ rows }) => rows.length },
      {
        key: 'customer',
        title: 'Заказчик',
        opens: true,
        width: 7.5,
        sortBy: true,
        cell: (group) => (
          <b data-late={isLate(group)} className={styles.name}>
            {group.customer}
          </b>
        ),
      },
      { key: 'datePrih', title: 'Приход', width: 6, sortBy: true, only: 'wide', cell: () => '—' },
      {
        key: 'pw',
        title: 'Плат. вес',
        width: 4.25,
        figures: true,
        sortBy: true,
        cell: ({ paidWeight }) => formatWhole(paidWeight),
      },
      {
        key: 'sum',
        title: 'Сумма',
        width: 5.5,
        figures: true,
        sortBy: true,
        cell: ({ sum }) => <strong>{formatRub(sum, true)}</strong>,
      },
    ];
    // Without the right to see sums the whole column goes, heading included, and not just its
    // values.
    return all.filter(({ key }) => showSums || key !== 'sum');
  }, [schedules, showSums]);
  return (
    <GroupedTable
      label="Перевозки по заказчикам"
      columns={columns}
      rows={groups}
      keyOf={customerKey}
      sort={sort}
      sortHint={SORT_HINT}
      narrow="columns"
      // An open customer has a table of its own to show.
      box={open.customer === null ? BOX : '31rem'}
      openKey={open.customer}
      onToggle={(key) => setOpen({ ...NOTHING_OPEN, customer: key === open.customer ? null : key })}
      openHint="Показать перевозки заказчика"
      closeHint="Свернуть список перевозок"
      content={({ rows }) => <GroupShipments rows={rows} {...options} />}
    />
  );
}

/** A few of a customer's shipments, the others on request. */
function GroupShipments({ rows, ...options }: ShipmentOptions & { rows: readonly Perevozka[] }) {
  // Both are also left in options, which is spread in full to Shipments below. No sort is among
  // them, so the inner table keeps the order its group came in.
  const { open, setOpen } = options;
  // For 75 shipments this is 70, the number on the button. Three shipments would give -2, which is
  // raised to 0, so no button appears; the same holds once all are shown.
  const hidden = open.showsAll ? 0 : Math.max(0, rows.length - GROUP_PREVIEW_ROWS);
  return (
    <>
      <Shipments rows={hidden > 0 ? rows.slice(0, GROUP_PREVIEW_ROWS) : rows} {...options} />
      {hidden > 0 && (
        <Button variant="subtle" size="xs" onClick={() => setOpen({ ...open, showsAll: true })}>
          Ещё {hidden}
        </Button>
      )}
    </>
  );
}

interface ShipmentsProps extends ShipmentOptions {
  rows: readonly Perevozka[];
  /**
   * Left out for the table inside a customer, which then offers no sorting of its own.
   */
  sort?: Sort;
  box?: string;
}

/** A row opens to the history of its shipment. */
function Shipments({ rows, sort, box, open, setOpen, ...options }: ShipmentsProps) {
  const { schedules, auth, useServiceRequest, showSums, onOpenCargo } = options;
  // The table takes a set of open keys, but this one holds at most a single number.
  const openKeys = useMemo(() => new Set(open.cargo === null ? [] : [open.cargo]), [open.cargo]);
  // Gives true or undefined and not false, so a table without sorting looks to its columns as if
  // sortBy had been left out.
  const sortable = sort !== undefined || undefined;
  const columns = useMemo(() => {
    const all: Column<Perevozka>[] = [
      {
        key: 'number',
        title: '№',
        width: 5.5,
        sortBy: sortable,
        // Pressing the number opens the shipment's card and passes the row along. The link stops
        // the click there, so the row does not unfold at the same time.
        cell: (row) => (
          <span data-late={isDispatchRowLate(row, schedules)} className={styles.name}>
            <CargoNumberLink number={row.Number} onOpen={(number) => onOpenCargo(number, row)} />
          </span>
        ),
      },
      {
        key: 'datePrih',
        title: 'Приход',
        width: 7.5,
        sortBy: sortable,
        // The text form is used just for the test of emptiness; the date component gets the value
        // as it came.
        cell: (row) => (asText(row.DatePrih) ? <DateWithWeekday value={row.DatePrih} /> : '—'),
      },
      {
        key: 'route',
        title: 'Маршрут',
        width: 6.5,
        hint: 'Маршрут',
        cell: (row) => <RouteLabelBadge route={cargoRouteLabel(row)} />,
      },
      {
        key: 'type',
        title: 'Тип перевозки',
        head: '',
        hint: 'Тип перевозки',
        width: 2.5,
        grow: 0,
        cell: (row) => <TransportIcon item={row} />,
      },
      {
        key: 'pw',
        title: 'Плат. вес',
        width: 5.5,
        figures: true,
        sortBy: sortable,
        cell: (row) => formatWhole(cargoFacts(row).paidWeight),
      },
      {
        key: 'sum',
        title: 'Сумма',
        width: 7,
        figures: true,
        sortBy: sortable,
        cell: (row) => <strong>{formatRub(cargoFacts(row).sum, true)}</strong>,
      },
    ];
    return all.filter(({ key }) => showSums || key !== 'sum');
  }, [sortable, schedules, showSums, onOpenCargo]);
  // Keeps its identity until one of the listed values changes, so a render caused by opening a row
  // does not hand the table a new function.
  const content = useCallback(
    (row: Perevozka) => (
      <div className={styles.opened}>
        <OpenedCargoSteps auth={auth} row={row} onOpenCargo={onOpenCargo} forceServiceAuth={useServiceRequest} />
        <Button variant="default" onClick={() => onOpenCargo(cargoNumber(row), row)}>
          Открыть карточку перевозки
        </Button>
      </div>
    ),
    [auth, onOpenCargo, useServiceRequest],
  );
  // Rows are keyed by shipment number. One without a number cannot be pressed, which keeps an
  // empty string out of open.cargo.
  return (
    <DataTable
      label="Перевозки"
      columns={columns}
      rows={rows}
      keyOf={cargoNumber}
      sort={sort}
      sortHint={SORT_HINT}
      box={box}
      canPress={(row) => cargoNumber(row) !== ''}
      opening={{
        openKeys,
        // A press on the open row closes it. The rest of the state is kept, so the surrounding
        // customer stays open with its full list; choosing another customer, by contrast, starts
        // again from NOTHING_OPEN.
        toggle: (key) => setOpen({ ...open, cargo: key === open.cargo ? null : key }),
        content,
        hint: 'Показать статусы перевозки',
        closeHint: 'Свернуть статусы',
      }}
    />
  );
}
