/*
 * Shows the summary rows in a sortable table, one column for each entry of WB_SUMMARY_COLUMNS.
 * Most values are formatted as text, while the shipment number and the parcel status have cell
 * components of their own. Sorting is not done here: a press sends the new order to the section,
 * and the rows come back through props, possibly merged by the parent.
 */
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { asText, type WireRecord } from '@/lib/wire/record';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { WbParcelStatusCell, WbShipmentNumberCell } from './parcel/WbParcelStatusCell';
import type { WbSection } from './useWbSection';
import { isWbFigure, WB_SUMMARY_COLUMNS, WB_SUMMARY_SORT_KEYS } from './wbColumns';
import { formatWbSummaryCell } from './wbFormat';

/**
 * Columns without an entry get a width of 8.
 */
const WIDTHS: Record<string, number> = {
  lineNumber: 4,
  shk: 9,
  inboundBoxShk: 9,
  claimRowNumber: 11,
  claimPriceRub: 9.5,
  inboundRowNumber: 10.5,
  inboundTitle: 16,
  status1c: 19,
};

/** The claims with what became of each parcel. */
export function WbSummaryTable({ section, rows }: { section: WbSection; rows: readonly WireRecord[] }) {
  const { isAdmin, view, change } = section;
  const { page, pageSize, summarySort } = view;
  // A row is named by its shk, or by inboundShk where that is empty.
  const keyOf = useMemo(() => uniqueKeys(rows, (row) => asText(row.shk) || asText(row.inboundShk)), [rows]);
  const columns = useMemo((): readonly Column<WireRecord>[] => {
    const before = (page - 1) * pageSize;
    const cell = (key: string) => (row: WireRecord, index: number) => {
      if (key === 'lineNumber') return before + index + 1;
      if (key === 'lvPerevozkaNasha') return <WbShipmentNumberCell row={row} />;
      // The key names a place, not a parcel: the second row of page 2 is "2-1" whatever stands
      // there.
      if (key === 'status1c') return <WbParcelStatusCell row={row} rowKey={`${page}-${index}`} />;
      return formatWbSummaryCell(key, row);
    };
    // The isReturned column is kept for admins.
    return WB_SUMMARY_COLUMNS.filter(([key]) => isAdmin || key !== 'isReturned').map(([key, title]) => ({
      key,
      title,
      width: WIDTHS[key] ?? 8,
      figures: isWbFigure(key),
      sortBy: WB_SUMMARY_SORT_KEYS.has(key) || undefined,
      cell: cell(key),
    }));
  }, [page, pageSize, isAdmin]);
  const press = (column: string) => {
    // The first press on a column sorts ascending, the second descending, the third ascending
    // again. With no sorting yet, summarySort is null and the result is ascending.
    const turns = summarySort?.column === column && summarySort.order === 'asc';
    change({ summarySort: { column, order: turns ? 'desc' : 'asc' } });
  };
  return (
    <DataTable
      label="Сводная"
      columns={columns}
      rows={rows}
      keyOf={keyOf}
      sort={{ column: summarySort?.column ?? null, order: summarySort?.order ?? 'asc', press }}
      box="max(24rem, 70vh)"
    />
  );
}
