import type { CSSProperties } from 'react';
import styles from './AreaLine.module.css';

interface AreaLineProps {
  values: readonly number[];
  color: string;
  /** Room above the highest point, as a part of its height. */
  headroom?: number;
}

const WIDTH = 1000;
/** The line of nothing is the lower edge. */
const HEIGHT = 104;
const PLOT_HEIGHT = 98;

/** A line over its own shadow, stretched to the width of its card. The figures stand elsewhere: this shows how they move. */
export function AreaLine({ values, color, headroom = 0 }: AreaLineProps) {
  const top = Math.max(1, ...values) * (1 + headroom);
  const points = values
    .map((value, index) => {
      const x = values.length === 1 ? WIDTH / 2 : (index / (values.length - 1)) * WIDTH;
      return `${x},${HEIGHT - (value / top) * PLOT_HEIGHT}`;
    })
    .join(' ');
  return (
    <div className={styles.drawing} style={{ '--mark': color } as CSSProperties}>
      <svg viewBox={`0 0 ${WIDTH} ${HEIGHT}`} preserveAspectRatio="none" aria-hidden="true">
        {values.length > 1 && <polygon points={`0,${HEIGHT} ${points} ${WIDTH},${HEIGHT}`} />}
        <polyline points={points} />
      </svg>
    </div>
  );
}
