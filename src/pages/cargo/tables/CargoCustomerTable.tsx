/*
 * Draws the shipments either as one flat table or as a table of customers in which one group can
 * be open. Which customer is open and how the groups are sorted belong to the parent; a press goes
 * up through onToggleExpandedCustomer and comes back as expandedTableCustomer. Each group is a
 * tbody of its own in a virtual list, and the open one holds a nested table of its shipments.
 * Around a press, the position of the pressed element is noted first and restored by scrolling
 * once the new layout stands.
 */
import { IconChevronDown, IconChevronRight } from '@tabler/icons-react';
import { useLayoutEffect, useRef, useState } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import type { CargoCustomerGroup } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { formatWhole } from '@/lib/format/numbers';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { clickableProps } from '@/ui/clickable';
import { cargoEntranceMotion, useStaggeredEntrance } from '@/ui/motion';
import { SortHeader } from '@/ui/SortHeader';
import { useVirtualRows } from '@/ui/useVirtualRows';
import { CargoRowsTable, type CargoRowsTableOptions } from './CargoRowsTable';
import { SpaceRows } from './SpaceRows';
import styles from './tables.module.css';

export type GroupColumn = 'customer' | 'sum' | 'mest' | 'pw' | 'w' | 'vol' | 'count';

interface GroupedTableOptions {
  /** Sorted already. */
  sortedGroupedByCustomer?: readonly CargoCustomerGroup[];
  /**
   * When this is left out, the header marks the customer column as the sorted one.
   */
  tableSortColumn?: GroupColumn;
  tableSortOrder?: SortOrder;
  onTableSort: (column: GroupColumn) => void;
  /** The customer whose shipments are shown, or none. */
  expandedTableCustomer: string | null;
  onToggleExpandedCustomer: (customer: string) => void;
  motionEnabled?: boolean;
}

interface CargoCustomerTableProps extends GroupedTableOptions, CargoRowsTableOptions {
  /** When there are any, they are shown in one table without groups. */
  flatDirectItems?: readonly Perevozka[];
}

/** The shipments as a table: by customer, one of whom can be opened, or all in a row. */
export function CargoCustomerTable({ flatDirectItems, ...props }: CargoCustomerTableProps) {
  // Asked once here and handed down, so the outer and the nested table agree on the narrow layout.
  const isMobile = useIsMobile();
  return (
    <div className={styles.frame}>
      {flatDirectItems?.length ? (
        <CargoRowsTable {...props} items={flatDirectItems} isMobile={isMobile} label="Перевозки" />
      ) : (
        <GroupedTable {...props} isMobile={isMobile} />
      )}
    </div>
  );
}

/**
 * The usual heights of a closed group, which useVirtualRows is given to work with; isMobile picks
 * one of the two.
 */
const WIDE_GROUP = 40;
const NARROW_GROUP = 44;
/**
 * Kept outside the component, so the function is the same one at each render.
 */
const customerOf = (group: CargoCustomerGroup): string => group.customer;
/**
 * One shared empty array, so that a missing list does not look like a new list at each render.
 */
const NO_GROUPS: readonly CargoCustomerGroup[] = [];

/**
 * The props are also passed on whole to the nested table, which takes its sorting, transit days
 * and work schedules from them.
 */
