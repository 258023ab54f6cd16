import { type ReactNode, Suspense } from 'react';
import { useWindowEvent } from '@/lib/browser/events';
import { BundleOutOfReach, isStaleChunkError } from '@/lib/bundles/staleChunks';
import { ErrorBoundary } from './ErrorBoundary';
import { InlineErrorAlert } from './InlineErrorAlert';

interface LazyPartProps {
  /** Shown while the part's bundle is on its way. */
  placeholder?: ReactNode;
  children: ReactNode;
}

/**
 * For what comes in a bundle of its own below tabs. When the bundle cannot be had, the tabs stay and the part can be tried
 * again. Whatever else fails in it belongs to the boundary around. Give it the tab as its key.
 */
export function LazyPart({ placeholder, children }: LazyPartProps) {
  return (
    <ErrorBoundary
      fallback={(error, retry) => {
        if (!isStaleChunkError(error)) throw error;
        return <BundleFailure error={error} onRetry={retry} />;
      }}
    >
      <Suspense fallback={placeholder}>{children}</Suspense>
    </ErrorBoundary>
  );
}

interface BundleFailureProps {
  error: Error;
  onRetry: () => void;
}

/** A bundle that did not load. It is asked for again on a press, and by itself when the connection is back. */
export function BundleFailure({ error, onRetry }: BundleFailureProps) {
  useWindowEvent('online', onRetry);
  const message =
    error instanceof BundleOutOfReach
      ? 'Нет связи с сервером. Проверьте интернет и повторите.'
      : 'Не удалось загрузить эту часть страницы. Повторите загрузку. Если не поможет, сохраните введённое и обновите страницу.';
  return <InlineErrorAlert message={message} onRetry={onRetry} />;
}
