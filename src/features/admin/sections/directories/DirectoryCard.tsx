import type { ReactNode } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { DebugExchangeView } from '../../cacheRefresh/debugExchange';
import type { CacheRefresh } from '../../cacheRefresh/useCacheRefresh';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { StatusLine } from '../../controls/StatusLine';

interface DirectoryCardProps {
  title: string;
  /** Where the data come from and how often. */
  note: string;
  /** What narrows the list. */
  filters?: ReactNode;
  loading: boolean;
  onReload: () => void;
  refresh: CacheRefresh;
  /** Only where the accounting system may be asked. */
  onRefresh?: () => void;
  /** Why a document could not be downloaded. */
  downloadError?: string | null;
  /** The table. */
  children: ReactNode;
}

/** A list that the back end copies from the accounting system. */
export function DirectoryCard(props: DirectoryCardProps) {
  const { title, note, filters, loading, onReload, refresh, onRefresh, downloadError = null, children } = props;
  return (
    <ConsoleCard
      title={title}
      note={note}
      actions={
        <>
          {filters}
          <BusyButton variant="default" busy={loading} onClick={onReload}>
            Обновить
          </BusyButton>
          {onRefresh && (
            <BusyButton busy={refresh.busy} onClick={onRefresh}>
              Обновить из 1С
            </BusyButton>
          )}
        </>
      }
    >
      <StatusLine>{refresh.message}</StatusLine>
      <FormError>{downloadError}</FormError>
      <DebugExchangeView {...refresh.debug} />
      {children}
    </ConsoleCard>
  );
}
