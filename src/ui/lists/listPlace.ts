import { Component, type DependencyList, type RefObject, useLayoutEffect, useRef } from 'react';
import { scrollBoxOf, topOfBox } from '../layers/layers';

/** Where somebody reads in a long list. */
export interface ListPlace {
  /** For an element around the list, which stays when the list goes. */
  listRef: RefObject<HTMLDivElement | null>;
  /** How far the list was scrolled when it went. */
  kept: RefObject<number>;
}

/**
 * Somebody who has scrolled far and chooses anew wants to see the first results. `choices` are what people search and filter
 * by. A table that scrolls by itself and stands right in the element goes to its own top.
 */
export function useListPlace(choices: DependencyList): ListPlace {
  const listRef = useRef<HTMLDivElement>(null);
  const kept = useRef(0);
  useLayoutEffect(() => {
    kept.current = 0;
    const ownBox = listRef.current?.querySelector(':scope > [data-scroll-box]');
    (ownBox ?? scrollBoxOf(listRef.current))?.scrollTo(0, 0);
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller states the inputs, as with useEffect
  }, choices);
  return { listRef, kept };
}

/** Stands beside a list that a failed refresh takes away. When it comes back, people read on where they were. */
export function KeptPlace({ place: { listRef, kept } }: { place: ListPlace }) {
  useLayoutEffect(() => {
    const box = scrollBoxOf(listRef.current);
    // The list has its height by the next frame.
    const frame = requestAnimationFrame(() => box?.scrollTo(0, kept.current));
    return () => {
      cancelAnimationFrame(frame);
      kept.current = box?.scrollTop ?? 0;
    };
  }, [listRef, kept]);
  return null;
}

interface SteadyReadingProps {
  place: ListPlace;
  /** As they were loaded. */
  rows: readonly unknown[];
  /** Stands above them. */
  error: string | null;
}

interface Reading {
  row: Element;
  top: number;
}

/**
 * A refresh may bring rows or a failure above the row that somebody reads, which stays where it is on the screen. Stands
 * before the list.
 * Only a class hears of a change before it is on the page.
 */
export class SteadyReading extends Component<SteadyReadingProps> {
  override getSnapshotBeforeUpdate(old: SteadyReadingProps): Reading | null {
    const { place, rows, error } = this.props;
    const box = scrollBoxOf(place.listRef.current);
    // At the very top people see what is new.
    if ((old.rows === rows && old.error === error) || !box?.scrollTop) return null;
    const middle = topOfBox(box) + box.clientHeight / 2;
    // An open group is itself a row around those of its table.
    for (const row of box.querySelectorAll('[data-index]:not(:has(table))')) {
      const { top, bottom } = row.getBoundingClientRect();
      if (bottom > middle) return { row, top };
    }
    return null;
  }

  override componentDidUpdate(_props: SteadyReadingProps, _state: unknown, reading: Reading | null): void {
    const box = reading && scrollBoxOf(reading.row);
    if (reading && box) box.scrollTop += reading.row.getBoundingClientRect().top - reading.top;
  }

  override render() {
    return null;
  }
}
