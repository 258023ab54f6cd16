/*
 * Shows everything about one shipment in a layer over the page. The row fills the card at once,
 * while a hook loads the steps and goods and another handles sharing and downloads; when the
 * history arrives, the on-time verdict is worked out from it and the row. What a person may see is
 * settled once at the top and then handed down, with money fields removed before they reach the
 * general parts. Closing unmounts the card, so each opening starts afresh.
 */
import { IconClockCheck, IconClockExclamation } from '@tabler/icons-react';
import { useEffect, useLayoutEffect, useRef } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAuthOnScreen } from '@/lib/accounts/useAuthOnScreen';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { seesCargoMoney, withoutMoney } from '@/lib/cargo/money';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cityCode } from '@/lib/cargo/places';
import { cargoRoles } from '@/lib/cargo/roles';
import { getWebApp, isMaxMiniApp } from '@/lib/platform/messengerHost';
import { asText } from '@/lib/wire/record';
import { ShipmentStatusPanel } from '@/ui/cargo/timeline/ShipmentStatusPanel';
import { FormError } from '@/ui/forms/FormError';
import { CardLayer } from '@/ui/layers/CardLayer';
import { CargoCardHead, DocumentLine, RouteChip } from './CargoCardHead';
import styles from './CargoDetailsModal.module.css';
import { CargoDocuments } from './CargoDocuments';
import { CargoPickupPhotoButton } from './CargoPickupPhotoButton';
import { slaFromStatusSteps } from './cargoCardFigures';
import { LastMileGroup, PartiesGroup, PaymentGroup, PickupGroup, RouteGroup, SizeGroup } from './fieldGroups';
import { NomenclatureTable } from './NomenclatureTable';
import { OtherFields } from './OtherFields';
import { useCardActions } from './useCardActions';
import { type CargoHistory, useCargoHistory } from './useCargoHistory';

/**
 * What the page supplies. The optional handlers may be left out, and the parts that use them then
 * cope without.
 */
export interface CargoDetailsModalProps {
  item: Perevozka;
  isOpen: boolean;
  onClose: () => void;
  auth: AuthRecord;
  onCreateClaim?: (number: string) => void;
  /**
   * Favourites belong to the page: the card only asks about a number and reports a press, and both
   * calls must use the same number.
   */
  isFavorite: (number: string) => boolean;
  onToggleFavorite: (number: string) => void;
  /**
   * Counts as true when left out, so a page that must hide money has to pass `false`.
   */
  showSums?: boolean;
  /**
   * Counts as false when left out. In this mode the customer is also named among the parties.
   */
  useServiceRequest?: boolean;
  onOpenInvoice?: (invoice: unknown) => void;
  onOpenAct?: (act: unknown) => void;
  onOpenChat?: () => void;
}

/** The card of one shipment. It opens with what the row knows; history and goods follow. */
export function CargoDetailsModal({ isOpen, ...card }: CargoDetailsModalProps) {
  // Another shipment is another card: nothing of the last one may stay.
  return isOpen ? <OpenCargo key={asText(card.item.Number)} {...card} /> : null;
}

/**
 * Kept apart from the exported component so that its hooks run only while the card is open; a
 * closed card asks for nothing.
 */