function GroupedTable(props: GroupedTableOptions & CargoRowsTableOptions & { isMobile: boolean }) {
  const { sortedGroupedByCustomer: groups = NO_GROUPS, expandedTableCustomer, isMobile, showSums } = props;
  const { motionEnabled = false } = props;
  const entrance = useStaggeredEntrance(motionEnabled);
  // Scrolled away and back, an open customer must not come in anew.
  const [opening, setOpening] = useState<string | null>(null);
  // Phones show customer, weight and count; wide screens add places, actual weight and volume; the
  // sum adds one more. The cells that span the table rely on this number, so it must change
  // together with the header: a wide table with sums has 7.
  const columns = (isMobile ? 3 : 6) + Number(showSums);
  // It is -1 when no customer is open or the open one is not among the groups. The open group adds
  // one row, which shifts the numbers for screen readers after it: with openAt 2 the group is row
  // 4, its details row 5, and the next group row 6 instead of 5.
  const openAt = groups.findIndex((group) => group.customer === expandedTableCustomer);
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<CargoCustomerGroup, HTMLTableSectionElement>({
    items: groups,
    keyOf: customerOf,
    usualHeight: isMobile ? NARROW_GROUP : WIDE_GROUP,
    overscan: 3,
  });
  const holdInPlace = useHeldGroup(expandedTableCustomer);
  // The position has to be taken before the parent is told: once the other group has closed, the
  // row's old place on the screen can no longer be measured.
  const toggle = (group: CargoCustomerGroup, pressed: HTMLElement | null) => {
    holdInPlace(pressed);
    setOpening(motionEnabled ? group.customer : null);
    props.onToggleExpandedCustomer(group.customer);
  };
  const header = (column: GroupColumn, text: string, className = styles.amount) => (
    <SortHeader
      column={column}
      sortedBy={props.tableSortColumn ?? 'customer'}
      order={props.tableSortOrder ?? 'asc'}
      onSort={props.onTableSort}
      title="Сортировка: первый клик А–Я, второй Я–А"
      className={className}
    >
      {text}
    </SortHeader>
  );
  return (
    <table
      ref={listRef}
      className={`${styles.table} ${styles.customers} ${entrance}`}
      aria-label="Перевозки по заказчикам"
      aria-rowcount={1 + groups.length + Number(openAt >= 0)}
    >
      <thead>
        <tr aria-rowindex={1}>
          {header('customer', 'Заказчик', styles.customer)}
          {showSums && header('sum', 'Сумма')}
          {!isMobile && header('mest', 'Мест')}
          {header('pw', isMobile ? 'Пл. в.' : 'Плат. вес')}
          {!isMobile && header('w', 'Вес')}
          {!isMobile && header('vol', 'Объём')}
          {header('count', isMobile ? 'Пер.' : 'Перевозок')}
        </tr>
      </thead>
      {rows.flatMap(({ item: group, index, key, spaceBefore }) => [
        <SpaceRows key={`before ${key}`} height={spaceBefore} columns={columns} />,
        <tbody key={key} ref={rowRef} data-index={index}>
          <GroupRow
            group={group}
            rowIndex={2 + index + Number(openAt >= 0 && index > openAt)}
            isOpen={index === openAt}
            isMobile={isMobile}
            showSums={showSums}
            onToggle={(row) => toggle(group, row)}
          />
          {index === openAt && (
            <tr aria-rowindex={3 + index}>
              <td
                colSpan={columns}
                className={`${styles.detail} ${opening === group.customer ? cargoEntranceMotion.className : ''}`}
                onAnimationEnd={() => setOpening(null)}
              >
                <StayingName group={group} isMobile={isMobile} onClose={(name) => toggle(group, name)} />
                <CargoRowsTable {...props} items={group.items} label={stripCompanyForm(group.customer)} />
              </td>
            </tr>
          )}
        </tbody>,
      ])}
      <SpaceRows height={spaceAfter} columns={columns} />
    </table>
  );
}

/**
 * Opening a customer closes another one, whose thousands of shipments may have stood above. The row that was pressed
 * stays under the finger all the same.
 */
