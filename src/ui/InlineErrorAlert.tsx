import { Button } from '@mantine/core';
import { IconAlertCircle } from '@tabler/icons-react';
import styles from './InlineErrorAlert.module.css';

interface InlineErrorAlertProps {
  message: string;
  /** For support; folded away. */
  details?: string;
  onRetry?: () => void;
  retryText?: string;
  /** Data of an earlier load is still on the screen. */
  stale?: boolean;
  /** The retry is under way. */
  busy?: boolean;
}

/** A failed load, shown where the content would be. */
export function InlineErrorAlert({ message, details, onRetry, ...state }: InlineErrorAlertProps) {
  const { retryText = 'Повторить загрузку', stale = false, busy = false } = state;
  return (
    <div className={styles.alert} role="alert">
      <p className={styles.message}>
        <IconAlertCircle size={20} stroke={1.75} aria-hidden="true" />
        {message}
      </p>
      {stale && <p className={styles.stale}>Показаны ранее загруженные данные. Они могут быть устаревшими.</p>}
      {onRetry && (
        <Button variant="default" onClick={onRetry} disabled={busy}>
          {busy ? 'Загрузка…' : retryText}
        </Button>
      )}
      {details && (
        <details className={styles.details}>
          <summary>Технические сведения для поддержки</summary>
          <pre className="allow-text-select">{details}</pre>
        </details>
      )}
    </div>
  );
}
