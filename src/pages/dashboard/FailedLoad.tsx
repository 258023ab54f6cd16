import { useAction } from '@/lib/async/useAction';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';

interface FailedLoadProps {
  error: string;
  /** Those of an earlier load stand below, and stay while it is tried again. */
  hasFigures: boolean;
  onRetry: () => Promise<unknown>;
}

/** Says above a card's figures, or in their place, that they could not be loaded. */
export function FailedLoad({ error, hasFigures, onRetry }: FailedLoadProps) {
  const { busyKey, run } = useAction();
  const isBusy = busyKey !== null;
  return (
    <InlineErrorAlert message={error} stale={hasFigures} busy={isBusy} onRetry={() => void run('retry', onRetry)} />
  );
}
