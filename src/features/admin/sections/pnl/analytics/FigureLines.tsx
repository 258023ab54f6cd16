import styles from './analytics.module.css';

interface FigureLine {
  name: string;
  value: string;
}

interface FigureLinesProps {
  lines: readonly FigureLine[];
  /** Below a rule. */
  total?: FigureLine;
}

/** Names at the left, their figures at the right. */
export function FigureLines({ lines, total }: FigureLinesProps) {
  return (
    <dl className={styles.lines}>
      {[...lines, ...(total ? [total] : [])].map(({ name, value }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two articles may have one name, and lines have no state
        <div key={place} data-total={place === lines.length || undefined}>
          <dt>{name}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}
