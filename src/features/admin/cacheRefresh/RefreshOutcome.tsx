import { StatusLine } from '../controls/StatusLine';
import { DebugExchangeView } from './debugExchange';
import type { CacheRefresh } from './useCacheRefresh';

/** How the last refresh ended and what was said. */
export function RefreshOutcome({ message, debug }: Pick<CacheRefresh, 'message' | 'debug'>) {
  return (
    <>
      <StatusLine>{message}</StatusLine>
      <DebugExchangeView {...debug} />
    </>
  );
}
