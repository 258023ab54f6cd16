import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import { createPortal } from 'react-dom';
import { layerAround } from '../layers/layers';
import { placeDropdown } from './dropdownPlacement';
import styles from './FilterDropdownPortal.module.css';

interface FilterDropdownPortalProps {
  triggerRef: RefObject<HTMLElement | null>;
  isOpen: boolean;
  onClose?: () => void;
  children: ReactNode;
}

/** Menus and short forms that open beside their button, over the page. The focus moves in, and back to the button. */
export function FilterDropdownPortal({ isOpen, ...layer }: FilterDropdownPortalProps) {
  return isOpen && layer.triggerRef.current ? <DropdownLayer {...layer} /> : null;
}

/** What the arrow keys go through; a button beside an item is reached from that item. */
const MENU_ITEM = '[role^="menuitem"]:not([data-beside])';
const FIELD_OR_BUTTON = 'input, select, textarea, button, a[href]';

/** Moves the focus to where a person starts: the search, the chosen item, the first one. */
export function focusDropdownStart(box: HTMLElement): void {
  // On a phone a focused field would cover half of the list with the keyboard.
  const field = window.matchMedia('(hover: hover)').matches ? box.querySelector<HTMLElement>('input') : null;
  const item = box.querySelector<HTMLElement>(`${MENU_ITEM}[aria-checked="true"]`) ?? box.querySelector(MENU_ITEM);
  (field ?? item ?? box).focus();
}

/** A press within this time still belongs to the opening one. */
const OPENING_MS = 150;

function DropdownLayer({ triggerRef, onClose, children }: Omit<FilterDropdownPortalProps, 'isOpen'>) {
  const layerRef = useRef<HTMLDivElement>(null);
  const close = useEffectEvent(() => onClose?.());

  useLayoutEffect(() => {
    const layer = layerRef.current;
    const trigger = triggerRef.current;
    if (!layer || !trigger) return;
    const place = () => {
      const view = { width: window.innerWidth, height: window.innerHeight };
      const box = placeDropdown(trigger.getBoundingClientRect(), layer.offsetWidth, view);
      for (const [name, value] of Object.entries(box)) layer.style.setProperty(name, value);
    };
    place();
    // Another view of a menu may be wider, and a new choice may push the button out of its scrolling bar.
    const sizes = new ResizeObserver(() => {
      trigger.scrollIntoView({ block: 'nearest', inline: 'nearest' });
      place();
    });
    sizes.observe(layer);
    sizes.observe(trigger);
    window.addEventListener('resize', place);
    window.addEventListener('scroll', place, { capture: true, passive: true });
    return () => {
      sizes.disconnect();
      window.removeEventListener('resize', place);
      window.removeEventListener('scroll', place, { capture: true });
      if (layer.contains(document.activeElement)) trigger.focus({ preventScroll: true });
    };
  }, [triggerRef]);

  useEffect(() => {
    if (layerRef.current) focusDropdownStart(layerRef.current);
    const pressed = ({ target }: MouseEvent) => {
      if (!(target instanceof Node)) return;
      if (!layerRef.current?.contains(target) && !triggerRef.current?.contains(target)) close();
    };
    const start = window.setTimeout(() => document.addEventListener('mousedown', pressed, true), OPENING_MS);
    return () => {
      window.clearTimeout(start);
      document.removeEventListener('mousedown', pressed, true);
    };
  }, [triggerRef]);

  const handleKey = (event: KeyboardEvent<HTMLDivElement>) => {
    const layer = event.currentTarget;
    if (event.key === 'Escape') {
      event.preventDefault();
      onClose?.();
      return;
    }
    if (event.key === 'Tab') {
      const stops = [...layer.querySelectorAll<HTMLElement>(FIELD_OR_BUTTON)].filter(
        (element) => element.tabIndex >= 0,
      );
      const current = stops.findIndex((stop) => stop.matches(':focus'));
      const next = event.shiftKey ? current - 1 : current + 1;
      if (current >= 0 && stops[next]) return;
      // The layer stands at the end of the page; the next stop is what follows the button.
      triggerRef.current?.focus();
      if (event.shiftKey) event.preventDefault();
      onClose?.();
      return;
    }
    const items = [...layer.querySelectorAll<HTMLElement>(MENU_ITEM)];
    const current = items.findIndex((item) => item.matches(':focus'));
    const inText = document.activeElement instanceof HTMLInputElement;
    const next: Record<string, number> = {
      ArrowDown: (current + 1) % items.length,
      ArrowUp: current > 0 ? current - 1 : items.length - 1,
      ...(inText ? {} : { Home: 0, End: items.length - 1 }),
    };
    const item = items[next[event.key] ?? -1];
    if (!item) return;
    event.preventDefault();
    item.focus();
  };

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys belong to the items inside
    <div ref={layerRef} data-menu className={styles.layer} tabIndex={-1} onKeyDown={handleKey}>
      {children}
    </div>,
    layerAround(triggerRef.current),
  );
}
