import { type ReactNode, useEffect, useRef } from 'react';
import styles from './FilterBar.module.css';

/** One row of filters that scrolls sideways. */
export function FilterBar({ children }: { children: ReactNode }) {
  const barRef = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const bar = barRef.current;
    if (!bar) return;
    // A plain mouse wheel turns one way only. React's own listener could not keep the page still.
    const scrollSideways = (event: WheelEvent) => {
      if (event.deltaX !== 0 || event.ctrlKey || bar.scrollWidth <= bar.clientWidth) return;
      event.preventDefault();
      bar.scrollLeft += event.deltaY;
    };
    bar.addEventListener('wheel', scrollSideways, { passive: false });
    return () => bar.removeEventListener('wheel', scrollSideways);
  }, []);

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset ignores the scroll padding that keeps filters out of the fade
    <div ref={barRef} role="group" className={styles.bar} aria-label="Фильтры">
      {children}
    </div>
  );
}
