/*
 * Lists the parts of the total, each with a coloured mark, a name, a bar, an optional change badge
 * and a value that is also a button. The virtual list hands over the rows to draw, with the space
 * of the undrawn ones as a top margin and a last empty item. The bar always follows `row.percent`;
 * only the text of the value depends on the percent mode.
 */
import { type CSSProperties, memo } from 'react';
import { StripDynamicsBadge } from '@/ui/filters/StripDynamicsBadge';
import { useVirtualRows } from '@/ui/lists/useVirtualRows';
import { useScrollBox } from '@/ui/useScrollBox';
import { AnimatedBarFill } from '../AnimatedFills';
import type { StripDiagramRow } from '../charts/chartData';
import { type ChartMetric, formatMetricDelta, formatMetricShareValue } from '../charts/chartMetrics';
import text from '../dashboardText.module.css';
import styles from './StripDiagramRows.module.css';

interface StripDiagramRowsProps {
  /**
   * The component is memoised and its props are compared by reference, so a new array with equal
   * rows still draws the list again.
   */
  rows: readonly StripDiagramRow[];
  chartType: ChartMetric;
  /** Room for the names of companies. */
  wideNames: boolean;
  /**
   * One flag for the whole list: pressing the value of any row flips all of them.
   */
  stripShowAsPercent: boolean;
  setStripShowAsPercent: (asPercent: boolean) => void;
}

/**
 * Defined outside the component, so the virtual list gets the same function at every render.
 */
const keyOf = (row: StripDiagramRow) => row.key;

/** Shares as bars. Staff have hundreds of customers here, so the list draws those in view. */
export const StripDiagramRows = memo(function StripDiagramRows(props: StripDiagramRowsProps) {
  const { rows, chartType, wideNames, stripShowAsPercent, setStripShowAsPercent } = props;
  const box = useScrollBox<HTMLDivElement>('Доли');
  // `rowRef` and `data-index` on each item belong to this hook and must stay together with it. The
  // index is that of the full list, so the bar delay is capped: index 3 waits 0.135, while index 8
  // and everything after it wait 0.36, and rows far down don't start late.
  const list = useVirtualRows<StripDiagramRow, HTMLLIElement>({ items: rows, keyOf, usualHeight: 30 });
  return (
    <div {...box} className={styles.box}>
      <ul ref={list.listRef} data-wide-names={wideNames}>
        {list.rows.map(({ item: row, index, key, spaceBefore }) => (
          <li
            key={key}
            ref={list.rowRef}
            data-index={index}
            className={styles.row}
            style={{ '--mark': row.color, marginTop: spaceBefore || undefined } as CSSProperties}
          >
            <span className={text.dot} />
            <span className={text.name} title={row.name}>
              {row.name}
            </span>
            <span className={text.track}>
              <AnimatedBarFill widthPercent={row.percent} delay={Math.min(index, 8) * 0.045} />
            </span>
            {row.dynamics && (
              <span className={styles.dynamics}>
                <StripDynamicsBadge
                  dynamics={row.dynamics}
                  formatDelta={(delta) => formatMetricDelta(chartType, delta)}
                />
              </span>
            )}
            <button
              type="button"
              className={styles.value}
              title={stripShowAsPercent ? 'Показать в рублях' : 'Показать в процентах'}
              onClick={() => setStripShowAsPercent(!stripShowAsPercent)}
            >
              {stripShowAsPercent ? `${row.percent}%` : formatMetricShareValue(chartType, row.value)}
            </button>
          </li>
        ))}
        <li aria-hidden="true" style={{ height: list.spaceAfter }} />
      </ul>
    </div>
  );
});
