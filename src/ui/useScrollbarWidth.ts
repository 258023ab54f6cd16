import { type CSSProperties, useEffect, useState } from 'react';

type ScrollbarStyle = CSSProperties & { '--scrollbar': string };

/**
 * Only the main area scrolls, so its content is narrower than the header by the scrollbar.
 * The width goes into a style variable that header and tab bar leave free at their end.
 */
export function useScrollbarWidth(main: HTMLElement | null): ScrollbarStyle {
  const [width, setWidth] = useState(0);
  useEffect(() => {
    if (!main) return;
    const observer = new ResizeObserver(() => setWidth(main.offsetWidth - main.clientWidth));
    observer.observe(main);
    return () => observer.disconnect();
  }, [main]);
  return { '--scrollbar': `${width}px` };
}
