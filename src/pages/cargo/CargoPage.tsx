import {
  type ComponentType,
  type RefObject,
  Suspense,
  useCallback,
  useDeferredValue,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { useCargoFavorites } from '@/lib/cargo/favorites';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useDateFilter } from '@/lib/filters/dateFilter';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { useTableMode } from '@/lib/lists/tableMode';
import { useListContext } from '@/lib/shell/listContext';
import { cargoModeSwitchMotion, useModeSwitch } from '@/ui/motion';
import { PageBody, PageHead } from '@/ui/PageHead';
import { TapSwitch } from '@/ui/TapSwitch';
import { usePageHeadHeight } from '@/ui/usePageHeadHeight';
import { CargoCardList } from './CargoCardList';
import { CargoFilterBar } from './CargoFilterBar';
import { CargoListStatus } from './CargoListStatus';
import styles from './CargoPage.module.css';
import { CargoSummaryTotals } from './CargoSummaryTotals';
import type { CargoDetailsModalProps } from './details/CargoDetailsModal';
import { SteadyReading } from './SteadyReading';
import { shareCargo } from './shareCargo';
import { CargoCustomerTable } from './tables/CargoCustomerTable';
import { useCargoFilters } from './useCargoFilters';
import { useCargoPerevozki } from './useCargoPerevozki';
import { useCargoRowSet } from './useCargoRowSet';
import { useCargoTables } from './useCargoTables';
import { useContextCargo } from './useContextCargo';
import { useFilteredCargo } from './useFilteredCargo';

export interface CargoPageProps {
  auths: AuthRecord[];
  cargoServiceSaasUi?: boolean;
  searchText?: string;
  useServiceRequest?: boolean;
  roleCustomer?: boolean;
  roleSender?: boolean;
  roleReceiver?: boolean;
  showSums?: boolean;
  onOpenClaim: (number: string) => void;
  onOpenChat?: () => void;
  onOpenInvoice: (invoice: unknown) => void;
  onOpenAct: (act: unknown) => void;
  onCustomerDetected: (name: string) => void;
  contextCargoNumber: string | null;
  onClearContextCargo: () => void;
  CargoDetailsModal: ComponentType<CargoDetailsModalProps>;
}

type ListView = 'cards' | 'grouped' | 'flat';

