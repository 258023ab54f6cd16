import { useCallback, useEffect, useState } from 'react';
import { useFilterResetListener, usePullRefreshListener } from './events';
import {
  type ListFilterSets,
  loadSharedListFilterSets,
  saveSharedListFilters,
  sharedListFiltersFromSets,
} from './sharedListFilters';

/** The filters that cargo, documents and dashboard have in common: what is chosen on one holds on the others. */
export function useSharedFilters() {
  const [sets, setSets] = useState(loadSharedListFilterSets);
  useEffect(() => saveSharedListFilters(sharedListFiltersFromSets(sets)), [sets]);

  const reload = () => setSets(loadSharedListFilterSets());
  usePullRefreshListener(reload);
  useFilterResetListener(reload);

  const changeSets = useCallback((change: Partial<ListFilterSets>) => setSets((old) => ({ ...old, ...change })), []);
  return { sets, changeSets };
}
