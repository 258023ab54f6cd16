/*
 * Shows the rows of an order as one captioned table, chosen by what the order holds:
 * `fivepostRows` come first, `legacyRows` stand in when there are none, and without either nothing
 * is drawn. The column sets are constants at the end of the module. `useShownColumns` takes the
 * money columns out on request and hands `DataTable` a steady array.
 */
import { type ReactNode, useMemo } from 'react';
import { formatOptionalNumber, summarizeJournalGoods } from '@/lib/orders/journalRows';
import type { FivepostRow, UpdPlace } from '@/lib/orders/orderRows';
import type { Column } from '../tables/columns';
import { DataTable } from '../tables/DataTable';
import styles from './orders.module.css';

/**
 * The two kinds of rows are never mixed: a single entry in `fivepostRows` is enough to keep all
 * `legacyRows` off the screen.
 */
interface OrderJournalTableProps {
  fivepostRows: readonly FivepostRow[];
  /** Shown when there are no `fivepostRows`. */
  legacyRows: readonly UpdPlace[];
  /** The order is being written: nothing travels yet. */
  withoutCargo?: boolean;
  /**
   * False takes out the price and sum columns, whichever table is shown.
   */
  showSums?: boolean;
}

/** Scrolls by itself: an order may have thousands of rows, and the page goes on below. */
const BOX = '55vh';

/** What an order's workbook held. */
export function OrderJournalTable(props: OrderJournalTableProps) {
  const { fivepostRows, legacyRows, withoutCargo = false, showSums = true } = props;
  // Both sets are prepared before the first return, though only one is used: hooks have to run in
  // the same order with each draw, also when the rows change from one kind to the other.
  const fivepostColumns = useShownColumns(FIVEPOST_COLUMNS, showSums);
  const placeColumns = useShownColumns(withoutCargo ? PLACE_COLUMNS : JOURNAL_PLACE_COLUMNS, showSums);
  if (fivepostRows.length > 0) {
    // Serves as the visible caption and as the table's label: 12 rows give "5 POST (12 строк)".
    const title = `5 POST (${fivepostRows.length} строк)`;
    return (
      <Titled title={title}>
        <DataTable label={title} columns={fivepostColumns} rows={fivepostRows} keyOf={lineOf} box={BOX} />
      </Titled>
    );
  }
  // Without rows of either kind not even a caption is left.
  if (legacyRows.length === 0) return null;
  const title = `Табличная часть (${legacyRows.length} мест)`;
  return (
    <Titled title={title}>
      <DataTable label={title} columns={placeColumns} rows={legacyRows} keyOf={placeOf} box={BOX} />
    </Titled>
  );
}

/** The same ones as long as nothing changes: else every row would be drawn anew with its order. */
function useShownColumns<Row>(columns: readonly Column<Row>[], showSums: boolean) {
  // Money columns are known by the keys 'price' and 'sum' alone. One added under another key would
  // stay visible with `showSums` false. `filter` makes a new array each time, hence the memo; it
  // holds because the column sets passed in are module constants.
  return useMemo(
    () => (showSums ? columns : columns.filter(({ key }) => key !== 'price' && key !== 'sum')),
    [columns, showSums],
  );
}

function Titled({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className={styles.rows}>
      <p className={styles.caption}>{title}</p>
      {children}
    </div>
  );
}

/**
 * Stands outside the component, so that the table gets the same function with each draw. Two rows
 * with one `lineNo` would share a key.
 */
const lineOf = ({ lineNo }: FivepostRow) => String(lineNo);
const placeOf = ({ n }: UpdPlace) => String(n);

/**
 * Texts fall back with `||`, so an empty one becomes a dash too. Numbers use `??`: a cost or
 * weight of 0 is shown as 0, and only a missing one becomes a dash.
 */
const FIVEPOST_COLUMNS: readonly Column<FivepostRow>[] = [
  { key: 'line', title: '#', width: 3, grow: 0, cell: ({ lineNo }) => lineNo },
  { key: 'client', title: 'Заказ клиента', width: 8, cell: ({ clientOrderNo }) => clientOrderNo || '—' },
  { key: 'partner', title: 'Заказ партнёра', width: 8, cell: ({ partnerOrderNo }) => partnerOrderNo || '—' },
  { key: 'unit', title: 'ШК ТЕ', width: 10, cell: ({ teBarcode }) => teBarcode || '—' },
  { key: 'places', title: 'Мест', width: 4, figures: true, cell: ({ placesCount }) => placesCount },
  { key: 'omni', title: 'ШК OMNI', width: 10, cell: ({ omniBarcode }) => omniBarcode || '—' },
  { key: 'name', title: 'Наименование', width: 14, cell: ({ itemName }) => itemName || '—' },
  { key: 'nameRu', title: 'RU', width: 14, cell: ({ itemNameRu }) => itemNameRu || '—' },
  { key: 'price', title: 'Цена', width: 5, figures: true, cell: ({ unitCost }) => unitCost ?? '—' },
  { key: 'sum', title: 'Сумма', width: 5, figures: true, cell: ({ totalCost }) => totalCost ?? '—' },
  { key: 'weight', title: 'Вес', width: 5, figures: true, cell: ({ weightG }) => weightG ?? '—' },
  {
    key: 'size',
    title: 'Д×Ш×В',
    width: 8,
    // Each side falls back by itself, so the order of the three stays readable: 300, null and 150
    // give "300×—×150".
    cell: ({ lengthMm, widthMm, heightMm }) => [lengthMm, widthMm, heightMm].map((side) => side ?? '—').join('×'),
  },
];

/**
 * Also the base of `JOURNAL_PLACE_COLUMNS`: a column added or changed here appears in both tables.
 */
const PLACE_COLUMNS: readonly Column<UpdPlace>[] = [
  { key: 'n', title: 'N', width: 3, grow: 0, cell: ({ n }) => n },
  {
    key: 'id',
    title: 'ИД отправления',
    width: 9,
    cell: ({ idOtpravleniya }) => <span className={styles.code}>{idOtpravleniya || '—'}</span>,
  },
  { key: 'name', title: 'Наименование', width: 12, cell: (place) => summarizeJournalGoods(place).name },
  {
    key: 'quantity',
    title: 'Кол-во, шт',
    width: 6,
    figures: true,
    cell: (place) => formatOptionalNumber(summarizeJournalGoods(place).quantity, 3),
  },
  {
    key: 'price',
    title: 'Цена, ₽',
    width: 6,
    figures: true,
    cell: (place) => formatOptionalNumber(summarizeJournalGoods(place).price),
  },
  {
    key: 'sum',
    title: 'Сумма, ₽',
    width: 7,
    figures: true,
    cell: (place) => formatOptionalNumber(summarizeJournalGoods(place).sum),
  },
];

/**
 * Used unless `withoutCargo` is set. The price and sum columns keep their keys through the spread,
 * so `showSums` works here as well.
 */
const JOURNAL_PLACE_COLUMNS: readonly Column<UpdPlace>[] = [
  ...PLACE_COLUMNS,
  { key: 'cargo', title: 'Перевозка', width: 6.75, cell: ({ perevozka }) => perevozka || '—' },
];
