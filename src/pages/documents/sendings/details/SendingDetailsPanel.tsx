/*
 * Shows what one sending carries in the view that the user has picked. It gathers parcels, maps,
 * sums and the planned arrival into one DetailSource and hands it to the table for that view. The
 * chosen view and the sort order come from details, so this component keeps no state of its own.
 */
import type { WireRecord } from '@/lib/wire/record';
import { ModeSwitch } from '@/ui/forms/ModeSwitch';
import { parcelsToRender } from '../sendingRows';
import type { SendingGetters } from '../sendingRules';
import type { SendingsPage } from '../useSendingsPage';
import type { DetailSource } from './detailRows';
import styles from './details.module.css';
import { SendingByCargoTable } from './SendingByCargoTable';
import { SendingByPartyTable } from './SendingByPartyTable';
import { SendingParcelsTable } from './SendingParcelsTable';

interface SendingDetailsPanelProps
  extends Pick<
    SendingsPage,
    'cargoMaps' | 'cargoStateByNumber' | 'cargoSumByNumber' | 'details' | 'actions' | 'canEditPlanDate' | 'showSums'
  > {
  sending: WireRecord;
  /**
   * Only the party table needs it, as the prefix of its party keys.
   */
  rowKey: string;
  searchText: string;
  runtime: SendingGetters;
  openCargo: (number: string) => void;
}

/**
 * The literal types matter: once "general" and "byCargo" are ruled out below, the compiler knows
 * that the view is "customer" or "receiver" and accepts it as the group. A further view without a
 * branch of its own would not compile there.
 */
const VIEWS = [
  ['general', 'Общий'],
  ['byCargo', 'По перевозкам'],
  ['customer', 'По заказчику'],
  ['receiver', 'По получателю'],
] as const;

/** What a sending carries, by parcels, shipments, customers or receivers. */
export function SendingDetailsPanel(props: SendingDetailsPanelProps) {
  const { sending, searchText, runtime, cargoMaps, cargoStateByNumber, cargoSumByNumber, details } = props;
  const { sendingsDetailsView: view, changeDetailsView, sendingsSummarySort } = details;
  const isPlain = view === 'general';
  // Who sums up or sets a date for a customer means all that he has in here, whatever led to the sending.
  const { parcels, hasParcelSearchMatches } = parcelsToRender(sending, isPlain ? searchText : '');
  // A new object at each render, so a memo in the tables has to depend on its fields and not on
  // the object.
  const source: DetailSource = {
    sending,
    parcels,
    maps: cargoMaps,
    cargoStateByNumber,
    cargoSumByNumber,
    plannedArrivalDate: runtime.getSendingPlannedArrivalDate(sending),
  };
  const table = { source, showSums: props.showSums, openCargo: props.openCargo };
  // The check for no parcels comes before the choice of a table, so the tables are not rendered
  // with an empty list.
  return (
    <div className={styles.panel} data-found={hasParcelSearchMatches}>
      <ModeSwitch label="Вид посылок" modes={VIEWS} value={view} onChoose={changeDetailsView} />
      {parcels.length === 0 ? (
        <p>Нет данных по посылкам</p>
      ) : isPlain ? (
        <SendingParcelsTable {...table} />
      ) : view === 'byCargo' ? (
        <SendingByCargoTable {...table} sort={sendingsSummarySort} />
      ) : (
        <SendingByPartyTable
          {...table}
          group={view}
          rowKey={props.rowKey}
          details={details}
          actions={props.actions}
          canEditPlanDate={props.canEditPlanDate}
        />
      )}
    </div>
  );
}
