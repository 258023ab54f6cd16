import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { useId } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { useStoredFlag } from '@/lib/browser/storage';
import styles from './TotalsCard.module.css';

interface TotalsItem {
  label: string;
  value: string;
  title?: string;
}

interface TotalsCardProps {
  /** Where a phone remembers that the figures are folded. */
  storageKey: string;
  items: readonly TotalsItem[];
  caption?: string;
  /** What the button folds, as its accessible name says: "Свернуть итоги". */
  folds?: string;
}

/** Key figures of the rows in view; only narrow screens can fold them. */
export function TotalsCard({ storageKey, items, caption = 'Итого по выборке', folds = 'итоги' }: TotalsCardProps) {
  const isMobile = useIsMobile();
  const [collapsed, setCollapsed] = useStoredFlag(storageKey, false);
  const figuresId = useId();
  const hidden = isMobile && collapsed;
  const Chevron = hidden ? IconChevronDown : IconChevronUp;
  return (
    <div>
      {isMobile && (
        <button
          type="button"
          className={styles.toggle}
          aria-expanded={!hidden}
          aria-controls={figuresId}
          aria-label={`${hidden ? 'Развернуть' : 'Свернуть'} ${folds}`}
          onClick={() => setCollapsed(!collapsed)}
        >
          {caption}
          <Chevron size={16} stroke={2} aria-hidden="true" />
        </button>
      )}
      <dl id={figuresId} className={styles.totals} hidden={hidden}>
        {items.map(({ label, value, title }) => (
          <div key={label} className={styles.total} title={title}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  );
}
