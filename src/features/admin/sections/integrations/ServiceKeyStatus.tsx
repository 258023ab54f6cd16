import { Button } from '@mantine/core';
import type { ReactNode } from 'react';
import styles from './integrations.module.css';

interface KeyLineProps {
  /** The variable of the back end that holds the key. */
  name: string;
  /** Null while nobody knows. */
  isConfigured: boolean | null;
  hint: string;
}

export function KeyLine({ name, isConfigured, hint }: KeyLineProps) {
  if (isConfigured === null) return <p>{name}: —</p>;
  return (
    <p data-tone={isConfigured ? undefined : 'danger'}>
      {name}: {isConfigured ? `настроен (${hint || 'скрыт'})` : 'не задан'}
    </p>
  );
}

interface ServiceKeyStatusProps {
  /** Why it isn't known whether the keys are there. */
  error: string | null;
  onRetry: () => void;
  /** A line for each key. */
  children: ReactNode;
}

export function ServiceKeyStatus({ error, onRetry, children }: ServiceKeyStatusProps) {
  return (
    <div className={styles.keys}>
      {children}
      {error && (
        <div role="alert" className={styles.row}>
          {error}
          <Button size="xs" variant="default" onClick={onRetry}>
            Повторить
          </Button>
        </div>
      )}
    </div>
  );
}
