import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';

/** Calls the newest handler on each window event of this name. */
export function useWindowEvent(name: string, handler: (event: Event) => void): void {
  const handle = useEffectEvent(handler);
  useEffect(() => {
    const listener = (event: Event) => handle(event);
    window.addEventListener(name, listener);
    return () => window.removeEventListener(name, listener);
  }, [name]);
}

/** Calls `onPress` for a mouse-down or touch outside the element, while `active`. */
export function useOutsidePress(ref: RefObject<Element | null>, onPress: () => void, active = true): void {
  const press = useEffectEvent(onPress);
  useEffect(() => {
    if (!active) return;
    const listener = (event: Event) => {
      if (event.target instanceof Node && !ref.current?.contains(event.target)) press();
    };
    document.addEventListener('mousedown', listener);
    document.addEventListener('touchstart', listener, { passive: true });
    return () => {
      document.removeEventListener('mousedown', listener);
      document.removeEventListener('touchstart', listener);
    };
  }, [ref, active]);
}

/** Handlers of an element that reacts to a long press; the click that ends such a press is swallowed. */
export function useLongPress(milliseconds: number, onLong: () => void) {
  const timer = useRef(0);
  const fired = useRef(false);
  const cancel = () => window.clearTimeout(timer.current);
  useEffect(() => () => window.clearTimeout(timer.current), []);
  return {
    onPointerDown: () => {
      fired.current = false;
      cancel();
      timer.current = window.setTimeout(() => {
        fired.current = true;
        onLong();
      }, milliseconds);
    },
    onPointerUp: cancel,
    onPointerLeave: cancel,
    onPointerCancel: cancel,
    onClickCapture: (event: { preventDefault(): void; stopPropagation(): void }) => {
      if (!fired.current) return;
      fired.current = false;
      event.preventDefault();
      event.stopPropagation();
    },
  };
}
