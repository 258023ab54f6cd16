/*
 * Builds the columns of the table of sendings and the cells they are drawn with. The full set is
 * made first, with selection, paid weight and sums added only where the options allow them; the
 * narrow set is then derived from it by overriding columns by their key. Cells take what they show
 * from the sending itself, from its totals or from the runtime's getters, and keep no state of
 * their own. The selection lives in the page's actions as a set of row keys, which the box in the
 * head and the boxes in the rows both read and replace.
 */
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { CARGO_STATUS_FILTER_LABELS } from '@/lib/cargo/cargoStatus';
import { isoDate } from '@/lib/dates/calendar';
import { formatRub } from '@/lib/format/money';
import { formatRoundedNumber, sendingVehicle } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { CargoStatusBadge, RouteLabelBadge } from '@/ui/cargo/badges';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { Column, SortedByScreen } from '@/ui/tables/columns';
import { PlanDateProgress } from './planDates/PlanDateProgress';
import { RowCheckBox, withKey } from './RowCheckBox';
import { type SendingMark, SendingMarks } from './SendingMarks';
import { formatTenths } from './sendingFigures';
import { sendingComment, sendingDate, sendingKind, sendingNumber, sendingRoute } from './sendingRows';
import type { SendingGetters } from './sendingRules';
import styles from './sendings.module.css';
import type { SendingColumn } from './sendingTable';
import type { SendingsPage } from './useSendingsPage';

interface SelectionProps extends Pick<SendingsPage, 'actions'> {
  /**
   * Has to give the same keys as the meta of the visible sendings, since selecting all stores
   * those and a single row looks itself up by this one.
   */
  keyOf: (sending: WireRecord) => string;
}

interface SendingColumnsOptions
  extends SelectionProps,
    Pick<SendingsPage, 'visibleSendingMeta' | 'sendingsRowRuntime' | 'totalsOf' | 'hasAnalytics' | 'showSums'> {
  canSelect: boolean;
  marksOf: (sending: WireRecord) => readonly SendingMark[];
}

type TableColumn = SortedByScreen<WireRecord, SendingColumn>;

/**
 * The runtime, totals and marks are caught by the cells when the columns are built, so the columns
 * have to be built anew when these change.
 */
