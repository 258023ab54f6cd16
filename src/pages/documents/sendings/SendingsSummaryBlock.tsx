import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useId } from 'react';
import { formatRub } from '@/lib/format/money';
import { formatRoundedNumber, type VehicleGroup } from '@/lib/sendings/sendingModel';
import { FormError } from '@/ui/FormError';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './sendings.module.css';
import type { SendingsPage } from './useSendingsPage';

/** The totals of what is in view, for people with analytics; and why a ferry could not be saved. */
export function SendingsSummaryBlock(page: SendingsPage) {
  const { hasAnalytics, showSums, sendingsRepeatedVehicleTotals: vehicles, sendingsFerryActionError } = page;
  return (
    <>
      {sendingsFerryActionError && (
        <div>
          <FormError>{sendingsFerryActionError}</FormError>
          {sendingsFerryActionError.includes('миграц') && (
            <p className={styles.message}>
              Выполните миграции 049_ferries.sql и 050_sendings_ferry.sql на БД (Vercel Postgres или подключение через
              psql).
            </p>
          )}
        </div>
      )}
      {hasAnalytics && vehicles.length > 0 && (
        <section className={styles.vehicles} aria-label="Итого по транспортным средствам">
          <h2>Итого по транспортным средствам</h2>
          <DataTable
            label="Итого по транспортным средствам"
            columns={showSums ? withSums(page) : vehicleColumns(page)}
            rows={vehicles}
            keyOf={vehicleOf}
            box="16rem"
            totals="below"
            narrow="columns"
          />
        </section>
      )}
      {hasAnalytics && page.sendingRowsSorted.length > 0 && <SelectionTotals {...page} />}
    </>
  );
}

const vehicleOf = ({ vehicle }: VehicleGroup) => vehicle;
const roubles = (amount: number) => formatRub(amount, true);

function vehicleColumns({ sendingsVehicleGrandTotals: all }: SendingsPage): Column<VehicleGroup>[] {
  return [
    { key: 'vehicle', title: 'ТС', width: 10, cell: vehicleOf, total: 'Всего' },
    {
      key: 'count',
      title: 'Отправок',
      width: 5,
      figures: true,
      cell: ({ sendingsCount }) => sendingsCount,
      total: all.sendingsCount,
    },
    {
      key: 'paidWeight',
      title: 'Плат. вес',
      width: 6,
      figures: true,
      cell: ({ paidWeight }) => formatRoundedNumber(paidWeight),
      total: formatRoundedNumber(all.paidWeight),
    },
  ];
}

function withSums(page: SendingsPage): Column<VehicleGroup>[] {
  const { cost, declaredCost } = page.sendingsVehicleGrandTotals;
  return [
    ...vehicleColumns(page),
    {
      key: 'cost',
      title: 'Стоимость',
      hint: 'Сумма за перевозку',
      width: 7,
      figures: true,
      cell: (group) => roubles(group.cost),
      total: roubles(cost),
    },
    {
      key: 'declaredCost',
      title: 'Объявл. стоимость',
      width: 8,
      figures: true,
      cell: (group) => roubles(group.declaredCost),
      total: roubles(declaredCost),
    },
  ];
}

function SelectionTotals(page: SendingsPage) {
  const { sendingsTableTotals: totals, showSums, sendingsSummaryCollapsed, setSendingsSummaryCollapsed } = page;
  const figuresId = useId();
  const Chevron = sendingsSummaryCollapsed ? IconChevronDown : IconChevronUp;
  return (
    <div className={styles.totals}>
      <button
        type="button"
        aria-expanded={!sendingsSummaryCollapsed}
        aria-controls={figuresId}
        aria-label={sendingsSummaryCollapsed ? 'Развернуть итоги отправок' : 'Свернуть итоги отправок'}
        onClick={() => setSendingsSummaryCollapsed(!sendingsSummaryCollapsed)}
      >
        Итого по выборке
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      <div id={figuresId} className={styles.tiles} hidden={sendingsSummaryCollapsed}>
        {showSums && <StatTile label="Стоимость" value={roubles(totals.cost)} />}
        <StatTile label="Отправок" value={totals.sendingsCount} />
        <StatTile label="Плат. вес" value={formatRoundedNumber(totals.paidWeight)} />
        {showSums && <StatTile label="Объявл. стоимость" value={roubles(totals.declaredCost)} />}
      </div>
    </div>
  );
}
