import type { CSSProperties } from 'react';
import styles from './AnimatedFills.module.css';

interface FillProps {
  /** Seconds to wait before the fill grows. */
  delay?: number;
  style?: CSSProperties;
}

/** Fills a bar's track to so many per cent. It grows once, when it is first shown. */
export function AnimatedBarFill({ widthPercent, delay = 0, style, title }: FillProps & BarFill) {
  const width = Number.isFinite(widthPercent) ? Math.min(100, Math.max(0, widthPercent)) : 0;
  return (
    <span
      className={styles.bar}
      title={title}
      style={{ ...style, width: `${width}%`, '--fill-delay': `${delay}s` } as CSSProperties}
    />
  );
}

interface BarFill {
  widthPercent: number;
  title?: string;
}

/** A column of so many pixels; two of them show that there is a column at all. */
export function AnimatedColumnFill({ heightPx, delay = 0, style }: FillProps & { heightPx: number }) {
  const height = Math.max(2, Math.round(heightPx) || 0);
  return <span className={styles.column} style={{ ...style, height, '--fill-delay': `${delay}s` } as CSSProperties} />;
}