function OpenCargo(props: Omit<CargoDetailsModalProps, 'isOpen'>) {
  const { item, auth, onClose, showSums = true, useServiceRequest = false } = props;
  // History and downloads must both use this one. In service mode the header hides the company,
  // and requests made with it would be limited to something the person cannot see.
  const authOnScreen = useAuthOnScreen({ auth, effectiveServiceMode: useServiceRequest });
  // Null means that this shipment has no history to show, which is different from one still
  // loading: the timeline, the placeholder and the goods are then all left out.
  const history = useCargoHistory(item, authOnScreen);
  const actions = useCardActions(item, authOnScreen, showSums);
  const isCustomer = cargoRoles(item).has('Customer');
  // Takes in the role as well as the right: a receiver sees no money even where `showSums` is
  // true. Use this for amounts, not `showSums` alone.
  const seesMoney = seesCargoMoney(item, showSums);
  // The raw number, blanks included, because favourites are kept under it. Only the label is
  // formatted.
  const number = item.Number ?? '';
  // Computed here and not in the timeline, since the verdict further down uses it too; both must
  // agree. Until steps arrive it works on an empty list.
  const transit = slaFromStatusSteps(history?.steps ?? [], item);

  // Once for each opened card. Both the host object and its `expand` may be missing, hence the
  // optional calls.
  useEffect(() => {
    if (isMaxMiniApp()) getWebApp()?.expand?.();
  }, []);
  const documents = useRef<HTMLElement>(null);
  // A layout effect runs before the browser paints, so the message and the corrected position
  // appear together. 'nearest' moves nothing when the section is already in full view.
  useLayoutEffect(() => {
    // The failure stands above the buttons: it must not push them out of the window.
    if (actions.downloadError) documents.current?.scrollIntoView({ block: 'nearest' });
  }, [actions.downloadError]);

  // A grey area of expected size holds the place of the goods while they load. Goods and other
  // fields go through `withoutMoney` unless money may be seen, and the verdict is left out while
  // `onTime` is null, so that unknown is not shown as late.
  return (
    <CardLayer label={`Перевозка ${formatCargoNumber(number)}`} onClose={onClose} fillsPhone className={styles.card}>
      <CargoCardHead
        item={item}
        isFavorite={props.isFavorite(number)}
        isSharing={actions.isSharing}
        onShare={actions.share}
        onCreateClaim={props.onCreateClaim}
        onToggleFavorite={() => props.onToggleFavorite(number)}
        onClose={onClose}
      />
      <DocumentLine item={item} showSums={showSums} onOpenInvoice={props.onOpenInvoice} onOpenAct={props.onOpenAct} />
      <RouteChip item={item} />
      <div className={styles.main}>
        {history && <CargoTimeline item={item} auth={auth} history={history} transit={transit} />}
        <div className={styles.groups}>
          <PartiesGroup item={item} showCustomer={useServiceRequest} />
          <RouteGroup item={item} />
          <SizeGroup item={item} isCustomer={isCustomer} />
          <PickupGroup item={item} auth={auth} showCost={seesMoney} />
          {seesMoney && <PaymentGroup item={item} />}
        </div>
      </div>
      <div className={styles.parts}>
        <LastMileGroup item={item} />
        <OtherFields item={seesMoney ? item : withoutMoney(item)} />
        {history?.loading && (
          <div className={styles.expected} data-delivered={cargoStatusKey(item.State) === 'delivered'} />
        )}
        {history && !history.loading && history.nomenclature.length > 0 && (
          <NomenclatureTable rows={seesMoney ? history.nomenclature : withoutMoney(history.nomenclature)} />
        )}
        {transit.onTime !== null && (
          <p className={styles.verdict} data-on-time={transit.onTime}>
            {transit.onTime ? (
              <IconClockCheck size={20} stroke={1.75} />
            ) : (
              <IconClockExclamation size={20} stroke={1.75} />
            )}
            {transit.onTime ? 'В срок' : 'Опоздание'}
          </p>
        )}
        <section ref={documents} className={styles.documentsPart} aria-label="Документы">
          <div className={styles.downloadError}>
            <FormError>{actions.downloadError}</FormError>
          </div>
          <h3 className={styles.sectionTitle}>Документы</h3>
          <CargoDocuments
            item={item}
            showSums={showSums}
            downloading={actions.downloading}
            onDownload={actions.download}
          />
        </section>
      </div>
    </CardLayer>
  );
}

interface CargoTimelineProps {
  item: Perevozka;
  /**
   * Needed for the driver's photos only; the steps were already loaded by the parent.
   */
  auth: AuthRecord;
  history: CargoHistory;
  /**
   * Tied to the return type of the calculation, so a change there shows up here at compile time.
   */
  transit: ReturnType<typeof slaFromStatusSteps>;
}

function CargoTimeline({ item, auth, history, transit }: CargoTimelineProps) {
  const { steps, loading, error, reload } = history;
  // The panel asks about a step by its position, which is turned into that step's date; a position
  // without a step or date becomes an empty string. The photo button needs the flag to be exactly
  // `true`: a text such as 'true' from the wire would not bring it up.
  return (
    <ShipmentStatusPanel
      steps={steps}
      fromCity={cityCode(item.CitySender) || '—'}
      toCity={cityCode(item.CityReceiver) || '—'}
      totalHours={transit.totalHours}
      loading={loading}
      error={error}
      onRetry={reload}
      stepOutOfSla={(position) => transit.isLate(steps[position]?.date ?? '')}
      receiptPhotoControl={
        item.pickupHasDriverPhotos === true && (
          <CargoPickupPhotoButton item={item} auth={auth} className={styles.stepPhoto} />
        )
      }
    />
  );
}
