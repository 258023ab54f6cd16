/*
 * Shows the trips of one vehicle-day as a table with a totals row. The columns are built from the
 * day's totals, because each column carries its own total, and both are rebuilt only when the
 * day's data changes.
 */
import { useMemo } from 'react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { formatShortDateTime } from '@/lib/dates/format';
import { formatWhole } from '@/lib/format/numbers';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { hasTime, type LastMileTrip, type LastMileVehicleDay, type TripTotals } from './lastMileReport';

/** The day's totals stand below the figures. */
function columnsWith(totals: TripTotals): Column<LastMileTrip>[] {
  return [
    {
      key: 'number',
      title: '№ перевозки',
      cell: ({ cargoNumber }) => <strong>{formatCargoNumber(cargoNumber)}</strong>,
      width: 7,
      total: 'Итого за день',
    },
    { key: 'receiver', title: 'Получатель', cell: ({ receiver }) => receiver, width: 11 },
    { key: 'scheduled', title: 'Запланирована', cell: ({ scheduledAt }) => writtenTime(scheduledAt), width: 9.75 },
    { key: 'delivered', title: 'Доставлена', cell: ({ deliveredAt }) => writtenTime(deliveredAt), width: 9.75 },
    figures('pw', 'PW, кг', formatWhole),
    figures('weight', 'Вес, кг', formatWhole),
    figures('volume', 'Объём, м³', (volume) => volume.toFixed(3), 5.25),
    figures('places', 'Мест', formatWhole),
  ];

  // One key names both the trip's field and its total, so the two share a format and cannot drift
  // apart: a volume of 0.25 reads "0.250" in either place.
  function figures(
    key: 'pw' | 'weight' | 'volume' | 'places',
    title: string,
    format: (value: number) => string,
    width = 4.75,
  ): Column<LastMileTrip> {
    return { key, title, cell: (trip) => format(trip[key]), total: format(totals[key]), width, figures: true };
  }
}

/** As the accounting system has written it, without a zone; without the time where only the date is known. */
function writtenTime(iso: string | null): string {
  // Cutting at 19 drops the "Z", so "2026-03-05T09:05:00.000Z" stays 09:05 in any browser zone.
  // Midnight is cut at 10 and leaves the date alone. For null the optional call skips its
  // arguments, so `hasTime` never sees it.
  return formatShortDateTime(iso?.slice(0, hasTime(iso) ? 19 : 10), { seconds: true });
}

/** What was brought on a vehicle's day. */
export function LastMileTripsTable({ day: { trips, totals } }: { day: LastMileVehicleDay }) {
  const columns = useMemo(() => columnsWith(totals), [totals]);
  // Cargo numbers may repeat, since trips without one all hold the same dash, so they cannot serve
  // as row keys by themselves.
  const keyOf = useMemo(() => uniqueKeys(trips, ({ cargoNumber }) => cargoNumber), [trips]);
  return <DataTable label="Ходки за день" columns={columns} rows={trips} keyOf={keyOf} box="50vh" totals="below" />;
}
