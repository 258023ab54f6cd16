/*
 * Lets the customer pick one of the mainline tariffs by price, delivery time and price per
 * kilogram. The choice is not kept here: a press reports the mode, and the mark moves when the
 * owner passes it back as chosen.
 */
import { formatPrice } from '@/lib/calculator/price';
import type { MainlineOption } from '@/lib/calculator/records';
import type { MainlineMode } from '@/lib/calculator/transportModes';
import { CalcCard } from '@/ui/calculator/CalcCard';
import styles from './TariffCard.module.css';

interface TariffCardProps {
  tariffs: MainlineOption[];
  /**
   * A mode that is not among the tariffs leaves every radio unmarked. Weights are rounded for
   * display alone: 16.4 reads as 16 кг, while the price comes ready with the tariff.
   */
  chosen: MainlineMode;
  onChoose: (mode: MainlineMode) => void;
}

export function TariffCard({ tariffs, chosen, onChoose }: TariffCardProps) {
  return (
    <CalcCard title="Тарифы">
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
    </CalcCard>
  );
}
