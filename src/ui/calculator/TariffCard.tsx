/*
 * Offers the mainline tariffs as one group of radio buttons, each with its price, its days, and
 * the weight and rate behind it. The parent holds the chosen mode: a press reports a mode through
 * `onChoose`, and the mark moves once that mode comes back as `chosen`.
 */
import { formatPrice } from '@/lib/calculator/price';
import type { MainlineOption } from '@/lib/calculator/records';
import type { MainlineMode } from '@/lib/calculator/transportModes';
import { Card } from '../Card';
import styles from './TariffCard.module.css';

interface TariffCardProps {
  /**
   * The mode is the key of each row and decides which radio is marked, so two tariffs must not
   * share one.
   */
  tariffs: readonly MainlineOption[];
  /**
   * When no tariff has this mode, no radio is marked.
   */
  chosen: MainlineMode;
  onChoose: (mode: MainlineMode) => void;
}

/** The ways of carrying the cargo, with the price of each. Shows nothing when there are none. */
export function TariffCard({ tariffs, chosen, onChoose }: TariffCardProps) {
  if (tariffs.length === 0) return null;
  return (
    <Card title="Тарифы">
      <div className={styles.tariffs}>
        {tariffs.map((tariff) => (
          <label key={tariff.mode} className={styles.tariff}>
            <input
              type="radio"
              name="mainline-tariff"
              checked={tariff.mode === chosen}
              onChange={() => onChoose(tariff.mode)}
            />
            <b>{tariff.label}</b>
            <b className={styles.price}>{formatPrice(tariff.estimatedRub)}</b>
            <span>~{tariff.deliveryDays} дн.</span>
            <span className={styles.basis}>
              {Math.round(tariff.billableWeightKg)} кг · {formatPrice(tariff.pricePerKg)}/кг
            </span>
          </label>
        ))}
      </div>
    </Card>
  );
}
