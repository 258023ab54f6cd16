import { useEffect } from 'react';
import { tabHasHeaderSearch } from './tabs';

/** Closes and empties the header's search on tabs that have none. Between tabs with search the text stays. */
export function useResetSearchOnTab(
  tab: string,
  setSearchOpen: (open: boolean) => void,
  setSearchText: (text: string) => void,
): void {
  useEffect(() => {
    if (tabHasHeaderSearch(tab)) return;
    setSearchOpen(false);
    setSearchText('');
  }, [tab, setSearchOpen, setSearchText]);
}
