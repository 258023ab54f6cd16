/*
 * Lays filters out in a sideways scrolling toolbar and counts the chosen ones hidden at each end.
 * The counts come from the DOM, not from props: one `useChosenBehind` per edge watches the bar and
 * counts again when something moves or changes. A count above zero marks the edge and shows an
 * `EdgeCount` button; pressing it scrolls the bar, and that scroll updates the counts in turn.
 */
import { IconChevronLeft, IconChevronRight } from '@tabler/icons-react';
import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { countChosenBehind, type Edge, wayToChosenBehind } from './chosenBehindEdge';
import styles from './FilterBar.module.css';
import { oneTabStop } from './oneTabStop';
import { turnWheelSideways } from './turnWheelSideways';

/** One row of filters that scrolls sideways. Its edges say how many chosen filters lie behind them. */
export function FilterBar({ children }: { children: ReactNode }) {
  const barRef = useRef<HTMLDivElement>(null);
  const start = useChosenBehind(barRef, 'start');
  const end = useChosenBehind(barRef, 'end');

  // Both helpers work on the element itself and return the function that undoes them, which has to
  // run on unmount.
  useEffect(() => {
    const bar = barRef.current;
    if (!bar) return;
    const stopWheel = turnWheelSideways(bar);
    const stopKeys = oneTabStop(bar);
    return () => {
      stopWheel();
      stopKeys();
    };
  }, []);

  return (
    <div className={styles.frame}>
      <div
        ref={barRef}
        role="toolbar"
        className={styles.bar}
        aria-label="Фильтры"
        data-hides-start={start > 0}
        data-hides-end={end > 0}
      >
        {children}
      </div>
      {start > 0 && <EdgeCount barRef={barRef} edge="start" count={start} />}
      {end > 0 && <EdgeCount barRef={barRef} edge="end" count={end} />}
    </div>
  );
}

function useChosenBehind(barRef: RefObject<HTMLElement | null>, edge: Edge): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    const bar = barRef.current;
    if (!bar) return;
    const look = () => setCount(countChosenBehind(bar, edge));
    // An observer also reports once when it starts to observe, which gives the first count without
    // a separate call.
    const sizes = new ResizeObserver(look);
    sizes.observe(bar);
    const choices = new MutationObserver(look);
    // The bar can keep its size while its filters change, so these are watched as well:
    // `data-active` for a choice, text for a label that alters the width, and children for filters
    // that come and go.
    choices.observe(bar, { childList: true, characterData: true, subtree: true, attributeFilter: ['data-active'] });
    bar.addEventListener('scroll', look, { passive: true });
    return () => {
      sizes.disconnect();
      choices.disconnect();
      bar.removeEventListener('scroll', look);
    };
  }, [barRef, edge]);
  return count;
}

interface EdgeCountProps {
  barRef: RefObject<HTMLElement | null>;
  edge: Edge;
  count: number;
}

function EdgeCount({ barRef, edge, count }: EdgeCountProps) {
  const behavior = usePrefersReducedMotion() ? 'auto' : 'smooth';
  const Icon = edge === 'start' ? IconChevronLeft : IconChevronRight;
  const title = `Показать выбранные фильтры: ${count}`;
  return (
    <button
      type="button"
      // Keys bring every filter into sight by themselves.
      tabIndex={-1}
      className={styles.count}
      data-edge={edge}
      title={title}
      aria-label={title}
      // The button goes with its last filter and would take the focus along.
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => {
        const bar = barRef.current;
        // `scrollBy` takes a distance from the current position, so the way is measured at the
        // press. Without a bar, the optional call skips the measuring too.
        bar?.scrollBy({ left: wayToChosenBehind(bar, edge), behavior });
      }}
    >
      {count}
      <Icon size={16} stroke={2} aria-hidden="true" />
    </button>
  );
}
