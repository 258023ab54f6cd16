import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useId } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { formatRub } from '@/lib/format/money';
import { formatRoundedNumber, type SendingsTotals } from '@/lib/sendings/sendingModel';
import { FormError } from '@/ui/forms/FormError';
import { StatTile } from '@/ui/StatTile';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import type { VehicleGroup } from './sendingFigures';
import styles from './sendings.module.css';
import type { SendingsPage } from './useSendingsPage';

interface SendingsSummaryBlockProps
  extends Pick<
    SendingsPage,
    | 'hasAnalytics'
    | 'showSums'
    | 'perevozkiKnown'
    | 'sendingsFerryActionError'
    | 'sendingsRepeatedVehicleTotals'
    | 'sendingsVehicleGrandTotals'
    | 'sendingsTableTotals'
    | 'sendingsSummaryCollapsed'
    | 'setSendingsSummaryCollapsed'
  > {}

/** The totals of what is in view, for people with analytics; and why a ferry could not be saved. */
export function SendingsSummaryBlock(props: SendingsSummaryBlockProps) {
  const { hasAnalytics, showSums, sendingsFerryActionError, sendingsSummaryCollapsed: isCollapsed } = props;
  const isMobile = useIsMobile();
  // Without the shipments a sum of costs would lack most of them.
  const costText = props.perevozkiKnown ? roubles : () => '—';
  const totals = hasAnalytics && (
    <SelectionTotals
      totals={props.sendingsTableTotals}
      showSums={showSums}
      costText={costText}
      isCollapsed={isCollapsed}
      setIsCollapsed={props.setSendingsSummaryCollapsed}
    />
  );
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
      {hasAnalytics && !(isMobile && isCollapsed) && (
        <VehicleTotals
          vehicles={props.sendingsRepeatedVehicleTotals}
          all={props.sendingsVehicleGrandTotals}
          showSums={showSums}
          costText={costText}
        />
      )}
      {!isMobile && totals}
    </>
  );
}

interface TotalsProps {
  showSums: boolean;
  costText: (cost: number) => string;
}

interface VehicleTotalsProps extends TotalsProps {
  vehicles: readonly VehicleGroup[];
  all: SendingsTotals;
}

function VehicleTotals({ vehicles, all, showSums, costText }: VehicleTotalsProps) {
  if (vehicles.length === 0) return null;
  return (
    <section className={styles.vehicles} aria-label="Итого по транспортным средствам">
      <h2>Итого по транспортным средствам</h2>
      <DataTable
        label="Итого по транспортным средствам"
        columns={[...vehicleColumns(all), ...(showSums ? sumColumns(all, costText) : [])]}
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

function vehicleColumns(all: SendingsTotals): Column<VehicleGroup>[] {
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

function sumColumns(all: SendingsTotals, costText: TotalsProps['costText']): Column<VehicleGroup>[] {
  return [
    {
      key: 'cost',
      title: 'Стоимость',
      hint: 'Сумма за перевозку',
      width: 7,
      figures: true,
      cell: ({ cost }) => costText(cost),
      total: costText(all.cost),
    },
    {
      key: 'declaredCost',
      title: 'Объявл. стоимость',
      width: 8,
      figures: true,
      cell: ({ declaredCost }) => roubles(declaredCost),
      total: roubles(all.declaredCost),
    },
  ];
}

interface SelectionTotalsProps extends TotalsProps {
  totals: SendingsTotals;
  isCollapsed: boolean;
  setIsCollapsed: (isCollapsed: boolean) => void;
}

function SelectionTotals({ totals, showSums, costText, isCollapsed, setIsCollapsed }: SelectionTotalsProps) {
  const figuresId = useId();
  const Chevron = isCollapsed ? IconChevronDown : IconChevronUp;
  return (
    <div className={styles.totals}>
      <button
        type="button"
        aria-expanded={!isCollapsed}
        aria-controls={figuresId}
        aria-label={isCollapsed ? 'Развернуть итоги отправок' : 'Свернуть итоги отправок'}
        onClick={() => setIsCollapsed(!isCollapsed)}
      >
        Итого по выборке
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      <div id={figuresId} className={styles.tiles} hidden={isCollapsed}>
        {showSums && <StatTile label="Стоимость" value={costText(totals.cost)} />}
        <StatTile label="Отправок" value={totals.sendingsCount} />
        <StatTile label="Плат. вес" value={formatRoundedNumber(totals.paidWeight)} />
        {showSums && <StatTile label="Объявл. стоимость" value={roubles(totals.declaredCost)} />}
      </div>
    </div>
  );
}
