import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { moveFocus } from './filters/oneTabStop';
import styles from './SectionTabs.module.css';

interface SectionTabsProps<Tab extends string> {
  /** Accessible name of the row. */
  label: string;
  tabs: readonly { key: Tab; text: ReactNode }[];
  /** May belong to another row. */
  value: string;
  onChoose: (tab: Tab) => void;
}

/** Text fades at the edges of the row. */
const FADE_PX = 32;
const SLIDE = { duration: 240, easing: 'cubic-bezier(0.22, 1, 0.36, 1)' };

/** The tabs in one row that scrolls sideways. For the keyboard the row is one stop: arrows move in it, Enter chooses. */
export function SectionTabs<Tab extends string>({ label, tabs, value, onChoose }: SectionTabsProps<Tab>) {
  const still = usePrefersReducedMotion();
  const markRef = useRef<HTMLSpanElement>(null);
  /** Moves the row alone: it may stand below what somebody is reading. */
  const show = (button: HTMLElement | null | undefined): void => {
    const row = button?.parentElement;
    if (!row) return;
    const least = button.offsetLeft + button.offsetWidth + FADE_PX - row.clientWidth;
    const left = Math.min(Math.max(row.scrollLeft, least), button.offsetLeft - FADE_PX);
    row.scrollTo({ left, behavior: still ? 'auto' : 'smooth' });
  };
  useSlidingMark(markRef, value, still);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another tab moves the row
  useEffect(() => show(markRef.current?.parentElement), [value]);

  const tabStop = tabs.some(({ key }) => key === value) ? value : tabs[0]?.key;
  return (
    <div
      role="toolbar"
      aria-label={label}
      aria-orientation="horizontal"
      className={styles.strip}
      onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll('button')])}
    >
      {tabs.map(({ key, text }) => (
        <button
          key={key}
          type="button"
          className={styles.tab}
          aria-pressed={key === value}
          tabIndex={key === tabStop ? 0 : -1}
          onClick={() => onChoose(key)}
          onFocus={(event) => show(event.currentTarget)}
        >
          {text}
          {key === value && <span ref={markRef} className={styles.mark} />}
        </button>
      ))}
    </div>
  );
}

/** The mark belongs to the chosen button; after a change it comes over from the former one. */
function useSlidingMark(markRef: RefObject<HTMLElement | null>, value: string, still: boolean) {
  const former = useRef<{ left: number; width: number } | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the mark slides when the tab changes, and only then
  useLayoutEffect(() => {
    const button = markRef.current?.parentElement;
    if (!button) return;
    const place = { left: button.offsetLeft, width: button.offsetWidth };
    const from = former.current;
    former.current = place;
    if (!from || still) return;
    const shift = `translateX(${from.left - place.left}px) scaleX(${from.width / place.width})`;
    markRef.current?.animate([{ transform: shift }, { transform: 'none' }], SLIDE);
  }, [value]);
}
