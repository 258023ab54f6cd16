import { useElementSize } from '@mantine/hooks';
import { type CSSProperties, useCallback, useMemo } from 'react';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import type { WireRecord } from '@/lib/wire/record';
import { ListStateView } from '@/ui/lists/ListStateView';
import { useFittingColumns } from '@/ui/tables/useFittingColumns';
import type { SideList } from '../DocumentList';
import { PaperList } from '../papers/PaperList';
import { SendingDetailsPanel } from './details/SendingDetailsPanel';
import { PlanDateQueueProvider } from './planDates/PlanDateQueueProvider';
import { SendingCard } from './SendingCard';
import { sendingMarks } from './SendingMarks';
import { SendingsBulkActionsBar } from './SendingsBulkActionsBar';
import { SendingsInfographic } from './SendingsInfographic';
import { SendingsSummaryBlock } from './SendingsSummaryBlock';
import { narrowSendingColumns, SelectSending, sendingColumns } from './sendingColumns';
import styles from './sendings.module.css';
import { useSendingCargoOpener } from './useSendingCargoOpener';
import type { SendingsPage } from './useSendingsPage';

interface SendingsSectionProps extends SendingsPage {
  setDeliveryStatusFilterSet: (statuses: ListFilterSets['statusFilterSet']) => void;
  onRetry: () => void;
  /** The shipments, of which state, cost and time on the road are. */
  cargoList: SideList;
}

/** The trips of the vehicles, for staff; one of them can be opened to what it carries. */
export function SendingsSection(props: SendingsSectionProps) {
  const { sendingRowsSorted, visibleSendingMeta, sendingsRowRuntime, totalsOf, hasAnalytics, showSums } = props;
  const { actions, details, canEditPlanDate, canRunSanctionsCheck, effectiveSearchText, cargoList } = props;
  const { selectedSendingRowKeys, allVisibleSendingsSelected, checkedSendingKeys } = actions;
  const canSelect = canEditPlanDate || canRunSanctionsCheck;
  const keyOf = useMemo(() => {
    const keys = new Map(visibleSendingMeta.map(({ row, key }) => [row, key]));
    return (sending: WireRecord) => keys.get(sending) ?? '';
  }, [visibleSendingMeta]);
  const { eorStatusMap } = props;
  const marksOf = useCallback(
    (sending: WireRecord) => sendingMarks(sending, eorStatusMap, checkedSendingKeys.has(keyOf(sending))),
    [eorStatusMap, checkedSendingKeys, keyOf],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: of the actions only what is selected shows in the rows
  const columns = useMemo(
    () =>
      sendingColumns({
        actions,
        visibleSendingMeta,
        keyOf,
        sendingsRowRuntime,
        totalsOf,
        hasAnalytics,
        showSums,
        canSelect,
        marksOf,
      }),
    [
      selectedSendingRowKeys,
      allVisibleSendingsSelected,
      visibleSendingMeta,
      keyOf,
      sendingsRowRuntime,
      totalsOf,
      hasAnalytics,
      showSums,
      canSelect,
      marksOf,
    ],
  );
  const openCargo = useSendingCargoOpener(props.perevozkiItems, props.onOpenCargo);
  const { expandedSendingRow, expandSending } = details;
  const toggle = (key: string) => expandSending(key === expandedSendingRow ? null : key);
  // While something is selected, the bar stays in sight above the heads of the table.
  const bar = useElementSize<HTMLDivElement>();
  const narrower = useMemo(() => narrowSendingColumns(columns, sendingsRowRuntime), [columns, sendingsRowRuntime]);
  const list = useFittingColumns(columns, narrower);
  const isBarInUse = actions.selectedVisibleSendingCount > 0;
  if (!props.active) return null;

  const hasRows = sendingRowsSorted.length > 0;
  return (
    <div className={styles.section}>
      {hasRows && !props.sendingsError && (
        <>
          <SendingsInfographic
            data={props.sendingsInfographic}
            deliveryStatusFilterSet={props.deliveryStatusFilterSet}
            setDeliveryStatusFilterSet={props.setDeliveryStatusFilterSet}
          />
          <SendingsSummaryBlock
            hasAnalytics={hasAnalytics}
            showSums={showSums}
            perevozkiKnown={props.perevozkiKnown}
            sendingsFerryActionError={props.sendingsFerryActionError}
            sendingsRepeatedVehicleTotals={props.sendingsRepeatedVehicleTotals}
            sendingsVehicleGrandTotals={props.sendingsVehicleGrandTotals}
            sendingsTableTotals={props.sendingsTableTotals}
            sendingsSummaryCollapsed={props.sendingsSummaryCollapsed}
            setSendingsSummaryCollapsed={props.setSendingsSummaryCollapsed}
          />
        </>
      )}
      {!props.sendingsError && (
        <ListStateView loading={false} error={cargoList.error} onRetry={cargoList.onRetry} emptyText="" />
      )}
      {/* Also above rows that stay after a failure: they can still be selected. */}
      {hasRows && (
        <div ref={bar.ref} className={styles.bar} data-in-use={isBarInUse}>
          <SendingsBulkActionsBar
            actions={actions}
            canEditEor={props.canEditEor}
            canEditPlanDate={canEditPlanDate}
            canRunSanctionsCheck={canRunSanctionsCheck}
          />
        </div>
      )}
      <div
        ref={list.ref}
        className={`${styles.list} ${list.className}`}
        style={{ '--bar': `${isBarInUse ? bar.height : 0}px` } as CSSProperties}
      >
        <PlanDateQueueProvider auth={canEditPlanDate ? props.auth : null} sendings={props.sendingsItems}>
          <PaperList
            label="Отправки"
            tableModeEffective={props.tableModeEffective}
            docsMotionEnabled={props.docsMotionEnabled}
            rows={sendingRowsSorted}
            keyOf={keyOf}
            sort={props.sendingsSort}
            loading={props.sendingsLoading || (cargoList.decides && cargoList.loading)}
            loadingText="Загрузка отправок…"
            error={props.sendingsError}
            onRetry={props.onRetry}
            emptyText={cargoList.decides && cargoList.error ? '' : 'Нет отправок за выбранный период'}
            columns={list.columns}
            asCards={list.asCards}
            opening={{
              openKeys: new Set(expandedSendingRow === null ? [] : [expandedSendingRow]),
              toggle,
              content: (sending) => (
                <SendingDetailsPanel
                  sending={sending}
                  rowKey={keyOf(sending)}
                  searchText={effectiveSearchText}
                  runtime={sendingsRowRuntime}
                  cargoMaps={props.cargoMaps}
                  cargoStateByNumber={props.cargoStateByNumber}
                  cargoSumByNumber={props.cargoSumByNumber}
                  details={details}
                  actions={actions}
                  canEditPlanDate={canEditPlanDate}
                  showSums={showSums}
                  openCargo={openCargo}
                />
              ),
              hint: 'Показать посылки',
              closeHint: 'Свернуть посылки',
            }}
            card={(sending) => (
              <SendingCard
                sending={sending}
                searchText={effectiveSearchText}
                runtime={sendingsRowRuntime}
                marks={marksOf(sending)}
                checkBox={canSelect && <SelectSending sending={sending} keyOf={keyOf} actions={actions} />}
                isOpen={keyOf(sending) === expandedSendingRow}
                onToggle={() => toggle(keyOf(sending))}
                openCargo={openCargo}
              />
            )}
          />
        </PlanDateQueueProvider>
      </div>
    </div>
  );
}
