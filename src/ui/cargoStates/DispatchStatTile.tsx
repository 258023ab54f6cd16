/*
 * Draws one dispatch state as a pressable tile with its count, weights, volume and, if allowed,
 * its cost. It keeps no state: the parent says whether it is active and reacts to the press.
 */
import type { CSSProperties } from 'react';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import styles from './DispatchStatTile.module.css';
import type { DispatchTile } from './dispatchRows';

interface DispatchStatTileProps {
  tile: DispatchTile;
  active: boolean;
  onChoose: () => void;
  showSums: boolean;
}

/** One state: how many shipments, what they cost and weigh. A press shows them in the table below. */
export function DispatchStatTile({ tile, active, onChoose, showSums }: DispatchStatTileProps) {
  // The count is taken from the rows, while the figures arrive already summed in totals, so both
  // must come from the same set of shipments. The volume gets two decimals and a comma: 12.5 reads
  // 12,50.
  const { title, color, rows, totals } = tile;
  return (
    <button
      type="button"
      className={styles.tile}
      style={{ '--mark': color } as CSSProperties}
      aria-pressed={active}
      onClick={onChoose}
    >
      <span className={styles.title}>{title}</span>
      <b className={styles.count}>{formatWhole(rows.length)}</b>
      <span className={styles.figures}>
        {showSums && <span title="Сумма">{formatRub(totals.sum, true)}</span>}
        <span title="Платный вес">{formatWhole(totals.paidWeight, 'кг')}</span>
        <span title="Вес">{formatWhole(totals.weight, 'кг')}</span>
        <span title="Объём">{`${totals.volume.toFixed(2).replace('.', ',')}\u00a0м³`}</span>
      </span>
    </button>
  );
}
