/*
 * Shows the lines of an opened row in the columns of the current tab. The lines come from the
 * section's store by row, and the component itself loads nothing; it only asks for a retry after
 * an error. The filters have already narrowed the lines when they were requested, so here the
 * search text serves for highlighting inventory lines and for the note above the table. Columns
 * and keys are memoized, so a render with the same tab, search and items reuses them.
 */
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { asText, type WireRecord } from '@/lib/wire/record';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from '../marketplace.module.css';
import type { WbSection } from '../useWbSection';
import { isWbFigure, WB_CLAIM_LINE_COLUMNS, WB_INBOUND_LINE_COLUMNS, WB_RETURNED_MATCH_COLUMNS } from '../wbColumns';
import { formatWbCell, formatWbReturnedMatchCell, wbClaimCells, wbClaimLineBarcode, wbColumnValue } from '../wbFormat';
import type { WbFilters } from '../wbTabs';
import { wbRowMatchesSearch } from './lineRules';

/**
 * Widths by column key; inventory columns not listed get 8 and returned ones 9.
 */
const WIDTHS: Record<string, number> = { lineNumber: 4, shk: 9, boxShk: 9, description: 16, inboundTitle: 18 };

/**
 * Built per search because the cells close over it; the other two tabs have fixed columns.
 */
const inventoryColumns = (search: string): readonly Column<WireRecord>[] =>
  WB_INBOUND_LINE_COLUMNS.map(([key, title]) => ({
    key,
    title,
    width: WIDTHS[key] ?? 8,
    figures: isWbFigure(key),
    // The match is tested on the whole line, not the cell, so every cell of a matching line is
    // marked, including its number. That number is the place in the list plus one, not the line's
    // own field.
    cell: (line, index) => {
      const text = key === 'lineNumber' ? String(index + 1) : formatWbCell(key, line[key]);
      return search && wbRowMatchesSearch(line, search) ? <mark>{text}</mark> : text;
    },
  }));

const RETURNED_COLUMNS: readonly Column<WireRecord>[] = WB_RETURNED_MATCH_COLUMNS.map(([key, title]) => ({
  key,
  title,
  width: WIDTHS[key] ?? 9,
  figures: isWbFigure(key),
  cell: (line) => formatWbReturnedMatchCell(key, line[key]),
}));

/**
 * Number and barcode are worked out here; the remaining columns look their value up among the
 * line's cells by a list of possible headings.
 */
const CLAIM_COLUMNS: readonly Column<WireRecord>[] = [
  { key: 'lineNumber', title: '№', width: 4, figures: true, cell: (_line, index) => index + 1 },
  { key: 'shk', title: 'ШК', width: 9, cell: (line) => wbClaimLineBarcode(line) || '—' },
  ...WB_CLAIM_LINE_COLUMNS.map(([title, headings]) => ({
    key: title,
    title,
    width: title === 'Комментарий' ? 16 : 8,
    cell: (line: WireRecord) => wbColumnValue(wbClaimCells(line), headings),
  })),
];

const EMPTY = {
  inbound: 'Нет строк по этой ведомости',
  returned: 'Нет строк в этой группе',
  claims: 'Нет строк (проверьте фильтры)',
  summary: '',
};

/** What the filters above have to do with the lines. */
function linesNote(tab: string, { dateFrom, dateTo, boxId, q, inventoryNumber }: WbFilters): string | null {
  // The box number goes before the general search, in the same order as the highlighting below.
  const search = boxId.trim() || q.trim();
  if (tab === 'inbound') {
    if (search) return 'Строки с учётом фильтров над таблицей; подсвечены совпадения с полем «Номер короба» / «Поиск».';
    // Dates alone bring no note for an inventory, unlike for a returned group.
    return inventoryNumber.trim() ? 'Строки с учётом фильтров над таблицей (номер описи, короб, даты, поиск).' : null;
  }
  if (tab !== 'returned') return null;
  return search || dateFrom || dateTo
    ? 'Строки группы с учётом фильтров (даты, короб, поиск). Сопоставление с «Описью» по коробу, ШК, баркоду или стикеру.'
    : 'Строка ищется в «Описи» по номеру короба, ШК, баркоду или стикеру.';
}

/** The lines of the open row. */
export function WbLinesTable({ section, row }: { section: WbSection; row: WireRecord }) {
  const { tab, filters } = section.view;
  const { items, error } = section.lines.linesOf(row);
  // Must be in lower case: wbRowMatchesSearch lowers the line's text but takes the search as
  // given.
  const search = (filters.boxId.trim() || filters.q.trim()).toLowerCase();
  const columns = useMemo(
    () => (tab === 'inbound' ? inventoryColumns(search) : tab === 'claims' ? CLAIM_COLUMNS : RETURNED_COLUMNS),
    [tab, search],
  );
  // Built from barcode and box through uniqueKeys, once per list of items.
  const keyOf = useMemo(() => uniqueKeys(items ?? [], (line) => `${asText(line.shk)} ${asText(line.boxId)}`), [items]);
  const note = linesNote(tab, filters);

  // Checked before the items: a failed load has an error and no items, so the other order would
  // show the spinner for good. A retry drops the error, and the spinner comes back until the
  // answer arrives.
  if (error) {
    return (
      <div className={styles.lines}>
        <InlineErrorAlert message={error} retryText="Повторить" onRetry={() => section.lines.retry(row)} />
      </div>
    );
  }
  // No items means still loading; an empty list is an answer and gets the tab's own text.
  if (!items) return <Spinner height="small" label="Загрузка строк..." />;
  if (items.length === 0) return <p className={styles.lines}>{EMPTY[tab]}</p>;
  return (
    <div className={styles.lines}>
      {note && <p>{note}</p>}
      <DataTable label="Строки" columns={columns} rows={items} keyOf={keyOf} box="28rem" />
    </div>
  );
}
