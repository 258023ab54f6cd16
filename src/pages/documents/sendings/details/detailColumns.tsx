/*
 * Defines the columns from which the summaries by shipment and by party are put together. Columns
 * that need nothing from outside are constants; the others are made by functions that take a
 * title, a date, sums or a click handler. Cells read the finished fields of a row, and the totals
 * of the measures are added up from the rows, except for the cost, which is worked out again from
 * the parcels.
 */
import { stripCompanyForm } from '@/lib/format/names';
import { formatRoundedNumber, parcelsCost } from '@/lib/sendings/sendingModel';
import { CargoStatusBadge } from '@/ui/cargo/badges';
import { CargoNumberLink } from '@/ui/cargo/links';
import type { Column } from '@/ui/tables/columns';
import { PlannedDay } from '../sendingColumns';
import { formatMoneyOrDash } from '../sendingFigures';
import { type DetailRow, type DetailSource, type Measures, type SendingCargoRow, sumGroupTotals } from './detailRows';

// Columns that the tables of shipments and of parties share. Heads sort only where the table gets an order.

export const positionColumn: Column<DetailRow> = {
  key: 'index',
  title: '№ пп',
  width: 3.25,
  grow: 0,
  sortBy: true,
  // Counts the position that the table passes in, not the index of the row. The index keeps the
  // place from before sorting, which is what ordering by this column uses.
  cell: (_row, position) => position + 1,
};

type CostSource = Pick<DetailSource, 'parcels' | 'cargoSumByNumber'>;

/**
 * The key is the column's name and also the field that is read from the row, so it has to be one
 * of Measures.
 */
const measure = (
  key: keyof Measures,
  title: string,
  format: (value: number) => string = formatRoundedNumber,
): Column<DetailRow> => ({
  key,
  title,
  width: key === 'cost' ? 7 : 5,
  figures: true,
  sortBy: true,
  cell: (row) => format(row[key]),
  // Fits figures that belong to single parcels, as a parcel lies in one group only. A shipment of
  // 1000 with two receivers would come to 2000, hence the other total for the cost in
  // measureColumns.
  total: (rows) => format(sumGroupTotals(rows)[key]),
});

/** A shipment of two receivers costs each of them its price, and all of them together no more. */
export const measureColumns = (showSums: boolean, { parcels, cargoSumByNumber }: CostSource): Column<DetailRow>[] => [
  measure('count', 'Кол-во'),
  measure('volume', 'Объем'),
  measure('weight', 'Вес'),
  measure('paidWeight', 'Платный вес'),
  ...(showSums
    ? [
        {
          ...measure('cost', 'Стоимость', formatMoneyOrDash),
          total: formatMoneyOrDash(parcelsCost(parcels, cargoSumByNumber)),
        },
      ]
    : []),
];

/**
 * The key is "customer" for receivers too, so a chosen order carries over between the two views;
 * sortDetailRows reads it as the party field.
 */
export const partyColumn = (title: string): Column<DetailRow> => ({
  key: 'customer',
  title,
  width: 11,
  sortBy: true,
  // The company form is dropped for display only; sorting works with the full name.
  cell: ({ party }) => stripCompanyForm(party) || '—',
  total: '—',
});

/** Of a line, and in the totals that of the whole sending. */
export const plannedArrivalColumn = (ofSending: Date | null): Column<DetailRow> => ({
  key: 'plannedArrival',
  title: 'Плановая дата прибытия на терминал',
  width: 8,
  cell: ({ plannedArrival }) => <PlannedDay date={plannedArrival} />,
  total: <PlannedDay date={ofSending} />,
});

export const cargoColumns = (openCargo: (number: string) => void): Column<SendingCargoRow>[] => [
  {
    key: 'cargo',
    title: 'Консолидация',
    width: 7,
    sortBy: true,
    // The dash marks parcels without a shipment, so there is nothing to open and no link.
    cell: ({ cargo }) => (cargo === '—' ? cargo : <CargoNumberLink number={cargo} onOpen={openCargo} />),
    total: 'Итого',
  },
  {
    key: 'status',
    title: 'Статус',
    width: 8,
    sortBy: true,
    // The row marks an unknown status with a short hyphen, while the table shows the long dash
    // used in the other cells.
    cell: ({ status }) => (status === '-' ? '—' : <CargoStatusBadge status={status} />),
  },
];
