import { Button } from '@mantine/core';
import { IconAlertCircle } from '@tabler/icons-react';
import { useState } from 'react';
import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { Spinner } from '@/ui/Spinner';
import styles from './CargoListStatus.module.css';

interface CargoListStatusProps {
  loading: boolean;
  error: string | null;
  hasItems: boolean;
  /** Earlier shipments stay on the screen while others load. */
  keepsItems: boolean;
  onRetry: () => Promise<void>;
  onSetDateFilter: (preset: DateFilterKey) => void;
}

/** What stands above the list while it loads, when it failed, or in its place when it is empty. */
export function CargoListStatus({ loading, error, hasItems, keepsItems, ...actions }: CargoListStatusProps) {
  if (loading) {
    const spinner = <Spinner height="small" label="Загружаем перевозки…" />;
    if (keepsItems) return <div className={styles.above}>{spinner}</div>;
    return (
      <>
        {spinner}
        <ComingCards />
      </>
    );
  }
  if (error) return <LoadError message={error} onRetry={actions.onRetry} />;
  return hasItems ? null : <NothingFound onSetDateFilter={actions.onSetDateFilter} />;
}

function LoadError({ message, onRetry }: { message: string; onRetry: () => Promise<void> }) {
  const [busy, setBusy] = useState(false);
  const retry = async () => {
    setBusy(true);
    await onRetry();
    setBusy(false);
  };
  return (
    <div role="alert" className={styles.error}>
      <p>
        <IconAlertCircle size={20} stroke={1.75} aria-hidden="true" />
        {message}
      </p>
      <Button variant="default" loading={busy} onClick={retry}>
        Повторить
      </Button>
    </div>
  );
}

function NothingFound({ onSetDateFilter }: Pick<CargoListStatusProps, 'onSetDateFilter'>) {
  return (
    <div role="status" className={styles.empty}>
      <b>Ничего не найдено</b>
      <p>Попробуйте изменить период или сбросить фильтры</p>
      <div>
        <Button variant="default" onClick={() => onSetDateFilter('месяц')}>
          За месяц
        </Button>
        <Button variant="default" onClick={() => onSetDateFilter('все')}>
          За всё время
        </Button>
      </div>
    </div>
  );
}

/** Grey shapes where the cards will be, so that the page does not jump. */
function ComingCards() {
  return (
    <div aria-hidden="true" className={styles.coming}>
      {[1, 2, 3].map((place) => (
        <div key={place}>
          <span />
          <span />
          <span />
        </div>
      ))}
    </div>
  );
}
