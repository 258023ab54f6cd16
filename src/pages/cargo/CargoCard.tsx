/*
 * Draws one shipment as a card and hands presses back to the page through the callbacks in its
 * props. The card derives its delivery timing, role and customer name from the shipment at each
 * render and keeps no copy of them. Number, date, sum, places and weight appear at once, while the
 * header buttons, badges and route wait until useSettled returns true. The only state held here is
 * whether sharing is under way, and it lives with the buttons, so that a share does not redraw the
 * rest of the card.
 */
import { IconHeart, IconHeartFilled, IconMessageReport, IconShare2 } from '@tabler/icons-react';
import { memo, useState } from 'react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import { computeCargoSla, type WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { cargoRoleLabel, cargoRoles } from '@/lib/cargo/roles';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { paymentStatusColor } from '@/lib/payments/paymentText';
import { asText, firstText } from '@/lib/wire/record';
import { AppBadge } from '@/ui/AppBadge';
import { CargoLogisticsBadges, RouteLabelBadge } from '@/ui/cargo/badges';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { CardHeaderButton } from '@/ui/layers/CardHeaderButton';
import { openingProps } from '@/ui/lists/openingProps';
import { useSettled } from '@/ui/lists/settled';
import styles from './CargoCard.module.css';
import { cargoRowKey } from './cargoRowKey';

/**
 * What a card can ask of the page. The string parameters differ in spite of their common name:
 * onCreateClaim receives the text of item.Number, but onToggleFavorite receives cargoRowKey(item),
 * the same key that the list passes to isFavorite. Without onCreateClaim the card has no claim
 * button.
 */
export interface CargoCardActions {
  onSelectCargo: (item: Perevozka) => void;
  onShare: (item: Perevozka) => Promise<void>;
  onCreateClaim?: (number: string) => void;
  onToggleFavorite: (number: string) => void;
}

interface CargoCardProps extends CargoCardActions {
  item: Perevozka;
  favorite: boolean;
  workScheduleByInn: WorkSchedules;
  useServiceRequest: boolean;
  showSums: boolean;
}

/** One shipment of the list; a press anywhere on it opens its card. */
export const CargoCard = memo(function CargoCard(props: CargoCardProps) {
  // The props are kept whole as well, because CardButtons receives them all by spread.
  const { item, workScheduleByInn, useServiceRequest, showSums, onSelectCargo } = props;
  const settled = useSettled();
  // There may be no result; React then leaves data-on-time off the number. Otherwise the attribute
  // reads "true" or "false", so a style can tell late from unknown.
  const sla = computeCargoSla(item, workScheduleByInn);
  const role = cargoRoleLabel(item);
  // An empty string, for want of service mode or of a name under either spelling, leaves the
  // customer out of the last row.
  const customer = useServiceRequest ? stripCompanyForm(firstText(item, ['Customer', 'customer'])) : '';
  // The sum needs both showSums and the Customer role among cargoRoles, so one viewer can see it
  // on some cards and not on others.
  return (
    <div className={`q-card ${styles.card}`} {...openingProps(() => onSelectCargo(item))}>
      <div className={styles.head}>
        {/* For the keyboard; its click is the card's. */}
        <button type="button" className={styles.number} data-on-time={sla?.onTime} title="Открыть карточку перевозки">
          {formatCargoNumber(item.Number)}
        </button>
        {role && (
          <AppBadge tone="role" className={styles.role}>
            {role}
          </AppBadge>
        )}
        {settled && <CardButtons {...props} />}
        <DateWithWeekday value={item.DatePrih} className={styles.date} />
      </div>
      <div className={styles.marks}>
        {settled && <CargoLogisticsBadges item={item} showPayment={showSums} className={styles.badges} />}
        {showSums && cargoRoles(item).has('Customer') && (
          <span className={styles.sum} style={{ color: paymentStatusColor(item.StateBill) }}>
            {formatRub(item.Sum)}
          </span>
        )}
      </div>
      <div className={styles.size}>
        <span>
          Мест: <b>{amountText(item.Mest)}</b>
        </span>
        <span>
          Плат. вес: <b>{amountText(item.PW, 'кг')}</b>
        </span>
      </div>
      <div className={styles.route}>
        {settled && (
          <>
            <TransportIcon item={item} size={20} />
            <RouteLabelBadge route={cargoRouteLabel(item)} />
          </>
        )}
        {customer && <span className={styles.customer}>{customer}</span>}
      </div>
    </div>
  );
});

/**
 * Text "12.5" with the unit "кг" becomes "12,5 кг", joined by a no-break space so that the unit
 * never wraps onto a line of its own.
 */
function amountText(value: unknown, unit = ''): string {
  const text = asText(value).replace('.', ',');
  // Nothing and zero look alike, a dash without the unit.
  if (!text || text === '0') return '-';
  return unit ? `${text}\u00a0${unit}` : text;
}

function CardButtons({ item, favorite, onShare, onCreateClaim, onToggleFavorite }: CargoCardProps) {
  const [sharing, setSharing] = useState(false);
  // A shipment whose number comes out empty gets no claim button, since a claim is opened by
  // number.
  const number = asText(item.Number);
  const share = async () => {
    setSharing(true);
    await onShare(item);
    setSharing(false);
  };
  return (
    <div className={styles.buttons}>
      <CardHeaderButton
        title="Поделиться"
        busy={sharing}
        onPress={share}
        icon={<IconShare2 size={20} stroke={1.75} />}
      />
      {onCreateClaim && number && (
        <CardHeaderButton
          title="Создать претензию"
          onPress={() => onCreateClaim(number)}
          icon={<IconMessageReport size={20} stroke={1.75} />}
        />
      )}
      <CardHeaderButton
        title={favorite ? 'Удалить из избранного' : 'Добавить в избранное'}
        onPress={() => onToggleFavorite(cargoRowKey(item))}
        icon={
          favorite ? <IconHeartFilled size={20} className={styles.favorite} /> : <IconHeart size={20} stroke={1.75} />
        }
      />
    </div>
  );
}
