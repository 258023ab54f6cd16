import type { ReactNode } from 'react';
import { useAction } from '@/lib/async/useAction';
import { InlineErrorAlert } from '../InlineErrorAlert';
import { Spinner } from '../Spinner';
import styles from './lists.module.css';

interface ListStateViewProps {
  loading: boolean;
  error: string | null;
  /** A sentence, or an `EmptyNote` with what helps. Not said after a failure: nobody knows then. */
  emptyText: ReactNode;
  onRetry?: () => unknown;
  /** Rows are on the screen; below this. */
  hasRows?: boolean;
  /** What the list is made of. */
  coming?: 'rows' | 'cards';
  loadingText?: string;
}

/** What stands above a list while it loads or after it failed, and in its place when it is empty. */
export function ListStateView(props: ListStateViewProps) {
  const { loading, error, emptyText, onRetry, hasRows = false, coming = 'rows', loadingText = 'Загрузка…' } = props;
  const { busyKey, run } = useAction();
  if (loading) {
    const spinner = <Spinner height="small" label={loadingText} />;
    if (hasRows) return <div className={styles.above}>{spinner}</div>;
    return (
      <>
        {spinner}
        <Coming shape={coming} />
      </>
    );
  }
  return (
    <>
      {error && (
        <div className={styles.error}>
          <InlineErrorAlert
            message={error}
            stale={hasRows}
            busy={busyKey !== null}
            retryText="Повторить"
            onRetry={onRetry && (() => void run('retry', onRetry))}
          />
        </div>
      )}
      {!error && !hasRows && emptyText && (
        <div role="status">
          {typeof emptyText === 'string' ? <p className={styles.empty}>{emptyText}</p> : emptyText}
        </div>
      )}
    </>
  );
}

/** Grey shapes where the list will be, so that the page does not jump. */
function Coming({ shape }: { shape: 'rows' | 'cards' }) {
  const places = shape === 'rows' ? [1, 2, 3, 4, 5, 6] : [1, 2, 3];
  return (
    <div aria-hidden="true" className={styles.coming} data-shape={shape}>
      {places.map((place) => (
        <div key={place} className="q-card">
          <span />
          <span />
          <span />
        </div>
      ))}
    </div>
  );
}
