import { useCallback, useMemo, useState } from 'react';
import { toggled } from '@/lib/lists/toggled';

export interface OpenLines {
  isOpen: (key: string) => boolean;
  toggle: (key: string) => void;
}

/** Which lines of a long list are open. They can't keep that themselves: far from the window they aren't there. */
export function useOpenLines(): OpenLines {
  const [keys, setKeys] = useState<ReadonlySet<string>>(new Set());
  const toggle = useCallback((key: string) => setKeys((old) => toggled(old, key)), []);
  return useMemo(() => ({ isOpen: (key) => keys.has(key), toggle }), [keys, toggle]);
}
