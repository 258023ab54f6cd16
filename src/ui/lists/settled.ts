import { createContext, type RefObject, useContext, useDeferredValue, useRef } from 'react';

/** What `useVirtualRows` knows of the rows that it has just handed out: whether all of them are new. */
export const AllNew = createContext<RefObject<boolean>>({ current: false });

/** And whether the list rushes by: with each step of the scrolling all rows are others. */
export const Rushing = createContext(false);

/**
 * For a row of a long list: false while it rushes by. Where all rows are new at once, each is first drawn without what
 * nobody reads in passing, and completed as soon as the list slows down. The room for the rest has to be there already.
 */
export function useSettled(): boolean {
  const allNew = useContext(AllNew);
  const rushing = useContext(Rushing);
  // With a first value the row is drawn twice, even where that is the same one.
  const settled = useDeferredValue(!rushing, !rushing && allNew.current ? false : undefined);
  // A row that holds the focus stays while the others rush by, and must not lose what has it.
  const complete = useRef(false);
  complete.current ||= settled;
  return complete.current;
}
