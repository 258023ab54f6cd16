import { createContext, type RefObject, useContext, useDeferredValue } from 'react';

/** What `useVirtualRows` knows of the rows that it has just handed out: whether all of them are new. */
export const AllNew = createContext<RefObject<boolean>>({ current: false });

/**
 * For a row of a long list: false while it rushes by. Where all rows are new at once, each is first drawn without what
 * nobody reads in passing, and completed right after; rows that have left the window by then never are. The room for the
 * rest has to be there already.
 */
export function useSettled(): boolean {
  const allNew = useContext(AllNew);
  return useDeferredValue(true, !allNew.current);
}
