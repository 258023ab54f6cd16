import { useEffect, useState } from 'react';
import { writeStored } from '@/lib/browser/storage';
import { useFilterResetListener } from '@/lib/filters/events';
import { useSharedFilters } from '@/lib/filters/useSharedFilters';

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

/** The filters besides the period: those shared with other sections, and those of this screen alone. */
export function useCargoFilters() {
  const shared = useSharedFilters();
  const [own, setOwn] = useState(NO_FILTERS);
  useFilterResetListener(() => setOwn(NO_FILTERS));
  // Earlier versions filtered by role here; a choice left over from them must not come back.
  useEffect(() => writeStored('quarn.cargo.roleFilter', 'all'), []);
  return { ...shared, own, change: (change: Partial<OwnFilters>) => setOwn((old) => ({ ...old, ...change })) };
}
