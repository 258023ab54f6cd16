/*
 * Builds the column lists for two cargo tables, one with a row per shipment and one with a row per
 * customer. Callers pass the screen size, the right to see sums and the lookups that cells need;
 * they get back plain column objects whose cell functions turn a row into what is shown. Nothing
 * is kept between calls, so a change in any option needs a new list. Cells that take `settled`
 * hold back their costlier content, such as badges, icons and planned dates, until that argument
 * is true.
 */
import { computeCargoSla, type WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { CargoCustomerGroup } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { estimatePlannedArrival, type TransitDays } from '@/lib/cargo/plannedArrival';
import { isoDate } from '@/lib/dates/calendar';
import { formatRub, roublesOrDash } from '@/lib/format/money';
import { formatWhole, wholeOrDash } from '@/lib/format/numbers';
import { asText } from '@/lib/wire/record';
import { CargoLogisticsBadges, RouteLabelBadge } from '@/ui/cargo/badges';
import { CargoNumberLink } from '@/ui/cargo/links';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { Column } from '@/ui/tables/columns';
import styles from './cargoColumns.module.css';

/**
 * What a shipment table depends on. The cell functions close over these values, so a list built
 * with old schedules or transit days goes on using them.
 */
interface CargoColumnsOptions {
  isMobile: boolean;
  showSums: boolean;
  /** Some of the shipments have an order number of the customer's. */
  hasOrders: boolean;
  /**
   * Handed to the on-time check of every number cell, which decides the colour of the number.
   */
  workScheduleByInn: WorkSchedules;
  /** Usual days on the road, by route and transport. */
  routeTypePlanDays: TransitDays;
  /**
   * Receives the whole row, not just its number, when the number is pressed.
   */
  onSelectCargo: (item: Perevozka) => void;
}

/** The shipments, one by one. The columns are wide enough for nine digits of money. */
export function cargoColumns(options: CargoColumnsOptions): Column<Perevozka>[] {
  const { isMobile, showSums, workScheduleByInn, onSelectCargo } = options;
  // Shared by both layouts. On phones, where no route column exists, the badges carry the route
  // themselves; payment marks follow the same right as the sums.
  const marks = (item: Perevozka) => (
    <CargoLogisticsBadges item={item} showPayment={showSums} showRouteInline={isMobile} className={styles.badges} />
  );
  // Does not look at `settled`, so the link can be pressed from the first render on.
  const number = (item: Perevozka) => {
    const sla = computeCargoSla(item, workScheduleByInn);
    // Three outcomes: on time, late, or no verdict at all. Without a verdict the class stays
    // empty, so an undecided shipment is not coloured as late.
    const verdict = sla ? (sla.onTime ? styles.onTime : styles.late) : '';
    return (
      <CargoNumberLink
        number={item.Number}
        onOpen={() => onSelectCargo(item)}
        className={`${styles.number} ${verdict}`}
      />
    );
  };
  // Tells two kinds of nothing apart: an empty cell while the row is not settled, and a dash once
  // the estimate was tried and gave no date.
  const planned: Column<Perevozka>['cell'] = (item, _, settled) => {
    if (!settled) return null;
    const arrival = estimatePlannedArrival(item, options.routeTypePlanDays);
    return arrival ? <DateWithWeekday value={isoDate(arrival)} omitYear={isMobile} /> : '—';
  };
  // The width is left out of the type because each layout must add its own: 1.75 on phones, 2.5
  // otherwise.
  const type: Omit<Column<Perevozka>, 'width'> = {
    key: 'type',
    title: 'Тип перевозки',
    head: '',
    grow: 0,
    cell: (item, _, settled) => settled && <TransportIcon item={item} size={isMobile ? 16 : 20} />,
  };
  // Used as it is in both layouts, so its width and growth are chosen here and not where it is
  // listed.
  const places: Column<Perevozka> = {
    key: 'mest',
    title: 'Мест',
    sortBy: true,
    figures: true,
    width: isMobile ? 2.5 : 3,
    grow: isMobile ? 1 : 0,
    cell: (item) => wholeOrDash(item.Mest),
  };

  // Phones get a list of their own. Six columns share the line, with widths adding up to 22.25,
  // and the marks go below it; widening one column takes room from the others.
  if (isMobile) {
    return [
      { ...type, width: 1.75 },
      { key: 'number', title: '№', sortBy: true, width: 4, cell: number },
      {
        key: 'datePrih',
        title: 'Дата прихода',
        short: 'Дата',
        sortBy: true,
        width: 4.25,
        cell: (item) => <DateWithWeekday value={item.DatePrih} omitYear />,
      },
      { key: 'planDate', title: 'Плановая дата', short: 'План', sortBy: true, width: 4.25, cell: planned },
      places,
      {
        key: 'pw',
        title: 'Плат. вес',
        short: 'Пл.в.',
        sortBy: true,
        figures: true,
        width: 5.5,
        // There is no separate sum column here: the sum stands in the weight cell, and only for
        // those who may see it.
        cell: (item) => (
          <>
            {wholeOrDash(item.PW, 'кг')}
            {showSums && <strong className={styles.sum}>{roublesOrDash(item.Sum)}</strong>}
          </>
        ),
      },
      { key: 'marks', title: 'Отметки', below: true, cell: (item, _, settled) => settled && marks(item) },
    ];
  }
  // An optional column leaves `false` in its place, which keeps the order readable. With orders
  // and sums there are nine columns, without both there are seven.
  const columns: (Column<Perevozka> | false)[] = [
    { ...type, width: 2.5 },
    {
      key: 'number',
      title: 'Номер',
      sortBy: true,
      width: 5.25,
      cell: (item, _, settled) => (
        <div className={styles.numberAndMarks}>
          {number(item)}
          {settled && marks(item)}
        </div>
      ),
    },
    options.hasOrders && {
      key: 'order',
      title: 'Номер заявки заказчика',
      width: 6.4,
      grow: 0,
      cell: (item) => {
        // The text is tested after conversion, so an order that converts to an empty text shows a
        // dash. The title holds the full text for when the cell cuts it.
        const order = asText(item.Order);
        return order ? (
          <div className={styles.cut} title={order}>
            {order}
          </div>
        ) : (
          '—'
        );
      },
    },
    {
      key: 'datePrih',
      title: 'Дата прихода',
      sortBy: true,
      width: 7,
      grow: 0,
      cell: (item) => <DateWithWeekday value={item.DatePrih} />,
    },
    {
      key: 'planDate',
      title: 'Плановая дата прибытия на терминал',
      sortBy: true,
      width: 9.5,
      grow: 0,
      cell: planned,
    },
    {
      key: 'route',
      title: 'Маршрут',
      width: 6,
      grow: 0,
      cell: (item, _, settled) => settled && <RouteLabelBadge route={cargoRouteLabel(item)} />,
    },
    places,
    {
      key: 'pw',
      title: 'Плат. вес',
      sortBy: true,
      figures: true,
      width: 4.75,
      grow: 0,
      cell: (item) => wholeOrDash(item.PW, 'кг'),
    },
    showSums && {
      key: 'sum',
      title: 'Сумма',
      sortBy: true,
      figures: true,
      width: 7,
      grow: 0,
      cell: (item) => <strong>{roublesOrDash(item.Sum)}</strong>,
    },
  ];
  // Must run before the list leaves: it drops the `false` entries and narrows the type to real
  // columns.
  return columns.filter((column) => column !== false);
}

interface CustomerColumnsOptions {
  labelOf: (customer: string) => string;
  isMobile: boolean;
  showSums: boolean;
}

/** One line for each customer. */
export function customerColumns({ isMobile, showSums, labelOf }: CustomerColumnsOptions): Column<CargoCustomerGroup>[] {
  const amount = { sortBy: true, figures: true } as const;
  const columns: Column<CargoCustomerGroup>[] = [
    {
      key: 'customer',
      title: 'Заказчик',
      sortBy: true,
      width: isMobile ? 9 : 16,
      // The group knows its customer by the raw value; the label is looked up at render time and
      // used for both the text and its title.
      cell: ({ customer }) => {
        const name = labelOf(customer);
        return (
          <div className={styles.cut} title={name}>
            {name}
          </div>
        );
      },
    },
    {
      ...amount,
      key: 'sum',
      title: 'Сумма',
      width: 7,
      cell: ({ sum }) => <strong>{formatRub(sum, true)}</strong>,
    },
    { ...amount, key: 'mest', title: 'Мест', width: 4, only: 'wide', cell: ({ mest }) => formatWhole(mest) },
    {
      ...amount,
      key: 'pw',
      title: 'Плат. вес',
      short: 'Пл. в.',
      width: isMobile ? 3.5 : 6,
      // The unit is dropped on phones, where this column is 3.5 wide instead of 6.
      cell: ({ pw }) => formatWhole(pw, isMobile ? '' : 'кг'),
    },
    { ...amount, key: 'w', title: 'Вес', width: 6, only: 'wide', cell: ({ w }) => formatWhole(w, 'кг') },
    { ...amount, key: 'vol', title: 'Объём', width: 5, only: 'wide', cell: ({ vol }) => formatWhole(vol, 'м³') },
    {
      ...amount,
      key: 'count',
      title: 'Перевозок',
      short: 'Пер.',
      width: isMobile ? 3 : 5.5,
      cell: ({ count }) => formatWhole(count),
    },
  ];
  // Removes the sum by its key, so renaming that key would show money to those who may not see it.
  // Seven columns become six.
  return columns.filter(({ key }) => showSums || key !== 'sum');
}
