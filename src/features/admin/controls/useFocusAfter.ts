import { useFocusBack } from './useFocusBack';

/** Whoever has scrolled on stays there: a list may be longer than the screen. */
const IN_PLACE: FocusOptions = { preventScroll: true };

/**
 * Gives the ref of a list from which the keyboard goes on when what was pressed is gone by the end of its action, or can no
 * longer be pressed. `loading`: the list loads anew because of it.
 */
export function useFocusAfter<List extends HTMLElement>(busy: boolean, loading: boolean) {
  return useFocusBack<List>(busy, loading, IN_PLACE);
}
