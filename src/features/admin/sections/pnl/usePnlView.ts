import { useCallback, useState } from 'react';
import { type Load, useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { PNL_DATA, type PnlParams } from '../../pnl/pnlClient';
import { defaultPnlFilter, type PnlFilter, type PnlQuery, pnlFilterToQuery } from './pnlFilter';

/** While it is `loading`, the data are those of the former filter: show them dimmed, or not at all. */
export interface PnlView<T> extends Load<T> {
  filter: PnlFilter;
  setField: (field: keyof PnlFilter, value: string) => void;
}

/**
 * A view of a period: its filter, and what `load` gives for it. `load` throws where there is nothing to show.
 * `more` is what the view filters by besides; it travels with the query. Without a month nothing is asked.
 */
export function usePnlView<T>(load: (query: PnlQuery & PnlParams) => Promise<T>, more?: PnlParams): PnlView<T> {
  const [filter, setFilter] = useState(defaultPnlFilter);
  const period = pnlFilterToQuery(filter);
  const query = period && { ...period, ...more };
  const answer = async (asked: PnlQuery & PnlParams) => {
    try {
      return await load(asked);
    } catch (failure) {
      throw new Error(failureText(failure, 'Ошибка загрузки данных'));
    }
  };
  const view = useLatestLoad(query && (() => answer(query)), [JSON.stringify(query)], [], PNL_DATA);
  const setField = useCallback((field: keyof PnlFilter, value: string) => {
    setFilter((old) => ({ ...old, [field]: value }));
  }, []);
  // Beside a failure the figures of another filter would pass for those that were asked for.
  return { ...view, data: view.error === null ? view.data : null, filter, setField };
}
