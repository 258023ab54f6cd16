import { type SetStateAction, useCallback, useRef, useState } from 'react';

let requests = 0;

/** Numbers the requests in the order in which they are sent. */
export function nextRequest(): number {
  requests += 1;
  return requests;
}

/**
 * State that several requests fill. No answer replaces that of a later request, but until that one comes it counts: with
 * a slow back end somebody who asks again and again would otherwise never hear anything.
 */
export function useHeard<T>(initial: T) {
  const [value, setValue] = useState(initial);
  const newest = useRef(0);
  const hear = useCallback((request: number, next: SetStateAction<T>) => {
    if (request < newest.current) return;
    newest.current = request;
    setValue(next);
  }, []);
  return [value, hear] as const;
}
