import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useId } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { formatRub } from '@/lib/format/money';
import { formatRoundedNumber, type VehicleGroup } from '@/lib/sendings/sendingModel';
import { FormError } from '@/ui/forms/FormError';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from './sendings.module.css';
import type { SendingsPage } from './useSendingsPage';

/** The totals of what is in view, for people with analytics; and why a ferry could not be saved. */
export function SendingsSummaryBlock(page: SendingsPage) {
  const { hasAnalytics, sendingsFerryActionError } = page;
  const totals = hasAnalytics && page.sendingRowsSorted.length > 0 && <SelectionTotals {...page} />;
  const isMobile = useIsMobile();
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
      {/* A phone has no room for both above the list: there one button opens all totals, below itself. */}
      {isMobile && totals}
      {hasAnalytics && !(isMobile && page.sendingsSummaryCollapsed) && <VehicleTotals {...page} />}
      {!isMobile && totals}
    </>
  );
}

function VehicleTotals(page: SendingsPage) {
  const { showSums, sendingsRepeatedVehicleTotals: vehicles } = page;
  if (vehicles.length === 0) return null;
  return (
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
  );
}

const vehicleOf = ({ vehicle }: VehicleGroup) => vehicle;
const roubles = (amount: number) => formatRub(amount, true);
/** Without the shipments a sum of costs would lack most of them. */
const costs = ({ perevozkiKnown }: SendingsPage) => (perevozkiKnown ? roubles : () => '—');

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
      cell: (group) => costs(page)(group.cost),
      total: costs(page)(cost),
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
        {showSums && <StatTile label="Стоимость" value={costs(page)(totals.cost)} />}
        <StatTile label="Отправок" value={totals.sendingsCount} />
        <StatTile label="Плат. вес" value={formatRoundedNumber(totals.paidWeight)} />
        {showSums && <StatTile label="Объявл. стоимость" value={roubles(totals.declaredCost)} />}
      </div>
    </div>
  );
}
