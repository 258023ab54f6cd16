/*
 * Draws one day of the cargo flow as a button: the date, the number of shipments in all and by
 * transport type, then pieces, weight and volume. It holds no state; a click reports the day's
 * key, and the parent decides what opens.
 */
import type { CSSProperties } from 'react';
import { TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import { formatWhole, ruNumber } from '@/lib/format/numbers';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import type { CargoFlowDay, CargoFlowSelection } from '../cargoSets/cargoFlow';
import text from '../dashboardText.module.css';
import styles from './CargoFlowDayTile.module.css';

interface CargoFlowDayTileProps {
  day: CargoFlowDay;
  chosen: boolean;
  /**
   * Gets the same selection on every click, also when the tile is already chosen, so folding on a
   * second click is left to the receiver.
   */
  onPick: (selection: CargoFlowSelection) => void;
}

/**
 * Sets the order and colours of the lines. Each type is also a key of the day, which holds a
 * separate load for each.
 */
const TYPES: { type: TransportType; color: string }[] = [
  { type: 'ferry', color: 'var(--q-info-text)' },
  { type: 'auto', color: 'var(--q-success-text)' },
  { type: 'air', color: 'var(--q-purple-text)' },
];

/** What is planned to arrive on one day. */
export function CargoFlowDayTile({ day, chosen, onPick }: CargoFlowDayTileProps) {
  // React writes the data attribute as "true" or "false", so styles have to match its value and
  // not its mere presence. A day without shipments can still be clicked.
  return (
    <button
      type="button"
      className={`${text.tile} ${styles.tile}`}
      data-busy={day.count > 0}
      aria-expanded={chosen}
      onClick={() => onPick({ kind: 'tile', dateKey: day.key })}
    >
      <span className={text.tileDate}>
        <DateWithWeekday value={day.key} omitYear />
      </span>
      <b className={text.tileLine}>Всего: {day.count}</b>
      {TYPES.map(({ type, color }) => (
        <span key={type} className={text.tileLine} style={{ color } as CSSProperties}>
          {TRANSPORT_TYPE_LABELS[type]}: {day[type].count}
        </span>
      ))}
      <span className={text.tileLine}>Мест: {formatWhole(day.mest)}</span>
      <span className={text.tileLine}>Вес: {formatWhole(day.pw, 'кг')}</span>
      <span className={text.tileLine}>Объём: {`${ruNumber(day.vol, 2)}\u00a0м³`}</span>
    </button>
  );
}
