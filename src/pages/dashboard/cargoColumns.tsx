/*
 * Defines table columns for shipments that several dashboard cards can combine as they need. Most
 * are plain constants; those that depend on a click handler or on the way of planning a day are
 * made by functions. None declares a sortBy, so the order of rows is up to whoever supplies them.
 */
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { isoDate } from '@/lib/dates/calendar';
import { roublesOrDash } from '@/lib/format/money';
import { wholeOrDash } from '@/lib/format/numbers';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { firstText } from '@/lib/wire/record';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { CargoNumberLink } from '@/ui/cargo/links';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { Column } from '@/ui/tables/columns';
import type { PlannedDay } from './cargoSets/cargoFlow';
import text from './dashboardText.module.css';

// The columns that the shipments behind a figure have in common, whichever card shows them.

type CargoColumn = Column<Perevozka>;

/**
 * Looks under both the Latin and the Cyrillic field name. The cargo flow table also uses the
 * result as its row key, so numbers should be unique among the rows shown.
 */
export const cargoNumber = (row: Perevozka): string => firstText(row, ['Number', 'Номер']);

/**
 * Returns a new column object on each call, so build it inside a memo, as the cargo flow table
 * does, to keep the column list stable.
 */
export const numberColumn = (onOpenCargo: AppNavigation['openCargoInPlace']): CargoColumn => ({
  key: 'number',
  title: 'Перевозка',
  width: 6,
  // The link reports just the number; the row is added here so that the handler gets both.
  cell: (row) => <CargoNumberLink number={cargoNumber(row)} onOpen={(number) => onOpenCargo(number, row)} />,
});

/** One line of a table; its end shows in the tooltip. */
export const CustomerName = ({ name }: { name: string }) => (
  <span className={text.customer} title={name}>
    {name}
  </span>
);

export const receivedColumn: CargoColumn = {
  key: 'datePrih',
  title: 'Дата',
  width: 7.5,
  // Offers three field names, with DatePrih ahead of the departure date.
  cell: (row) => <DateWithWeekday value={firstText(row, ['DatePrih', 'DateOtpr', 'Дата'])} />,
};

/** The cell of a column with the day on which the shipment is expected at the terminal. */
export const plannedDayCell = (plannedDayOf: PlannedDay) => (row: Perevozka) => {
  // The planning function is passed in, so the column shows the same day that the caller counts
  // by. Without a planned day the cell shows a dash; otherwise the date is turned into
  // "YYYY-MM-DD" text for display.
  const day = plannedDayOf(row);
  return day ? <DateWithWeekday value={isoDate(day)} /> : '—';
};

export const statusColumn: CargoColumn = {
  key: 'status',
  title: 'Статус',
  width: 8,
  cell: (row) => cargoStatusDisplay(row.State),
};

export const routeColumn: CargoColumn = {
  key: 'route',
  title: 'Маршрут',
  width: 6.5,
  cell: (row) => <RouteLabelBadge route={cargoRouteLabel(row)} />,
};

export const typeColumn: CargoColumn = {
  key: 'type',
  title: 'Тип',
  width: 3,
  cell: (row) => <TransportIcon item={row} size={16} />,
};

export const placesColumn: CargoColumn = {
  key: 'mest',
  title: 'Мест',
  width: 4,
  figures: true,
  cell: (row) => wholeOrDash(row.Mest),
};

export const paidWeightColumn: CargoColumn = {
  key: 'pw',
  title: 'Плат. вес',
  width: 6,
  figures: true,
  cell: (row) => wholeOrDash(row.PW, 'кг'),
};

/**
 * Does no check of its own on whether sums may be shown; a table has to leave the column out, as
 * the cargo flow table does when showSums is off.
 */
export const sumColumn: CargoColumn = {
  key: 'sum',
  title: 'Сумма',
  width: 6.5,
  figures: true,
  cell: (row) => <strong>{roublesOrDash(row.Sum)}</strong>,
};
