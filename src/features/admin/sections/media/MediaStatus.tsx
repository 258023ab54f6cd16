import { Button } from '@mantine/core';
import { FormError } from '@/ui/forms/FormError';
import { CellSpinner } from '@/ui/Spinner';
import styles from './media.module.css';

interface MediaStatusProps {
  loading: boolean;
  error: string | null;
  /** Loads again, where the failure is that of a load. */
  onRetry?: () => void;
}

/** One line above a part. It has its room always, and a failure stays in sight however far the part is scrolled. */
export function MediaStatus({ loading, error, onRetry }: MediaStatusProps) {
  return (
    <div className={styles.status} data-failed={error !== null || undefined}>
      <FormError>{error}</FormError>
      {error && onRetry && (
        <Button variant="default" size="xs" onClick={onRetry}>
          Повторить
        </Button>
      )}
      <p role="status">
        {loading && (
          <>
            <CellSpinner />
            Загрузка…
          </>
        )}
      </p>
    </div>
  );
}
