/*
 * Draws the cells of one shipment and works out its delivery verdict and planned arrival from the
 * schedules and transit days passed in. Wide screens get one row with the badges under the number.
 * Phones get two rows, the second for the badges, and the sum moves under the paid weight. Being
 * memoized, the component is drawn again when one of its props changes.
 */
import { memo } from 'react';
import { computeCargoSla, type WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { estimatePlannedArrival, type TransitDays } from '@/lib/cargo/plannedArrival';
import { isoDate } from '@/lib/dates/calendar';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import { CargoLogisticsBadges, RouteLabelBadge } from '@/ui/cargo/badges';
import { CargoNumberLink } from '@/ui/cargo/links';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import styles from './tables.module.css';

export interface CargoTableRowProps {
  item: Perevozka;
  /** Position in the table for screen readers, the header row included; narrow shipments take two. */
  rowIndex: number;
  /**
   * On phones the icon cell spans both rows, so the cell of the second row covers 5 of the 6
   * columns.
   */
  isMobile: boolean;
  /**
   * Decided once for the whole table, so a shipment without an order still draws a cell, with a
   * dash, and the columns stay aligned.
   */
  showOrderCol: boolean;
  showSums: boolean;
  workScheduleByInn: WorkSchedules;
  routeTypePlanDays: TransitDays;
  /**
   * A new function at each render of the parent would undo the memo for each drawn row.
   */
  onSelectCargo: (item: Perevozka) => void;
}

/** One shipment of a table: a row, on phones with a second one for its marks. */
export const CargoTableRow = memo(function CargoTableRow(props: CargoTableRowProps) {
  const { item, rowIndex, isMobile, showSums, onSelectCargo } = props;
  const sla = computeCargoSla(item, props.workScheduleByInn);
  const arrival = estimatePlannedArrival(item, props.routeTypePlanDays);
  // Where no verdict can be computed the number keeps its plain look, rather than counting as
  // late.
  const verdict = sla ? (sla.onTime ? styles.onTime : styles.late) : '';
  // Built once and placed in one of two spots, depending on the layout. The payment badge follows
  // the same switch as the sums.
  const badges = <CargoLogisticsBadges item={item} showPayment={showSums} showRouteInline className={styles.badges} />;
  return (
    <>
      <tr aria-rowindex={rowIndex}>
        <td rowSpan={isMobile ? 2 : undefined}>
          <TransportIcon item={item} size={isMobile ? 16 : 20} />
        </td>
        <td>
          <CargoNumberLink
            number={item.Number}
            onOpen={() => onSelectCargo(item)}
            className={`${styles.number} ${verdict}`}
          />
          {!isMobile && badges}
        </td>
        {props.showOrderCol && !isMobile && (
          <td className={styles.cut} title={asText(item.Order)}>
            {asText(item.Order) || '—'}
          </td>
        )}
        <td>
          <DateWithWeekday value={item.DatePrih} omitYear={isMobile} />
        </td>
        <td>{arrival ? <DateWithWeekday value={isoDate(arrival)} omitYear={isMobile} /> : '—'}</td>
        {!isMobile && (
          <td>
            <RouteLabelBadge route={cargoRouteLabel(item)} />
          </td>
        )}
        <td className={styles.amount}>{wholeOrDash(item.Mest)}</td>
        <td className={`${styles.amount} ${styles.weight}`}>
          {wholeOrDash(item.PW, 'кг')}
          {isMobile && showSums && <strong>{roublesOrDash(item.Sum)}</strong>}
        </td>
        {!isMobile && showSums && (
          <td className={styles.amount}>
            <strong>{roublesOrDash(item.Sum)}</strong>
          </td>
        )}
      </tr>
      {isMobile && (
        <tr aria-rowindex={rowIndex + 1}>
          <td colSpan={5} className={styles.marks}>
            {badges}
          </td>
        </tr>
      )}
    </>
  );
});

function wholeOrDash(value: unknown, unit?: string): string {
  // Null alone means that there is no number; a zero is formatted like any other amount.
  const number = readNumber(value);
  return number === null ? '—' : formatWhole(number, unit);
}

function roublesOrDash(value: unknown): string {
  // The test is on the text of the raw value, so an empty sum shows a dash and is not formatted.
  return asText(value) ? formatRub(value, true) : '—';
}