/** The shipments of the chosen period as cards or tables, with filters and totals. */
export function CargoPage(props: CargoPageProps) {
  const { auths, showSums = true, onOpenClaim, CargoDetailsModal } = props;
  const context = useListContext();
  const useServiceRequest = props.useServiceRequest ?? context.useServiceRequest;
  // The letter typed is drawn first, the list follows.
  const searchText = useDeferredValue(props.searchText ?? context.searchText);
  const motionEnabled = !usePrefersReducedMotion();
  const headRef = usePageHeadHeight();

  const period = useDateFilter();
  const { apiDateRange } = useDateFilterRanges(period);
  const filters = useCargoFilters();
  const source = {
    auths,
    apiDateRange,
    useServiceRequest,
    roleCustomer: props.roleCustomer ?? true,
    roleSender: props.roleSender ?? true,
    roleReceiver: props.roleReceiver ?? true,
  };
  const cargo = useCargoPerevozki({ ...source, onCustomerDetected: props.onCustomerDetected });
  const { primaryAuth, items, error, loading, mutatePerevozki } = cargo;
  const rowSet = useCargoRowSet({ ...source, items, vehicle: filters.own.vehicle, searchText });
  const { rows, vehicles, workScheduleByInn } = rowSet;
  const { filtered, totals } = useFilteredCargo({ ...rowSet, ...filters, searchText, useServiceRequest, showSums });

  // A vehicle that made no trip in the period would leave an empty list under a filter that nobody sees.
  const isVehicleGone = filters.own.vehicle !== '' && !vehicles.includes(filters.own.vehicle);
  const { change } = filters;
  useEffect(() => {
    if (isVehicleGone) change({ vehicle: '' });
  }, [isVehicleGone, change]);

  const tablePlace = useRef(0);
  // Somebody who has scrolled far and chooses anew wants to see the first shipments found.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each choice
  useLayoutEffect(() => {
    tablePlace.current = 0;
    document.querySelector('main')?.scrollTo(0, 0);
  }, [searchText, filters.sets, filters.own, apiDateRange]);

  const tableMode = useTableMode('quarn.cargo.tableMode', {
    showCustomerColumn: context.showCustomerColumn,
    effectiveServiceMode: useServiceRequest,
  });
  const table = tableMode.tableModeEffective ? (tableMode.tableModeFlatDirect ? 'flat' : 'grouped') : null;
  // Cards stay while new ones load or after a failure, tables do not.
  const isHidden = filtered.length === 0 || (table !== null && (loading || error !== null));
  const { shown, leaving } = useModeSwitch<ListView>(isHidden ? null : (table ?? 'cards'), motionEnabled);
  const tables = useCargoTables({ rows, filtered, table: shown === 'cards' ? null : shown });

  const [selected, setSelected] = useState<Perevozka | null>(null);
  const { isFavorite, toggleFavorite } = useCargoFavorites();
  const share = useCallback(
    (item: Perevozka) => shareCargo(item, { useServiceRequest, showSums }),
    [useServiceRequest, showSums],
  );
  useContextCargo({
    number: props.contextCargoNumber,
    items,
    loading,
    period,
    range: apiDateRange,
    onFound: setSelected,
    onDone: props.onClearContextCargo,
  });

  return (
    <div ref={headRef} className={styles.page}>
      <PageHead title="Грузы" aside={tableMode.canShowTableModeToggle && <TableSwitch {...tableMode} />}>
        <CargoFilterBar
          filters={filters}
          period={period}
          range={apiDateRange}
          items={items}
          vehicles={useServiceRequest ? vehicles : null}
          showSums={showSums}
        />
        <CargoSummaryTotals
          summary={items.length === 0 && (loading || error !== null) ? null : totals}
          showSums={showSums}
          useServiceRequest={useServiceRequest}
          expandedMetrics={table === 'flat'}
        />
        <p role="status" className={styles.searching}>
          {rowSet.searching && 'Поиск по штрихкоду и номенклатуре…'}
        </p>
      </PageHead>
      <PageBody>
        <SteadyReading rows={items} />
        <CargoListStatus
          loading={loading}
          error={error}
          hasItems={filtered.length > 0}
          keepsItems={shown !== null}
          onRetry={mutatePerevozki}
          onSetDateFilter={period.setDateFilter}
        />
        {shown && (
          <div key={shown} {...(motionEnabled && cargoModeSwitchMotion)} data-leaving={leaving}>
            {shown === 'cards' ? (
              <CargoCardList
                filteredItems={filtered}
                workScheduleByInn={workScheduleByInn}
                useServiceRequest={useServiceRequest}
                showSums={showSums}
                isFavorite={isFavorite}
                onToggleFavorite={toggleFavorite}
                onShare={share}
                onCreateClaim={onOpenClaim}
                onSelectCargo={setSelected}
                motionEnabled={motionEnabled}
              />
            ) : (
              <>
                <KeptPlace place={tablePlace} />
                <CargoCustomerTable
                  {...tables}
                  flatDirectItems={shown === 'flat' ? filtered : undefined}
                  workScheduleByInn={workScheduleByInn}
                  showSums={showSums}
                  onSelectCargo={setSelected}
                  motionEnabled={motionEnabled}
                />
              </>
            )}
          </div>
        )}
      </PageBody>
      {selected && primaryAuth && (
        // A boundary of its own: the section's would hide the list for a moment.
        <Suspense>
          <CargoDetailsModal
            item={selected}
            isOpen
            onClose={() => setSelected(null)}
            auth={primaryAuth}
            onOpenChat={props.onOpenChat}
            onCreateClaim={onOpenClaim}
            isFavorite={isFavorite}
            onToggleFavorite={toggleFavorite}
            showSums={showSums}
            useServiceRequest={useServiceRequest}
            onOpenInvoice={props.onOpenInvoice}
            onOpenAct={props.onOpenAct}
          />
        </Suspense>
      )}
    </div>
  );
}

/** A failed refresh takes the table away. When it comes back, people read on where they were. */
function KeptPlace({ place }: { place: RefObject<number> }) {
  useLayoutEffect(() => {
    const main = document.querySelector('main');
    // The table has its height by the next frame.
    const frame = requestAnimationFrame(() => main?.scrollTo(0, place.current));
    return () => {
      cancelAnimationFrame(frame);
      place.current = main?.scrollTop ?? 0;
    };
  }, [place]);
  return null;
}

interface TableSwitchProps {
  tableModeByCustomer: boolean;
  setTableModeByCustomer: (on: boolean) => void;
}

function TableSwitch({ tableModeByCustomer, setTableModeByCustomer }: TableSwitchProps) {
  return (
    <span className={styles.switch} title={tableModeByCustomer ? 'Показать карточки' : 'Показать таблицу'}>
      Таблица
      <TapSwitch
        checked={tableModeByCustomer}
        onToggle={() => setTableModeByCustomer(!tableModeByCustomer)}
        label="Табличный вид перевозок"
      />
    </span>
  );
}
