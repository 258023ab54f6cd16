import type { ChargeableSummary } from '@/lib/calculator/chargeableWeight';
import { ruNumber } from '@/lib/format/numbers';
import styles from './ChargeableLine.module.css';

interface ChargeableLineProps {
  cargo: ChargeableSummary;
  /** Decimals of the kilograms and of the cubic metres. */
  decimals: { weight: number; volume: number };
}

/** What the places weigh, and what they are charged for. */
export function ChargeableLine({ cargo, decimals }: ChargeableLineProps) {
  const kilograms = (weight: number) => `${ruNumber(weight, decimals.weight)} кг`;
  return (
    <p className={styles.weights}>
      <span>Вес {kilograms(cargo.w)}</span>
      <span>объём {ruNumber(cargo.v, decimals.volume)} м³</span>
      <span>объёмный вес {kilograms(cargo.volW)}</span>
      <b>платный вес {kilograms(cargo.ch)}</b>
    </p>
  );
}