export function sendingColumns(options: SendingColumnsOptions): TableColumn[] {
  const { sendingsRowRuntime: runtime, totalsOf, hasAnalytics, showSums, canSelect, marksOf } = options;
  // The key is limited to the columns a sending can be sorted by, so a column such as the status,
  // which is not among those built here, is written out as a plain object.
  const sorted = (key: SendingColumn, column: Omit<Column<WireRecord>, 'key' | 'sortBy'>): TableColumn => ({
    key,
    sortBy: true,
    ...column,
  });
  const money = { width: 6.5, figures: true } as const;
  return [
    ...(canSelect ? [selectColumn(options)] : []),
    sorted('date', {
      title: 'Дата',
      width: 7,
      grow: 0,
      cell: (sending) => <DateWithWeekday value={sendingDate(sending)} />,
    }),
    sorted('number', {
      title: 'Номер',
      width: 5,
      opens: true,
      cell: (sending) => formatCargoNumber(sendingNumber(sending)),
    }),
    sorted('route', {
      title: 'Маршрут',
      width: 6,
      // Until the table passes a true `settled`, the cell gives a falsy value instead of building
      // the badge. The type, status, planned arrival and selection cells wait in the same way.
      cell: (sending, _, settled) => settled && <RouteLabelBadge route={sendingRoute(sending)} />,
    }),
    sorted('type', {
      title: 'Тип',
      width: 3,
      cell: (sending, _, settled) => settled && <SendingKind sending={sending} />,
    }),
    sorted('transitHours', {
      title: 'В пути, ч',
      width: 5,
      figures: true,
      cell: (sending) => <TransitTime sending={sending} runtime={runtime} />,
    }),
    {
      key: 'status',
      title: 'Статус доставки',
      width: 7.5,
      cell: (sending, _, settled) => settled && <SendingStatus sending={sending} runtime={runtime} />,
    },
    {
      key: 'plannedArrival',
      title: 'Плановая дата прибытия на терминал',
      short: 'Прибытие, план',
      width: 7.5,
      cell: (sending, _, settled) => settled && <PlannedArrival sending={sending} runtime={runtime} />,
    },
    sorted('vehicle', {
      title: 'Транспортное средство',
      short: 'ТС',
      width: 7,
      cell: (sending) => sendingVehicle(sending) || '—',
    }),
    ...(hasAnalytics
      ? [
          sorted('paidWeight', {
            title: 'Плат. вес',
            width: 5,
            figures: true,
            cell: (sending) => formatRoundedNumber(totalsOf(sending).paidWeight),
          }),
        ]
      : []),
    ...(hasAnalytics && showSums
      ? [
          sorted('cost', {
            ...money,
            title: 'Стоимость',
            hint: 'Сумма за перевозку',
            // A cost of 0 is shown as a dash while the cargo is not known, since it may only mean
            // that nothing has been added up yet. Once the cargo is known, 0 is shown as a sum; a
            // cost above 0 is shown in either case.
            cell: (sending) => costOf(totalsOf(sending).cost, runtime.isCargoKnown),
          }),
          sorted('declaredCost', {
            ...money,
            title: 'Объявл. стоимость',
            hint: 'Объявленная стоимость товара',
            cell: (sending) => formatRub(totalsOf(sending).declaredCost, true),
          }),
        ]
      : []),
    sorted('comment', { title: 'Комментарий', width: 7, cell: (sending) => sendingComment(sending) || '—' }),
    {
      key: 'marks',
      title: 'Отметки',
      below: true,
      cell: (sending) => <SendingMarks marks={marksOf(sending)} />,
      // Without marks the cell is hidden, so no empty line is left below the row.
      cellProps: (sending) => ({ hidden: marksOf(sending).length === 0 }),
    },
  ];
}

/**
 * The same at the page's usual width: days without their year, the planned arrival below the state, and a comment in a line
 * of its own.
 */
export function narrowSendingColumns(columns: readonly TableColumn[], runtime: SendingGetters): Column<WireRecord>[] {
  // Looked up by column key. An entry for a column that was left out has no effect, and a column
  // without an entry, such as the marks, stays as it was. A property that has to go is set to
  // undefined by name, as with the sorting of the comment: leaving it out would keep the old
  // value.
  const changes: Record<string, Partial<Column<WireRecord>>> = {
    select: { width: 2 },
    date: { width: 4.25, cell: (sending) => <DateWithWeekday value={sendingDate(sending)} omitYear /> },
    number: { width: 4.5 },
    route: { width: 5.5 },
    type: { width: 1.875 },
    transitHours: { width: 3.75 },
    status: {
      title: 'Статус доставки, прибытие план',
      width: 7.5,
      // Takes in the planned arrival, whose own column is filtered out below.
      cell: (sending, _, settled) =>
        settled && (
          <>
            <SendingStatus sending={sending} runtime={runtime} />
            <div>
              <PlannedArrival sending={sending} runtime={runtime} />
            </div>
          </>
        ),
    },
    vehicle: { title: 'ТС', width: 5.25 },
    paidWeight: { width: 3.25 },
    // The first room that is left goes to nine digits.
    cost: { width: 4.75, grow: 7 },
    declaredCost: { width: 5.75, grow: 7 },
    comment: {
      below: true,
      sortBy: undefined,
      cell: (sending) => `Комментарий: ${sendingComment(sending)}`,
      // Hides the line when there is no comment, so its cell needs no dash as in the wide table.
      cellProps: (sending) => ({ hidden: !sendingComment(sending) }),
    },
  };
  // Copies each column before changing it, so the wide set can go on being used.
  return columns.filter(({ key }) => key !== 'plannedArrival').map((column) => ({ ...column, ...changes[column.key] }));
}

