import type { ReactNode } from 'react';
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { PnlPeriodFilterBar } from './PnlPeriodFilterBar';
import styles from './pnl.module.css';
import { pnlFilterToQuery } from './pnlFilter';
import type { PnlView } from './usePnlView';

interface PnlViewFrameProps {
  title: string;
  note?: string;
  view: Pick<PnlView<unknown>, 'filter' | 'setField' | 'data' | 'loading'>;
  /** Stands in the place of everything while the view loads. Without it the former figures stay, dimmed. */
  loadingText?: string;
  /** There is more than figures, a form for example: the view itself puts its figures into `PnlFigures`. */
  isMixed?: boolean;
  /** Error, figures, tables: one below the other. */
  children: ReactNode;
}

/** Heading, line and filter of a view over a period, and what it shows. */
export function PnlViewFrame({ title, note, view, loadingText, isMixed, children }: PnlViewFrameProps) {
  const { filter, setField, loading } = view;
  const covered = loading && loadingText !== undefined;
  return (
    <div className={styles.view} data-covered={covered || undefined} aria-busy={loading}>
      {/* Covered, not taken away: the chosen field keeps the focus, and the page its height. */}
      {covered && (
        <div className={styles.cover}>
          <Spinner height="small" label={loadingText} />
        </div>
      )}
      <ConsoleCard title={title} note={note}>
        <PnlPeriodFilterBar {...filter} onChange={setField} />
      </ConsoleCard>
      {isMixed ? <div className={styles.body}>{children}</div> : <PnlFigures view={view}>{children}</PnlFigures>}
    </div>
  );
}

interface PnlFiguresProps extends Pick<PnlViewFrameProps, 'view' | 'children'> {
  /** There is something to show without a month, too. */
  hasOthers?: boolean;
}

/** Figures of the chosen period; the former ones are dimmed, and without a month there are none. */
export function PnlFigures({ view, hasOthers, children }: PnlFiguresProps) {
  const { filter, data, loading } = view;
  const hasMonth = pnlFilterToQuery(filter) !== null;
  return (
    <div className={styles.body} data-former={(loading && data !== null) || undefined}>
      {!hasMonth && (
        <p className={styles.hint} role="status">
          Выберите месяц, чтобы увидеть данные.
        </p>
      )}
      {(hasMonth || hasOthers) && children}
    </div>
  );
}
