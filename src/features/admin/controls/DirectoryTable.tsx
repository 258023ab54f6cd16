import type { ReactNode } from 'react';
import { ListStateView } from '@/ui/lists/ListStateView';
import styles from './controls.module.css';
import { SteadyHeight } from './SteadyHeight';

interface DirectoryTableProps {
  loading: boolean;
  error: string | null;
  onRetry: () => unknown;
  /** What an empty directory says. */
  empty: string;
  /** How many rows are on the screen. */
  shown: number;
  /** How many were loaded, where a filter hides some of them. */
  total?: number;
  /** The table. */
  children: ReactNode;
}

/** A directory's table with its count, or what stands in its place while it loads, is empty or was never loaded. */
export function DirectoryTable({
  loading,
  error,
  onRetry,
  empty,
  shown,
  total = shown,
  children,
}: DirectoryTableProps) {
  const hasRows = !loading && total > 0;
  return (
    <SteadyHeight loading={loading}>
      <ListStateView
        loading={loading}
        loadingText="Загрузка..."
        error={error}
        emptyText={empty}
        onRetry={onRetry}
        hasRows={hasRows}
      />
      {hasRows && (
        <>
          {children}
          <p className={styles.count} role="status">
            Записей: {shown}
            {total > shown && ` (из ${total})`}
          </p>
        </>
      )}
    </SteadyHeight>
  );
}
