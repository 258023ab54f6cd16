/*
 * Catches what a section throws while rendering and puts a message in its place. An error of the
 * class BundleOutOfReach gets the bundle message with the boundary's own retry; the others go to
 * SectionFailure, which asks for an automatic reload if the chunk is stale and offers a button in
 * any case.
 */
import { Button } from '@mantine/core';
import { type ReactNode, useEffect, useState } from 'react';
import { readQuery } from '@/lib/browser/address';
import { reloadPage } from '@/lib/browser/reload';
import { readStored } from '@/lib/browser/storage';
import { BundleOutOfReach, ensureStaleChunkReload, isStaleChunkError } from '@/lib/bundles/staleChunks';
import { isPageInReach } from '@/lib/http/pageInReach';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BundleFailure } from '@/ui/LazyPart';
import styles from './SectionErrorBoundary.module.css';

interface SectionErrorBoundaryProps {
  section: string;
  children: ReactNode;
}

/** Keeps a failing section from taking header and tab bar with it. */
export function SectionErrorBoundary({ section, children }: SectionErrorBoundaryProps) {
  // The key ties the boundary to its section: a switch mounts a new one, where otherwise the error
  // caught in one section would still cover the next.
  return (
    <ErrorBoundary
      key={section}
      fallback={(error, retry) =>
        error instanceof BundleOutOfReach ? (
          <div className={styles.failure}>
            <BundleFailure error={error} onRetry={retry} />
          </div>
        ) : (
          <SectionFailure section={section} error={error} onRetry={retry} />
        )
      }
    >
      {children}
    </ErrorBoundary>
  );
}

interface SectionFailureProps {
  section: string;
  error: Error;
  onRetry: () => void;
}

function SectionFailure({ section, error, onRetry }: SectionFailureProps) {
  const [reloading, setReloading] = useState(false);
  const isBundle = isStaleChunkError(error);
  useEffect(() => {
    // Until the answer arrives, and if it is false, the alert with the error's message stays; true
    // swaps it for the note about the reload.
    if (isBundle) void ensureStaleChunkReload().then(setReloading);
  }, [isBundle]);
  return (
    <div className={styles.failure}>
      <p>Ошибка в разделе ({section}).</p>
      {reloading ? (
        <p className={styles.note} role="status">
          Вышло обновление приложения. Страница перезагрузится автоматически…
        </p>
      ) : (
        <InlineErrorAlert
          message="Не удалось показать раздел. Попробуйте обновить страницу. Если ошибка повторится, передайте технические сведения поддержке."
          details={error.message}
        />
      )}
      <Button
        variant="default"
        onClick={async () => {
          // Reach is tested first, since reloading without a connection would lose the running
          // app; then only the boundary retries. Otherwise the plain reload runs just when
          // ensureStaleChunkReload answers false, so the two don't compete.
          if (!(await isPageInReach())) onRetry();
          else if (!(await ensureStaleChunkReload())) reloadPage();
        }}
      >
        Обновить страницу
      </Button>
      {section === 'Документы' && wantsDocumentsDebug() && (
        <details>
          <summary>Debug details</summary>
          <pre className="allow-text-select">{debugText(error)}</pre>
        </details>
      )}
    </div>
  );
}

/**
 * Only the exact text 1 counts, in the query or in storage; debug_docs=true leaves the details
 * hidden.
 */
function wantsDocumentsDebug(): boolean {
  return readQuery('debug_docs') === '1' || readStored('quarn.debug.docs') === '1';
}

/**
 * Empty strings get the placeholders too, because || is used and not ??.
 */
function debugText(error: Error): string {
  return [
    `name: ${error.name || 'Error'}`,
    `message: ${error.message || '-'}`,
    `path: ${window.location.pathname}${window.location.search}`,
    `userAgent: ${navigator.userAgent}`,
    '',
    'stack:',
    error.stack || '(empty)',
  ].join('\n');
}
