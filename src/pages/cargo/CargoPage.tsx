/*
 * Draws the cargo section: filters and totals in the head, the shipments below, and a dialog for
 * the selected one. Data run one way, from period, accounts and roles to the loaded items, then to
 * the rows with search and vehicle applied, and last to the filtered list and its totals. Cards
 * and tables are two views of that same list. A click and a number handed in from outside both end
 * in the same selection, which opens the dialog.
 */
import { type ComponentType, Suspense, useCallback, useDeferredValue, useEffect, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { useCargoFavorites } from '@/lib/cargo/favorites';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { showPeriod, useDateFilter } from '@/lib/filters/dateFilter';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { useTableMode } from '@/lib/lists/tableMode';
import { useListContext } from '@/lib/shell/listContext';
import { ListStateView } from '@/ui/lists/ListStateView';
import { KeptPlace, SteadyReading, useListPlace } from '@/ui/lists/listPlace';
import { TableSwitch } from '@/ui/lists/TableSwitch';
import { cargoModeSwitchMotion, useModeSwitch } from '@/ui/motion';
import { PageBody, PageHead } from '@/ui/PageHead';
import { CargoCardList } from './CargoCardList';
import { CargoCustomerTable } from './CargoCustomerTable';
import { CargoFilterBar } from './CargoFilterBar';
import { CargoListStatus } from './CargoListStatus';
import styles from './CargoPage.module.css';
import { CargoSummaryTotals } from './CargoSummaryTotals';
import type { CargoDetailsModalProps } from './details/CargoDetailsModal';
import { shareCargo } from './shareCargo';
import { useCargoFilters } from './useCargoFilters';
import { useCargoPerevozki } from './useCargoPerevozki';
import { useCargoRowSet } from './useCargoRowSet';
import { useCargoTables } from './useCargoTables';
import { useContextCargo } from './useContextCargo';
import { useFilteredCargo } from './useFilteredCargo';
import type { MissingGoods } from './useNomenclatureSearch';

/**
 * Search text and service mode come from the list context where they are absent here. Absent roles
 * and an absent showSums count as true, so a caller has to pass false to switch them off.
 */
export interface CargoPageProps {
  auths: AuthRecord[];
  cargoServiceSaasUi?: boolean;
  searchText?: string;
  useServiceRequest?: boolean;
  roleCustomer?: boolean;
  roleSender?: boolean;
  roleReceiver?: boolean;
  showSums?: boolean;
  /** Absent where the user may file no claims. */
  onOpenClaim?: (number: string) => void;
  onOpenChat?: () => void;
  onOpenInvoice: (invoice: unknown) => void;
  onOpenAct: (act: unknown) => void;
  onCustomerDetected: (name: string) => void;
  /**
   * Stays set until the page calls onClearContextCargo. The owner has to answer that call with
   * null, or the number remains handed in.
   */
  contextCargoNumber: string | null;
  onClearContextCargo: () => void;
  /**
   * Drawn inside a Suspense boundary, so a component that is loaded on demand can be passed.
   */
  CargoDetailsModal: ComponentType<CargoDetailsModalProps>;
}

type ListView = 'cards' | 'grouped' | 'flat';

/**
 * Typed as a Record, so a new kind of MissingGoods does not compile until it has a text.
 */
const MISSING_GOODS: Record<MissingGoods, string> = {
  failed: 'Просмотрено не всё: сервер не ответил',
  tooMany: 'Просмотрено не всё: сократите период',
};

/** The shipments of the chosen period as cards or tables, with filters and totals. */
export function CargoPage(props: CargoPageProps) {
  const { auths, showSums = true, onOpenClaim, CargoDetailsModal } = props;
  const context = useListContext();
  // Just null and undefined fall back to the context: an explicit false is kept, as is an empty
  // search text below.
  const useServiceRequest = props.useServiceRequest ?? context.useServiceRequest;
  // The letter typed is drawn first, the list follows.
  const searchText = useDeferredValue(props.searchText ?? context.searchText);
  const motionEnabled = !usePrefersReducedMotion();

  const period = useDateFilter();
  const { apiDateRange } = useDateFilterRanges(period);
  const filters = useCargoFilters();
  // Used for the list, the row set and the number handed in, so that all three ask with the same
  // accounts, period and roles.
  const source = {
    auths,
    apiDateRange,
    useServiceRequest,
    roleCustomer: props.roleCustomer ?? true,
    roleSender: props.roleSender ?? true,
    roleReceiver: props.roleReceiver ?? true,
  };
  const cargo = useCargoPerevozki({ ...source, onCustomerDetected: props.onCustomerDetected });
  const { primaryAuth, items, error, loading, stale, mutatePerevozki } = cargo;
  const rowSet = useCargoRowSet({ ...source, items, loading, vehicle: filters.own.vehicle, searchText });
  const { rows, vehicles, ofVehicle, workScheduleByInn, missingGoods } = rowSet;
  // Says whether the totals may be shown for the chosen period. Rows of a former period or a
  // vehicle still loading rule it out. An empty list counts once it has loaded without error, so a
  // period with no shipments is current, while a failed first load is not.
  const current = !stale && !ofVehicle.loading && (items.length > 0 || (!loading && error === null));
  const { filtered, totals } = useFilteredCargo({
    ...rowSet,
    ...filters,
    searchText,
    useServiceRequest,
    showSums,
    current,
  });

  // A vehicle that made no trip in the period would leave an empty list under a filter that nobody sees.
  const isVehicleGone = filters.own.vehicle !== '' && !vehicles.includes(filters.own.vehicle);
  // Taken out of filters so that the effect depends on this function and not on the whole object.
  const { change } = filters;
  // The empty name makes isVehicleGone false on the next render, so the effect does not go on
  // repeating itself.
  useEffect(() => {
    if (isVehicleGone) change({ vehicle: '' });
  }, [isVehicleGone, change]);

  // Search, filters and period make up the list to which the reader's place belongs. The rows are
  // left out, as a refresh of the same list must not lose the place.
  const place = useListPlace([searchText, filters.sets, filters.own, apiDateRange]);
  const tableMode = useTableMode('quarn.cargo.tableMode', {
    showCustomerColumn: context.showCustomerColumn,
    effectiveServiceMode: useServiceRequest,
  });
  // Null stands for cards. A flat table needs both flags, and table mode without the second one is
  // grouped by customer.
  const table = tableMode.tableModeEffective ? (tableMode.tableModeFlatDirect ? 'flat' : 'grouped') : null;
  // Cards of the former period stay while new ones load or after a failure, tables do not.
  const isHidden = filtered.length === 0 || (table !== null && (loading || (error !== null && stale)));
  // Null means that no view is wanted. When a new period fails to load, old cards remain wanted
  // but a grouped table becomes null. The markup below goes by shown, not by table, as the switch
  // decides when one view gives way to the other.
  const { shown, leaving } = useModeSwitch<ListView>(isHidden ? null : (table ?? 'cards'), motionEnabled);
  // Cards need no table rows, so the hook gets null for them, just as when nothing is shown.
  const tables = useCargoTables({ rows, filtered, table: shown === 'cards' ? null : shown });

  // Holds the shipment itself and not its number, so the dialog stays open when a filter or a new
  // period takes the row out of the list.
  const [selected, setSelected] = useState<Perevozka | null>(null);
  const { isFavorite, toggleFavorite } = useCargoFavorites();
  // Remains the same function until service mode or the showing of sums changes, so the cards do
  // not get a new prop on each render.
  const share = useCallback(
    (item: Perevozka) => shareCargo(item, { useServiceRequest, showSums }),
    [useServiceRequest, showSums],
  );
  // Reports a find through setSelected, the same way a click does. It is told of an open card
  // because a shipment found late must not replace the one that somebody chose meanwhile.
  const linked = useContextCargo({
    number: props.contextCargoNumber,
    source,
    items,
    loading,
    isCardOpen: selected !== null,
    onFound: setSelected,
    onDone: props.onClearContextCargo,
  });

  // A running search comes before its shortfall, which is settled when the search is over. Without
  // either, nothing is written.
  const goodsNote = rowSet.searching
    ? 'Поиск по штрихкоду и номенклатуре…'
    : missingGoods && MISSING_GOODS[missingGoods];
  // The single status line gives the number handed in precedence over the search for goods.
  const searchNote = linked.isLooking ? 'Ищем перевозку…' : goodsNote;

  // Errors have an order: the list's own hides that of the number handed in and comes before that
  // of the vehicle, and the retry button repeats whichever load is reported. The view is keyed by
  // its kind, so a switch mounts it anew instead of reusing the old element. The dialog needs
  // primaryAuth besides a selection, and without an account stays closed.
  return (
    <div className={styles.page}>
      <PageHead
        title="Грузы"
        aside={
          <>
            <p role="status" className={styles.searching}>
              {searchNote}
            </p>
            <TableSwitch name="Табличный вид перевозок" mode={tableMode} />
          </>
        }
      >
        <CargoFilterBar
          filters={filters}
          period={period}
          range={apiDateRange}
          items={items}
          vehicles={useServiceRequest ? vehicles : null}
          showSums={showSums}
        />
        <CargoSummaryTotals
          summary={totals}
          showSums={showSums}
          useServiceRequest={useServiceRequest}
          expandedMetrics={table === 'flat'}
        />
      </PageHead>
      <PageBody>
        <div ref={place.listRef}>
          <SteadyReading place={place} rows={items} error={error} />
          {error === null && (
            <ListStateView loading={false} error={linked.error} emptyText={null} onRetry={linked.reload} />
          )}
          <CargoListStatus
            loading={loading || ofVehicle.loading}
            error={error ?? ofVehicle.error}
            hasItems={shown !== null}
            searching={rowSet.searchPending}
            asTable={table !== null}
            onRetry={error === null ? ofVehicle.reload : mutatePerevozki}
            onSetDateFilter={(preset) => showPeriod(period, preset)}
          />
          {shown && (
            <div key={shown} {...(motionEnabled && cargoModeSwitchMotion)} data-leaving={leaving} data-stale={stale}>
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
                  <KeptPlace place={place} />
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
        </div>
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
