import { type KeyboardEvent, type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react';

interface RowDragOptions<Id extends string> {
  /** The rows from top to bottom. */
  ids: readonly Id[];
  /** Whether the row may take the place of the other one. */
  canMove?: (id: Id, target: Id) => boolean;
  onMove: (id: Id, target: Id) => void;
  /** Ends a drag, too. */
  locked?: boolean;
}

const KEY_STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };
/** So near to an edge of the list it scrolls on, by so much in every frame. */
const EDGE = 48;
const SCROLL_STEP = 9;

/**
 * Rows that are put into another order by their grips, with a finger, the mouse or the arrow keys. The platform's own
 * dragging does not work by touch. The list takes `listRef`, its rows `data-row` with their id.
 */
export function useRowDrag<Id extends string>({ ids, canMove = () => true, onMove, ...state }: RowDragOptions<Id>) {
  const { locked = false } = state;
  const [list, listRef] = useState<HTMLElement | null>(null);
  const pointer = useRef({ x: 0, y: 0 });
  const [drag, setDrag] = useState<{ id: Id; over: Id | undefined } | null>(null);
  // A disabled grip no longer tells that it was let go.
  if (locked && drag) setDrag(null);

  const may = (id: Id, target: Id | undefined): target is Id =>
    target !== undefined && target !== id && !locked && canMove(id, target);

  const targetUnderPointer = (id: Id): Id | undefined => {
    const { x, y } = pointer.current;
    const row = document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-row]');
    const target = list?.contains(row ?? null) ? ids.find((one) => one === row?.dataset.row) : undefined;
    return may(id, target) ? target : undefined;
  };

  const followPointer = useEffectEvent(() => {
    if (!list || !drag) return;
    const { top, bottom } = list.getBoundingClientRect();
    if (pointer.current.y < top + EDGE) list.scrollTop -= SCROLL_STEP;
    else if (pointer.current.y > bottom - EDGE) list.scrollTop += SCROLL_STEP;
    const over = targetUnderPointer(drag.id);
    if (over !== drag.over) setDrag({ ...drag, over });
  });
  const isDragging = drag !== null;
  useEffect(() => {
    if (!isDragging) return;
    // By frames, not by events: a finger held still at the edge keeps the list moving.
    const step = () => {
      followPointer();
      frame = requestAnimationFrame(step);
    };
    let frame = requestAnimationFrame(step);
    return () => cancelAnimationFrame(frame);
  }, [isDragging]);

  const gripProps = (id: Id) => ({
    onKeyDown: (event: KeyboardEvent) => {
      const step = KEY_STEPS[event.key];
      if (!step) return;
      event.preventDefault();
      const target = ids[ids.indexOf(id) + step];
      if (may(id, target)) onMove(id, target);
    },
    onPointerDown: (event: PointerEvent) => {
      if (!event.isPrimary || event.button !== 0 || locked) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      pointer.current = { x: event.clientX, y: event.clientY };
      setDrag({ id, over: undefined });
    },
    onPointerMove: (event: PointerEvent) => {
      pointer.current = { x: event.clientX, y: event.clientY };
    },
    onPointerUp: () => {
      const target = drag && targetUnderPointer(drag.id);
      // Moving the row takes its grip out of the page for a moment, which then never hears that it lost the pointer.
      setDrag(null);
      if (drag && target) onMove(drag.id, target);
    },
    onLostPointerCapture: () => setDrag(null),
  });

  return { listRef, gripProps, draggedId: drag?.id ?? null, overId: drag?.over };
}
