import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { EmptyNote } from '@/ui/EmptyNote';
import { PeriodShortcuts } from '@/ui/filters/PeriodShortcuts';
import { ListStateView } from '@/ui/lists/ListStateView';
import styles from './CargoListStatus.module.css';

interface CargoListStatusProps {
  loading: boolean;
  error: string | null;
  /** Some shipments are on the screen. */
  hasItems: boolean;
  /** A search still looks at what only the back end knows of the shipments: too early to say that there are none. */
  searching: boolean;
  asTable: boolean;
  onRetry: () => Promise<void>;
  onSetDateFilter: (preset: DateFilterKey) => void;
}

/** What stands above the list while it loads, when it failed, or in its place when it is empty. */
export function CargoListStatus({ searching, hasItems, asTable, onSetDateFilter, ...state }: CargoListStatusProps) {
  return (
    <ListStateView
      {...state}
      hasRows={hasItems}
      coming={asTable ? 'rows' : 'cards'}
      loadingText="Загружаем перевозки…"
      emptyText={!searching && <NothingFound onSetDateFilter={onSetDateFilter} />}
    />
  );
}

function NothingFound({ onSetDateFilter }: Pick<CargoListStatusProps, 'onSetDateFilter'>) {
  return (
    <EmptyNote title="Ничего не найдено" hint="Попробуйте изменить период или сбросить фильтры">
      <div className={styles.periods}>
        <PeriodShortcuts onChoose={onSetDateFilter} />
      </div>
    </EmptyNote>
  );
}
