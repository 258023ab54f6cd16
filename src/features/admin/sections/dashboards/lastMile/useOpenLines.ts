import { useCallback, useMemo, useState } from 'react';

export interface OpenLines {
  isOpen: (key: string) => boolean;
  toggle: (key: string) => void;
}

/** Which lines of a long list are open. They can't keep that themselves: far from the window they aren't there. */
export function useOpenLines(): OpenLines {
  const [keys, setKeys] = useState<ReadonlySet<string>>(new Set());
  const toggle = useCallback((key: string) => {
    setKeys((old) => {
      const next = new Set(old);
      if (!next.delete(key)) next.add(key);
      return next;
    });
  }, []);
  return useMemo(() => ({ isOpen: (key) => keys.has(key), toggle }), [keys, toggle]);
}
