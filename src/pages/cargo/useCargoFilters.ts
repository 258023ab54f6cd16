import { useEffect, useState } from 'react';
import { writeStored } from '@/lib/browser/storage';
import { useFilterResetListener, usePullRefreshListener } from '@/lib/filters/events';
import {
  type ListFilterSets,
  loadSharedListFilterSets,
  saveSharedListFilters,
  sharedListFiltersFromSets,
} from '@/lib/filters/sharedListFilters';

/** What only this screen filters by; "" and "all" let every row pass. */
interface OwnFilters {
  sender: string;
  receiver: string;
  /** Service mode only. */
  vehicle: string;
  lastMile: 'all' | 'self_pickup' | 'delivery';
  pickup: 'all' | 'pickup' | 'terminal_to';
}

const NO_FILTERS: OwnFilters = { sender: '', receiver: '', vehicle: '', lastMile: 'all', pickup: 'all' };

export type CargoFilters = ReturnType<typeof useCargoFilters>;

/** The filters besides the period. Those that the documents and the dashboard have too are shared with them. */
export function useCargoFilters() {
  const [sets, setSets] = useState(loadSharedListFilterSets);
  const [own, setOwn] = useState(NO_FILTERS);

  useEffect(() => saveSharedListFilters(sharedListFiltersFromSets(sets)), [sets]);
  // Earlier versions filtered by role here; a choice left over from them must not come back.
  useEffect(() => writeStored('quarn.cargo.roleFilter', 'all'), []);

  const reloadShared = () => setSets(loadSharedListFilterSets());
  usePullRefreshListener(reloadShared);
  useFilterResetListener(() => {
    reloadShared();
    setOwn(NO_FILTERS);
  });

  return {
    sets,
    own,
    changeSets: (change: Partial<ListFilterSets>) => setSets((old) => ({ ...old, ...change })),
    change: (change: Partial<OwnFilters>) => setOwn((old) => ({ ...old, ...change })),
  };
}
