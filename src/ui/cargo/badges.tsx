/*
 * Turns a shipment's fields into small coloured labels and joins them into one block for lists.
 * The helpers from `lib` read and word the fields, and the components here choose the tone. A
 * cargo status gets its tone from parts of words, so a new wording can change its colour; a
 * payment text is first classified and then looked up in a table.
 */
import type { CSSProperties } from 'react';
import { cargoStatusDisplay } from '@/lib/cargo/cargoStatus';
import { isLastMileSelfPickup, isPickupViaTerminal, lastMileLabel, pickupLogisticsLabel } from '@/lib/cargo/logistics';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel } from '@/lib/cargo/places';
import { cargoRoles } from '@/lib/cargo/roles';
import { cargoStatusText } from '@/lib/cargo/statusChain';
import { lowerFirst } from '@/lib/format/names';
import { classifyPaymentText, type PaymentStatusKey } from '@/lib/payments/paymentText';
import { asText } from '@/lib/wire/record';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import styles from './badges.module.css';

// Lists draw these by the thousand: plain elements, no hooks.

/** The order counts: "Доставлена" and "На доставке" share their beginning. */
function cargoStatusTone(status: string): BadgeTone {
  // Lower case and word stems make endings and capitals irrelevant: "Доставлена" and "доставлено"
  // both hold "доставлен".
  const text = status.toLowerCase();
  if (text.includes('доставлен') || text.includes('заверш')) return 'success';
  if (text.includes('доставке')) return 'info';
  // Reached only when the text does not speak of delivery: "Готов к доставке" has already become
  // info above.
  if (text.includes('готов')) return 'ready';
  // What matches nothing, such as "Отменена", gets the default tone.
  return text.includes('пути') || text.includes('отправлен') ? 'info' : 'default';
}

/**
 * The type asks for each payment key, so a key added to it does not compile until it has a tone
 * here.
 */
const PAYMENT_TONES: Record<PaymentStatusKey, BadgeTone> = {
  paid: 'success',
  partial: 'warning',
  unpaid: 'danger',
  cancelled: 'danger',
  unknown: 'default',
};

/** The status may come as a text, a list or a record. */
export function CargoStatusBadge({ status }: { status: unknown }) {
  // The tone is taken from the text as displayed, not as stored. "Поставлена на доставку в месте
  // прибытия" is displayed as "на доставке" and gets info; the stored wording matches none of the
  // stems and would get the default tone.
  const text = cargoStatusDisplay(cargoStatusText(status));
  return (
    <AppBadge tone={cargoStatusTone(text)} className={styles.state}>
      {lowerFirst(text)}
    </AppBadge>
  );
}

/**
 * A blank status shows as a dash in the default tone.
 */
export function PaymentStatusBadge({ status }: { status: string | null | undefined }) {
  return (
    <AppBadge tone={PAYMENT_TONES[classifyPaymentText(status)]} className={styles.state}>
      {lowerFirst(status)}
    </AppBadge>
  );
}

export function PickupLogisticsBadge({ item }: { item: Perevozka }) {
  const label = pickupLogisticsLabel(item);
  return (
    <AppBadge tone={isPickupViaTerminal(item) ? 'purple' : 'warning'} title={`Заборная логистика: ${label}`}>
      {label}
    </AppBadge>
  );
}

export function LastMileBadge({ item }: { item: Perevozka }) {
  const label = lastMileLabel(item);
  return (
    <AppBadge tone={isLastMileSelfPickup(item) ? 'success' : 'info'} title={`Последняя миля: ${label}`}>
      {label}
    </AppBadge>
  );
}

interface RouteLabelBadgeProps {
  /** As `cargoRouteLabel` makes it. */
  route: string;
  className?: string;
  style?: CSSProperties;
}

export function RouteLabelBadge({ route, className = '', style }: RouteLabelBadgeProps) {
  const label = route.trim();
  // A missing route gives a bare dash without a badge, and so does a route that is itself a dash.
  if (!label || label === '—') return '—';
  return (
    <AppBadge tone="info" className={`${styles.route} ${className}`} style={style}>
      {label}
    </AppBadge>
  );
}

interface CargoLogisticsBadgesProps {
  item: Perevozka;
  showPayment?: boolean;
  /** Adds the route on phones, where tables have no column for it. */
  showRouteInline?: boolean;
  className?: string;
}

/** How the shipment is collected and handed over, and below it what is paid and where it is. */
export function CargoLogisticsBadges(props: CargoLogisticsBadgesProps) {
  const { item, showPayment = false, showRouteInline = false, className = '' } = props;
  // The bill needs both the caller's wish and the role of the customer among the row's roles.
  // Otherwise the text is empty, which leaves the badge out below.
  const bill = showPayment && cargoRoles(item).has('Customer') ? asText(item.StateBill) : '';
  // A state of nothing but spaces comes out empty, so it neither draws a badge nor keeps the
  // second line.
  const state = asText(item.State);
  return (
    <div className={`${styles.badges} ${className}`}>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for controls */}
      <span className={styles.chain} role="group" aria-label="Цепочка логистики">
        <PickupLogisticsBadge item={item} />
        <i aria-hidden="true">→</i>
        <LastMileBadge item={item} />
      </span>
      {(showRouteInline || bill || state) && (
        <span className={styles.marks}>
          {showRouteInline && <RouteLabelBadge route={cargoRouteLabel(item)} className={styles.inlineRoute} />}
          {bill && <PaymentStatusBadge status={bill} />}
          {state && <CargoStatusBadge status={state} />}
        </span>
      )}
    </div>
  );
}