function useHeldGroup(expandedCustomer: string | null) {
  // A ref and not state, since noting the position must not cause a render. It is filled by a
  // press and emptied one frame after the open customer has changed.
  const held = useRef<{ group: HTMLElement; top: number } | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another customer is open
  useLayoutEffect(() => {
    // Scrolls by as much as the group has moved. If it was held at 300 and now stands at -1700
    // because 2000 above it went away, scrollTop changes by -2000 and the group is back at 300.
    // Without a held group, as on first mount, or without a main element around it, nothing
    // happens.
    const putBack = () => {
      const scroller = held.current?.group.closest('main');
      if (held.current && scroller)
        scroller.scrollTop += held.current.group.getBoundingClientRect().top - held.current.top;
    };
    // A layout effect runs before the browser paints, so the jump itself is not seen.
    putBack();
    // The heights of the rows settle with the next frame.
    const frame = requestAnimationFrame(() => {
      putBack();
      held.current = null;
    });
    // If the customer changes again before the frame comes, the old frame must not run and clear
    // the position that the newer press has noted.
    return () => cancelAnimationFrame(frame);
  }, [expandedCustomer]);
  // Takes the pressed element, which may be the group's row or the staying name inside its
  // details; in both cases the enclosing tbody is what gets held.
  return (pressed: HTMLElement | null) => {
    const group = pressed?.closest('tbody');
    const head = group?.closest('table')?.querySelector('th');
    // Below the column heads, which cover a row that was pressed at the upper edge.
    const lowest = head?.getBoundingClientRect().bottom ?? 0;
    // With column heads ending at 40, a row pressed at 10 is held at 40. For a staying name, the
    // top of its group is brought to where the name was, so closing a long group does not lose the
    // reader's place.
    held.current = pressed && group ? { group, top: Math.max(pressed.getBoundingClientRect().top, lowest) } : null;
  };
}

interface StayingNameProps {
  group: CargoCustomerGroup;
  isMobile: boolean;
  onClose: (name: HTMLElement | null) => void;
}

/**
 * Lies behind the row of the open customer and stays when that scrolls away: a thousand shipments further down one still
 * sees whose they are, and closes them. The keyboard and screen readers have the row itself.
 */
function StayingName({ group, isMobile, onClose }: StayingNameProps) {
  // The click handler is given no element, so the ref supplies the one whose position is measured.
  const nameRef = useRef<HTMLDivElement>(null);
  return (
    <div
      ref={nameRef}
      aria-hidden="true"
      className={styles.stayingName}
      {...clickableProps(() => onClose(nameRef.current), 'Свернуть детали')}
    >
      {!isMobile && <IconChevronDown size={16} stroke={2} />}
      <span className={styles.cut}>{stripCompanyForm(group.customer)}</span>
    </div>
  );
}

interface GroupRowProps {
  group: CargoCustomerGroup;
  /**
   * Counts the header row and the details of an open group above, not just the groups.
   */
  rowIndex: number;
  isOpen: boolean;
  isMobile: boolean;
  showSums: boolean;
  onToggle: (row: HTMLElement | null) => void;
}

function GroupRow({ group, rowIndex, isOpen, isMobile, showSums, onToggle }: GroupRowProps) {
  const name = stripCompanyForm(group.customer);
  // The whole row is handed to onToggle, even when the press came from the button inside it.
  const rowRef = useRef<HTMLTableRowElement>(null);
  return (
    <tr
      ref={rowRef}
      aria-rowindex={rowIndex}
      className={styles.group}
      data-open={isOpen}
      {...clickableProps(() => onToggle(rowRef.current), isOpen ? 'Свернуть детали' : 'Показать перевозки по строчно')}
    >
      <td title={name}>
        {/* For the keyboard; its click is the row's. */}
        <button type="button" className={styles.cut} aria-expanded={isOpen}>
          {!isMobile && <IconChevronRight size={16} stroke={2} aria-hidden="true" />}
          {name}
        </button>
      </td>
      {showSums && (
        <td className={styles.amount}>
          <strong>{formatRub(group.sum, true)}</strong>
        </td>
      )}
      {!isMobile && <td className={styles.amount}>{formatWhole(group.mest)}</td>}
      <td className={styles.amount}>{formatWhole(group.pw, isMobile ? '' : 'кг')}</td>
      {!isMobile && <td className={styles.amount}>{formatWhole(group.w, 'кг')}</td>}
      {!isMobile && <td className={styles.amount}>{formatWhole(group.vol, 'м³')}</td>}
      <td className={styles.amount}>{formatWhole(group.count)}</td>
    </tr>
  );
}
