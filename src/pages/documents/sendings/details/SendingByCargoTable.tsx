/*
 * Shows a sending's parcels summed up by shipment. The rows are built and sorted again at each
 * render, while the columns are kept until something they use changes.
 */
import { useMemo } from 'react';
import { DataTable } from '@/ui/tables/DataTable';
import type { SendingDetailsState } from '../useSendingDetails';
import { cargoColumns, measureColumns, partyColumn, plannedArrivalColumn, positionColumn } from './detailColumns';
import { buildSendingCargoRows, type DetailSource, type SendingCargoRow, sortDetailRows } from './detailRows';

interface SendingByCargoTableProps {
  source: DetailSource;
  sort: SendingDetailsState['sendingsSummarySort'];
  showSums: boolean;
  openCargo: (number: string) => void;
}

/**
 * Unique within the table, because grouping yields each cargo text once, "—" included.
 */
const keyOf = ({ cargo }: SendingCargoRow) => cargo;

/** One line for each shipment. */
export function SendingByCargoTable({ source, sort, showSums, openCargo }: SendingByCargoTableProps) {
  const { parcels, cargoSumByNumber, plannedArrivalDate } = source;
  // With no column chosen the lines go by index, the order in which the shipments first come up
  // among the parcels.
  const rows = sortDetailRows(buildSendingCargoRows(source), sort.column ?? 'index', sort.order);
  // Depends on single fields of the source, since the panel makes a new source object at each
  // render and the memo would otherwise never hold.
  const columns = useMemo(
    () => [
      positionColumn,
      ...cargoColumns(openCargo),
      ...measureColumns(showSums, { parcels, cargoSumByNumber }),
      partyColumn('Заказчик'),
      plannedArrivalColumn(plannedArrivalDate),
    ],
    [openCargo, showSums, parcels, cargoSumByNumber, plannedArrivalDate],
  );
  return (
    <DataTable
      label="Перевозки отправки"
      columns={columns}
      rows={rows}
      keyOf={keyOf}
      sort={sort}
      sortHint="Сортировка"
      totals="below"
      box="26rem"
    />
  );
}
