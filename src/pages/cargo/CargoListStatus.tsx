import { Button } from '@mantine/core';
import { IconAlertCircle } from '@tabler/icons-react';
import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { Spinner } from '@/ui/Spinner';
import styles from './CargoListStatus.module.css';

interface CargoListStatusProps {
  loading: boolean;
  error: string | null;
  hasItems: boolean;
  onRetry: () => void;
  onSetDateFilter: (preset: DateFilterKey) => void;
}

/** What stands above the list while it loads, when it failed, or in its place when it is empty. */
export function CargoListStatus({ loading, error, hasItems, onRetry, onSetDateFilter }: CargoListStatusProps) {
  if (loading) {
    return (
      <>
        <Spinner height="small" label="Загружаем перевозки…" />
        {!hasItems && <ComingCards />}
      </>
    );
  }
  if (error) {
    return (
      <div role="alert" className={styles.error}>
        <p>
          <IconAlertCircle size={20} stroke={1.75} aria-hidden="true" />
          {error}
        </p>
        <Button variant="default" onClick={onRetry}>
          Повторить
        </Button>
      </div>
    );
  }
  if (hasItems) return null;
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
