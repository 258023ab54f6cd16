/*
 * Wraps the console in an error boundary and replaces it with a failure card when drawing throws.
 * The card shows the message of the error and a button that calls onBack.
 */
import { Button } from '@mantine/core';
import type { ReactNode } from 'react';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import styles from './console.module.css';

interface AdminErrorBoundaryProps {
  /**
   * Has to work without the console's own content, which is gone once the card is shown.
   */
  onBack: () => void;
  children: ReactNode;
}

/** Catches what fails while the console is drawn. The sign-in form stands outside. */
export function AdminErrorBoundary({ onBack, children }: AdminErrorBoundaryProps) {
  return (
    <ErrorBoundary
      logLabel="AdminPage error:"
      fallback={(error) => (
        <main className={styles.signIn}>
          <div className={`q-card ${styles.failure}`} role="alert">
            <h1>Ошибка загрузки админки</h1>
            <p className={styles.hint}>{error.message}</p>
            <Button variant="default" onClick={onBack}>
              ← В приложение
            </Button>
          </div>
        </main>
      )}
    >
      {children}
    </ErrorBoundary>
  );
}
