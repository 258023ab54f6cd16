import { useEffect } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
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
 * Loads once per set of inputs and on `reload`. What is shown stays until the next answer, and a failure is one: it empties
 * the screen and is told in the console's line, too.
 */
export function useReportedLoad<T>({ load, failure, onError }: ReportedLoad<T>, deps: readonly unknown[]) {
  const { data, loading, reload } = useLatestLoad(
    async () => {
      onError(null);
      try {
        return { answer: await load(), error: null };
      } catch (reason) {
        return { answer: null, error: failureText(reason, failure) };
      }
    },
    deps,
    [],
  );
  useEffect(() => {
    if (data?.error) onError(data.error);
  }, [data, onError]);
  return { answer: data?.answer ?? null, error: data?.error ?? null, loading, reload };
}