/** Most sendings cost what their shipments do. */
const costOf = (cost: number, isCargoKnown: boolean) => (isCargoKnown || cost > 0 ? formatRub(cost, true) : '—');

/**
 * Ticking the head replaces the selection with the keys of the visible sendings. Unticking it
 * empties the selection altogether, including keys of sendings not visible at the moment.
 */
function selectColumn({ actions, keyOf, visibleSendingMeta }: SendingColumnsOptions): TableColumn {
  const title = 'Выбрать все отправки';
  return {
    key: 'select',
    title,
    width: 2.75,
    grow: 0,
    head: (
      <RowCheckBox
        label={title}
        checked={actions.allVisibleSendingsSelected}
        onChange={(all) =>
          actions.setSelectedSendingRowKeys(new Set(all ? visibleSendingMeta.map(({ key }) => key) : []))
        }
      />
    ),
    cell: (sending, _, settled) => settled && <SelectSending sending={sending} keyOf={keyOf} actions={actions} />,
  };
}

/**
 * The box in the row writes a whole new selection made from the current one and this key. Its
 * label falls back to the key when the sending has no number, so that the boxes can still be told
 * apart.
 */
export function SelectSending({ actions, keyOf, sending }: SelectionProps & { sending: WireRecord }) {
  const { selectedSendingRowKeys: selected, setSelectedSendingRowKeys } = actions;
  const key = keyOf(sending);
  return (
    <RowCheckBox
      label={`Выбрать отправку ${sendingNumber(sending) || key}`}
      checked={selected.has(key)}
      onChange={(isIn) => setSelectedSendingRowKeys(withKey(selected, key, isIn))}
    />
  );
}

interface RuntimeCellProps {
  sending: WireRecord;
  runtime: SendingGetters;
}

export function SendingKind({ sending }: { sending: WireRecord }) {
  const kind = sendingKind(sending);
  // The icon knows two cases: a ferry, and any other kind that is not empty.
  return kind ? <TransportIcon ak={kind === 'ferry'} /> : '—';
}

const HOURS_A_DAY = 24;

/** Hours and days, in a card on one line; green when they no longer grow. */
export function TransitTime({ sending, runtime, inLine = false }: RuntimeCellProps & { inLine?: boolean }) {
  const hours = runtime.getSendingTransitHours(sending);
  // Only null means that the time is unknown; 0 hours are shown as a figure.
  if (hours === null) return '—';
  // Rounded to tenths of a day: 30 hours are 1.25 days and become 1.3.
  const days = Math.round((hours / HOURS_A_DAY) * 10) / 10;
  return (
    <span className={styles.transit} data-in-line={inLine} data-final={runtime.getSendingTransitIsFinal(sending)}>
      <b>{formatTenths(hours)} ч</b>
      {inLine && ' / '}
      <small>{formatTenths(days)} д</small>
    </span>
  );
}

export function SendingStatus({ sending, runtime }: RuntimeCellProps) {
  const status = runtime.getSendingStatusKey(sending);
  // Here "all", otherwise the filter's choice of every status, stands for a sending without a
  // status to show.
  return status === 'all' ? '—' : <CargoStatusBadge status={CARGO_STATUS_FILTER_LABELS[status]} />;
}

/**
 * The day is passed in as children, so it stays in place whatever the queue of planned dates
 * answers.
 */
export function PlannedArrival({ sending, runtime }: RuntimeCellProps) {
  return (
    <PlanDateProgress row={sending}>
      <PlannedDay date={runtime.getSendingPlannedArrivalDate(sending)} isKnown={runtime.isCargoKnown} />
    </PlanDateProgress>
  );
}

/** `isKnown` is false while the day may yet turn out. */
export function PlannedDay({ date, isKnown = true }: { date: Date | null; isKnown?: boolean }) {
  // A date is shown even while the cargo is still unknown. Without one, "нет" says that none is
  // planned and the dash that this cannot be told yet.
  if (date) return <DateWithWeekday value={isoDate(date)} />;
  return isKnown ? 'нет' : '—';
}
