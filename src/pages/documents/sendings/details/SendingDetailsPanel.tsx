import type { WireRecord } from '@/lib/wire/record';
import { ModeSwitch } from '@/ui/forms/ModeSwitch';
import { parcelsToRender } from '../sendingRows';
import type { SendingsPage } from '../useSendingsPage';
import type { DetailSource } from './detailRows';
import styles from './details.module.css';
import { SendingByCargoTable } from './SendingByCargoTable';
import { SendingByPartyTable } from './SendingByPartyTable';
import { SendingParcelsTable } from './SendingParcelsTable';

export interface SendingDetailsProps extends SendingsPage {
  sending: WireRecord;
  rowKey: string;
  openCargo: (number: string) => void;
}

const VIEWS = [
  ['general', 'Общий'],
  ['byCargo', 'По перевозкам'],
  ['customer', 'По заказчику'],
  ['receiver', 'По получателю'],
] as const;

/** What a sending carries, by parcels, shipments, customers or receivers. */
export function SendingDetailsPanel(props: SendingDetailsProps) {
  const { sending, details, cargoMaps, cargoStateByNumber, cargoSumByNumber, sendingsRowRuntime } = props;
  const { parcels, hasParcelSearchMatches } = parcelsToRender(sending, props.effectiveSearchText);
  const source: DetailSource = {
    sending,
    parcels,
    maps: cargoMaps,
    cargoStateByNumber,
    cargoSumByNumber,
    plannedArrivalDate: sendingsRowRuntime.getSendingPlannedArrivalDate(sending),
  };
  return (
    <div className={styles.panel} data-found={hasParcelSearchMatches}>
      <ModeSwitch
        label="Вид посылок"
        modes={VIEWS}
        value={details.sendingsDetailsView}
        onChoose={details.changeDetailsView}
      />
      {parcels.length === 0 ? <p>Нет данных по посылкам</p> : <View {...props} source={source} />}
    </div>
  );
}

function View({ source, ...props }: SendingDetailsProps & { source: DetailSource }) {
  const { sendingsDetailsView: view } = props.details;
  switch (view) {
    case 'general':
      return <SendingParcelsTable source={source} showSums={props.showSums} openCargo={props.openCargo} />;
    case 'byCargo':
      return (
        <SendingByCargoTable
          source={source}
          sort={props.details.sendingsSummarySort}
          showSums={props.showSums}
          openCargo={props.openCargo}
        />
      );
    default:
      return <SendingByPartyTable {...props} source={source} group={view} />;
  }
}
