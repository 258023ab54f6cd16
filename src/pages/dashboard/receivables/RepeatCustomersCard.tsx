/*
 * Shows the share of returning customers, three counts that double as buttons, and the names
 * behind the chosen count. The open list is not kept here: a click reports the new mode through
 * the callback, and the card follows the mode it is then given. One table ties each button to its
 * mode, its field in the data and its texts, so button, count and name list draw on the same
 * entry.
 */
import { type CSSProperties, memo, type ReactNode } from 'react';
import { stripCompanyForm } from '@/lib/format/names';
import { Card } from '@/ui/Card';
import { useScrollBox } from '@/ui/useScrollBox';
import { AnimatedBarFill } from '../AnimatedFills';
import type { RepeatCustomers } from '../analytics/customerAnalytics';
import text from '../dashboardText.module.css';
import { Legend } from '../TypeLegend';
import styles from './RepeatCustomersCard.module.css';

/**
 * Each value must have an entry in LISTS, or choosing it would open no list.
 */
type Mode = 'all' | 'repeat' | 'new';

interface RepeatCustomersCardProps {
  /** Stands above the figures when they could not be refreshed. */
  failure: ReactNode;
  /**
   * Supplies both the percentage and the name arrays; the counts on the buttons are the lengths of
   * those arrays.
   */
  repeatCustomers: RepeatCustomers;
  /** Whose names are listed. */
  mode: Mode | null;
  /**
   * Gets null when the list that is already open is clicked again, which closes it.
   */
  onMode: (mode: Mode | null) => void;
}

/**
 * Shared by the share bar and the legend, so that the two cannot drift apart.
 */
const REPEAT_COLOR = 'var(--q-party-4)';
const NEW_COLOR = 'var(--q-party-2)';

/**
 * The order here is the order of the buttons. `list` names a field of RepeatCustomers, and `as
 * const` keeps it a literal type, without which indexing the data by it would not type-check.
 */
const LISTS = [
  {
    mode: 'all',
    list: 'allList',
    label: 'всего клиентов',
    color: 'var(--q-text)',
    heading: 'Все заказчики',
    hint: 'Показать список всех заказчиков',
  },
  {
    mode: 'repeat',
    list: 'repeatList',
    label: 'повторных',
    color: 'var(--q-info-text)',
    heading: 'Повторные заказчики',
    hint: 'Показать список повторных заказчиков',
  },
  {
    mode: 'new',
    list: 'newList',
    label: 'новых',
    color: 'var(--q-warning-text)',
    heading: 'Новые заказчики',
    hint: 'Показать список новых заказчиков',
  },
] as const;

/** Who shipped in the period to compare with, too. */
export const RepeatCustomersCard = memo(function RepeatCustomersCard(props: RepeatCustomersCardProps) {
  const { failure, repeatCustomers, mode, onMode } = props;
  // Also sets the widths of the bar: 30 gives parts of 30% and 70%. It has to stay within 0 to
  // 100, or one part would get a negative width.
  const { repeatPercent } = repeatCustomers;
  // Undefined when the mode is null, and then the list of names is left out.
  const shown = LISTS.find((list) => list.mode === mode);
  // Called even when no list is open, because a hook may not depend on a condition; the label is
  // then empty and the box is attached to nothing.
  const box = useScrollBox<HTMLUListElement>(shown?.heading ?? '', 'list');
  return (
    <Card title="Повторные клиенты">
      <p className={text.desc}>Текущий период vs предыдущий — доля возвращающихся заказчиков</p>
      {failure}
      <div className={styles.figures}>
        <div>
          <b className={styles.percent}>{repeatPercent}%</b>
          <span className={text.meta}>повторных</span>
        </div>
        {LISTS.map((entry) => (
          <button
            key={entry.mode}
            type="button"
            title={entry.hint}
            aria-expanded={entry.mode === mode}
            onClick={() => onMode(entry.mode === mode ? null : entry.mode)}
          >
            <b style={{ color: entry.color }}>{repeatCustomers[entry.list].length}</b>
            <span className={text.meta}>{entry.label}</span>
          </button>
        ))}
      </div>
      <div className={styles.shares}>
        <span style={{ '--mark': REPEAT_COLOR, width: `${repeatPercent}%` } as CSSProperties}>
          <AnimatedBarFill widthPercent={100} delay={0.05} />
        </span>
        <span style={{ '--mark': NEW_COLOR, width: `${100 - repeatPercent}%` } as CSSProperties}>
          <AnimatedBarFill widthPercent={100} delay={0.12} />
        </span>
      </div>
      <Legend
        entries={[
          { name: 'Повторные', color: REPEAT_COLOR },
          { name: 'Новые', color: NEW_COLOR },
        ]}
      />
      {shown && (
        <div className={styles.list}>
          <h3 className={text.subhead}>{`${shown.heading} (${repeatCustomers[shown.list].length})`}</h3>
          <ul {...box}>
            {repeatCustomers[shown.list].map((name) => (
              <li key={name}>{stripCompanyForm(name)}</li>
            ))}
          </ul>
        </div>
      )}
    </Card>
  );
});
