import type { CSSProperties } from 'react';
import { CHART_METRICS, type ChartMetric } from './chartMetrics';
import styles from './MetricToolbar.module.css';

interface MetricToolbarProps {
  /** What the metric belongs to, for screen readers. */
  label: string;
  metric: ChartMetric;
  onChange: (metric: ChartMetric) => void;
  /** Leaves the roubles out. */
  withoutMoney?: boolean;
  /** Where there is room for a short word only. */
  piecesName?: string;
}

const METRICS = Object.keys(CHART_METRICS).filter((key): key is ChartMetric => key in CHART_METRICS);

export function MetricToolbar({ label, metric, onChange, withoutMoney = false, piecesName }: MetricToolbarProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div className={styles.metrics} role="group" aria-label={label}>
      {METRICS.filter((key) => !withoutMoney || key !== 'money').map((key) => {
        const { Icon, color } = CHART_METRICS[key];
        const name = (key === 'pieces' && piecesName) || CHART_METRICS[key].name;
        return (
          <button
            key={key}
            type="button"
            className={styles.metric}
            title={name}
            aria-label={name}
            aria-pressed={key === metric}
            style={{ '--mark': key === 'money' ? 'var(--q-accent)' : color } as CSSProperties}
            onClick={() => onChange(key)}
          >
            <Icon size={16} stroke={2} aria-hidden="true" />
          </button>
        );
      })}
    </div>
  );
}
