import { IconAlertTriangle } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PnlViewFrame } from '../PnlViewFrame';
import type { PnlView } from '../usePnlView';
import alerts from './alerts.module.css';

interface WholeViewProps<T> {
  title: string;
  note?: string;
  view: PnlView<T | null>;
  /** Why there may be nothing to show. */
  emptyText: string;
  children: (data: T) => ReactNode;
}

/** A view that shows a period whole or not at all, and gives way to its loading sign. */
export function WholeView<T>({ title, note, view, emptyText, children }: WholeViewProps<T>) {
  const { data, error, loading, reload } = view;
  return (
    <PnlViewFrame title={title} note={note} view={view} loadingText="Загрузка...">
      {data !== null && children(data)}
      {error && <InlineErrorAlert message={error} onRetry={reload} retryText="Повторить" />}
      {data === null && !error && !loading && <ViewWarning>{emptyText}</ViewWarning>}
    </PnlViewFrame>
  );
}

export function ViewWarning({ children }: { children: string }) {
  return (
    <div className={alerts.alert} role="status">
      <IconAlertTriangle size={20} stroke={1.75} aria-hidden="true" />
      <p>{children}</p>
    </div>
  );
}
