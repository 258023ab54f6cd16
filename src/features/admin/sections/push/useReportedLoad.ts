import { useEffect } from 'react';
import { useSearchLoad } from '@/lib/async/useSearchLoad';
import { failureText } from '@/lib/http/errorTexts';
import type { ReportError } from '../../sectionTypes';

/** What the section and each of its cards are given. */
export interface PushCardProps {
  adminToken: string;
  onError: ReportError;
}

interface ReportedLoad<T> extends Pick<PushCardProps, 'onError'> {
  load: () => Promise<T>;
  /** Shown where the failure itself says nothing. */
  failure: string;
}

/**
 * Loads once per set of inputs and on `reload`. What is shown stays until the next answer, and after a failure if it was
 * loaded for the same inputs. A failure is told in the console's line, too.
 */
export function useReportedLoad<T>({ load, failure, onError }: ReportedLoad<T>, deps: readonly string[]) {
  const { data, error, loading, reload } = useSearchLoad(
    async () => {
      onError(null);
      try {
        return await load();
      } catch (reason) {
        throw new Error(failureText(reason, failure));
      }
    },
    deps,
    ...deps,
  );
  useEffect(() => {
    if (error !== null) onError(error);
  }, [error, onError]);
  return { answer: data, error, loading, reload };
}
