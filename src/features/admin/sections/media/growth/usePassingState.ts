import { useEffect, useState } from 'react';

/** A state that returns to `rest` by itself. Every change begins the wait anew. */
export function usePassingState<T>(rest: T, milliseconds: number) {
  const [value, setValue] = useState(rest);
  useEffect(() => {
    if (value === rest) return;
    const timer = setTimeout(() => setValue(rest), milliseconds);
    return () => clearTimeout(timer);
  }, [value, rest, milliseconds]);
  return [value, setValue] as const;
}
