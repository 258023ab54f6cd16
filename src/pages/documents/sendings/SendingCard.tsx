import type { ReactNode } from 'react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { sendingVehicle } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { RouteLabelBadge } from '@/ui/cargo/badges';
import { CargoNumberLink } from '@/ui/cargo/links';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { ExpandToggleButton } from '../orders/ExpandToggleButton';
import { GOODS_COLUMNS, parcelKeys } from './goodsColumns';
import { parcelCargoNumber, parcelName } from './parcels';
import { type SendingMark, SendingMarks } from './SendingMarks';
import { PlannedArrival, SendingKind, SendingStatus, TransitTime } from './sendingColumns';
import { parcelsToRender, sendingComment, sendingDate, sendingNumber, sendingRoute } from './sendingRows';
import type { SendingGetters } from './sendingRules';
import styles from './sendings.module.css';

interface SendingCardProps {
  sending: WireRecord;
  searchText: string;
  runtime: SendingGetters;
  marks: readonly SendingMark[];
  /** Selects the sending, for people who can do something with many. */
  checkBox: ReactNode;
  isOpen: boolean;
  onToggle: () => void;
  openCargo: (number: string) => void;
}

export function SendingCard(props: SendingCardProps) {
  const { sending, searchText, runtime, marks, checkBox, isOpen, onToggle, openCargo } = props;
  const number = sendingNumber(sending);
  const vehicle = sendingVehicle(sending) || '—';
  const comment = sendingComment(sending);
  return (
    <DocumentCardFrame
      head={
        <ExpandToggleButton label={`Отправка ${number || 'без номера'}`} expanded={isOpen} onToggle={onToggle}>
          {formatCargoNumber(number)}
        </ExpandToggleButton>
      }
      date={sendingDate(sending)}
      onOpen={onToggle}
      openTitle={isOpen ? 'Свернуть отправку' : 'Показать детали отправки'}
    >
      <DocumentCardLine
        end={
          <>
            <SendingKind sending={sending} />
            <SendingStatus sending={sending} runtime={runtime} />
          </>
        }
      >
        <RouteLabelBadge route={sendingRoute(sending)} />
      </DocumentCardLine>
      <DocumentCardLine
        wraps
        end={
          <>
            План: <PlannedArrival sending={sending} runtime={runtime} />
          </>
        }
      >
        В пути: <TransitTime sending={sending} runtime={runtime} inLine />
      </DocumentCardLine>
      <DocumentCardLine end={checkBox}>
        <span className={styles.cut} title={vehicle}>
          ТС: {vehicle}
        </span>
      </DocumentCardLine>
      <SendingMarks marks={marks} />
      {comment && (
        <p className={styles.cut} title={comment}>
          Комментарий: {comment}
        </p>
      )}
      {isOpen && (
        // biome-ignore lint/a11y/noStaticElementInteractions: a press in here is none on the card
        // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps the press to itself
        <div className={styles.cardDetails} onClick={(event) => event.stopPropagation()}>
          <CardParcels sending={sending} searchText={searchText} openCargo={openCargo} />
        </div>
      )}
    </DocumentCardFrame>
  );
}

interface CardParcelsProps {
  sending: WireRecord;
  searchText: string;
  openCargo: (number: string) => void;
}

function CardParcels({ sending, searchText, openCargo }: CardParcelsProps) {
  const { parcels, hasParcelSearchMatches } = parcelsToRender(sending, searchText);
  const columns: Column<WireRecord>[] = [
    { key: 'parcel', title: 'Посылка', width: 10, cell: (parcel) => parcelName(parcel) || '—' },
    {
      key: 'cargo',
      title: 'Перевозка',
      width: 6,
      cell: (parcel) => <CargoNumberLink number={parcelCargoNumber(parcel)} onOpen={openCargo} />,
    },
    ...GOODS_COLUMNS,
  ];
  return (
    <>
      <p>Посылок: {parcels.length}</p>
      {parcels.length === 0 ? (
        <p>Нет данных по посылкам</p>
      ) : (
        <div className={hasParcelSearchMatches ? styles.found : undefined}>
          <DataTable label="Посылки" columns={columns} rows={parcels} keyOf={parcelKeys(parcels)} />
        </div>
      )}
    </>
  );
}
