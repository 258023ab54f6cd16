/*
 * Lists the shipments of a timeline report and opens one at a time to its details. The open row is
 * remembered by cargo number, in state that lasts as long as the table is mounted; the page resets
 * it by giving the table a new key.
 */
import { useMemo, useState } from 'react';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { Column } from '@/ui/tables/columns';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import type { CargoTimelineRow } from '../analyticsApi';
import { CargoTimelineDetails, GapHours } from './CargoTimelineDetails';

/**
 * Wording for the known values of timelineSource; anything else, an empty text included, is shown
 * as partial.
 */
const SOURCES: Record<string, string> = { embedded: 'кэш', fetched: '1С' };
/**
 * The number identifies a row both for rendering and for opening, so rows that shared one would
 * open together.
 */
const keyOf = ({ cargoNumber }: CargoTimelineRow) => cargoNumber;

const COLUMNS: Column<CargoTimelineRow>[] = [
  { key: 'number', title: '№ перевозки', width: 8.5, cell: ({ cargoNumber }) => <strong>{cargoNumber || '—'}</strong> },
  { key: 'customer', title: 'Заказчик', width: 11, cell: ({ customer }) => customer },
  { key: 'route', title: 'Маршрут', width: 7, cell: ({ route }) => route },
  {
    key: 'datePrih',
    title: 'Приём',
    width: 7.5,
    // An empty date is caught here, so DateWithWeekday is given only a filled value.
    cell: ({ datePrih }) => (datePrih ? <DateWithWeekday value={datePrih} /> : '—'),
  },
  {
    key: 'loading',
    title: 'Получена → ТС',
    width: 7.5,
    cell: (row) => <GapHours hours={row.loadingGapHours} overdue={row.loadingOverdue} />,
  },
  {
    key: 'delivery',
    title: 'Прибыла → Доставлена',
    width: 8,
    cell: (row) => <GapHours hours={row.deliveryGapHours} overdue={row.deliveryOverdue} />,
  },
  {
    key: 'source',
    title: 'Источник',
    width: 5.5,
    cell: ({ timelineSource }) => SOURCES[timelineSource] ?? 'частично',
  },
];

/** A row opens to the shipment's whole timeline. */
export function CargoTimelineTable({ rows }: { rows: readonly CargoTimelineRow[] }) {
  // A single key, not a set: opening another row closes the one before, and null means that all
  // are closed.
  const [openKey, setOpenKey] = useState<string | null>(null);
  // The empty dependency list keeps one function for the life of the table, so toggling a row does
  // not hand GroupedTable a new content prop. It must not start using props or state without
  // naming them there.
  const content = useMemo(() => (row: CargoTimelineRow) => <CargoTimelineDetails row={row} />, []);
  return (
    <GroupedTable
      label="Таймлайн перевозок"
      columns={COLUMNS}
      rows={rows}
      keyOf={keyOf}
      openKey={openKey}
      onToggle={(key) => setOpenKey(key === openKey ? null : key)}
      content={content}
    />
  );
}
