import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { moveFocus } from '@/ui/filters/oneTabStop';
import styles from './DocumentSectionTabs.module.css';
import type { DocumentSectionKey } from './documentSections';

interface DocumentSectionTabsProps {
  allowedDocSections: readonly DocumentSectionKey[];
  docSection: DocumentSectionKey;
  onSelectSection: (section: DocumentSectionKey) => void;
}

const SLIDE = { duration: 240, easing: 'cubic-bezier(0.22, 1, 0.36, 1)' };

/** The tabs in one row that scrolls sideways. For the keyboard the row is one stop: arrows move in it, Enter chooses. */
export function DocumentSectionTabs({ allowedDocSections, docSection, onSelectSection }: DocumentSectionTabsProps) {
  const still = usePrefersReducedMotion();
  const markRef = useRef<HTMLSpanElement>(null);
  const show = (button: Element | null | undefined): void => {
    button?.scrollIntoView({ behavior: still ? 'auto' : 'smooth', block: 'nearest', inline: 'nearest' });
  };
  useSlidingMark(markRef, docSection, still);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another tab moves the row
  useEffect(() => show(markRef.current?.parentElement), [docSection]);

  return (
    <div
      role="toolbar"
      aria-label="Раздел документов"
      aria-orientation="horizontal"
      className={styles.strip}
      onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll('button')])}
    >
      {allowedDocSections.map((section) => (
        <button
          key={section}
          type="button"
          className={styles.tab}
          aria-pressed={section === docSection}
          tabIndex={section === docSection ? 0 : -1}
          onClick={() => onSelectSection(section)}
          onFocus={(event) => show(event.currentTarget)}
        >
          {section}
          {section === docSection && <span ref={markRef} className={styles.mark} />}
        </button>
      ))}
    </div>
  );
}

/** The mark belongs to the chosen button; after a change it comes over from the former one. */
function useSlidingMark(markRef: RefObject<HTMLElement | null>, docSection: DocumentSectionKey, still: boolean) {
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
  }, [docSection]);
}
