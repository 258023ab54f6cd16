import { useCallback, useRef, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import type { PnlParams } from '../../pnl/pnlClient';
import { defaultPnlFilter, type PnlFilter, type PnlQuery, pnlFilterToQuery } from './pnlFilter';

export interface PnlView<T> {
  filter: PnlFilter;
  setField: (field: keyof PnlFilter, value: string) => void;
  /** While `loading`, those of the former filter: show them dimmed, or not at all. */
  data: T | null;
  /** For what the view itself adds to an answer. */
  setData: (change: (data: T | null) => T) => void;
  error: string | null;
  loading: boolean;
  reload: () => void;
}

interface Outcome<T> {
  /** The question that it answers. */
  asked: string;
  data: T | null;
  error: string | null;
}

/**
 * A view of a period: its filter, and what `load` gives for it. `load` throws where there is nothing to show.
 * `more` is what the view filters by besides; it travels with the query. Without a month nothing is asked.
 */
export function usePnlView<T>(load: (query: PnlQuery & PnlParams) => Promise<T>, more?: PnlParams): PnlView<T> {
  const [filter, setFilter] = useState(defaultPnlFilter);
  const [round, setRound] = useState(0);
  const [outcome, setOutcome] = useState<Outcome<T> | null>(null);
  const period = pnlFilterToQuery(filter);
  const query = period && { ...period, ...more };
  const asked = query ? `${round} ${JSON.stringify(query)}` : '';

  const isAsking = useRef(false);
  useAsyncEffect(
    async (isCurrent) => {
      isAsking.current = query !== null;
      if (!query) return;
      const settle = (answer: Omit<Outcome<T>, 'asked'>) => {
        if (!isCurrent()) return;
        isAsking.current = false;
        setOutcome({ asked, ...answer });
      };
      try {
        settle({ data: await load(query), error: null });
      } catch (failure) {
        settle({ data: null, error: failureText(failure, 'Ошибка загрузки данных') });
      }
    },
    [asked],
  );

  const setField = useCallback((field: keyof PnlFilter, value: string) => {
    setFilter((old) => ({ ...old, [field]: value }));
  }, []);
  const reload = useCallback(() => setRound((count) => count + 1), []);
  const setData = useCallback(
    (change: (data: T | null) => T) => {
      setOutcome((old) => ({ asked: '', error: null, ...old, data: change(old?.data ?? null) }));
      // The answer on its way may not know of it, and would take it away.
      if (isAsking.current) reload();
    },
    [reload],
  );

  const loading = asked !== '' && outcome?.asked !== asked;
  return {
    filter,
    setField,
    data: asked ? (outcome?.data ?? null) : null,
    setData,
    error: asked && !loading ? (outcome?.error ?? null) : null,
    loading,
    reload,
  };
}
