import { useCallback, useState } from 'react';

/** Whether an element, the one that gets `ref`, is at least so many pixels wide. What stands in it may grow as often as it likes. */
export function useHasRoom(leastWidth: number) {
  const [hasRoom, setHasRoom] = useState(true);
  const ref = useCallback(
    (element: HTMLElement | null) => {
      if (!element) return;
      const look = () => setHasRoom(element.clientWidth >= leastWidth);
      look();
      const sizes = new ResizeObserver(look);
      sizes.observe(element);
      return () => sizes.disconnect();
    },
    [leastWidth],
  );
  return { ref, hasRoom };
}
