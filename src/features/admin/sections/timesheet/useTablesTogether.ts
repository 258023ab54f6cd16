import { type UIEvent, useLayoutEffect, useRef } from 'react';
import { getTodayDate } from '@/lib/dates/periods';
import type { DepartmentSheet } from './timesheetGroups';
import type { MonthDay } from './timesheetMonth';

/** The boxes of the departments; the payouts inside of them have boxes of their own. */
const BOXES = '[data-scroll-box]:has(> [role="grid"])';

/**
 * The departments are one sheet: whoever moves one table sideways moves all, so that each day stands below itself. In the
 * present month they begin at today. Gives the props of what is around them.
 */
export function useTablesTogether(days: readonly MonthDay[], sheets: readonly DepartmentSheet[]) {
  const tables = useRef<HTMLDivElement>(null);
  /** In pixels from the first day. */
  const place = useRef(0);

  useLayoutEffect(() => {
    const today = days.find(({ iso }) => iso === getTodayDate());
    place.current = today ? placeOf(today, tables.current) : 0;
  }, [days]);

  // A search brings tables, and each new one begins at its first day.
  const departments = sheets.map(({ department }) => department).join('\n');
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useLayoutEffect(() => {
    for (const box of boxesIn(tables.current)) box.scrollLeft = place.current;
  }, [days, departments]);

  return {
    ref: tables,
    onScrollCapture({ target }: UIEvent) {
      if (!(target instanceof HTMLElement && target.matches(BOXES))) return;
      const { scrollLeft, scrollWidth, clientWidth } = target;
      // One that follows, as far as it can; or somebody moves up and down.
      if (Math.abs(scrollLeft - Math.min(place.current, scrollWidth - clientWidth)) < 1) return;
      place.current = scrollLeft;
      for (const box of boxesIn(tables.current)) if (box !== target) box.scrollLeft = scrollLeft;
    },
  };
}

const boxesIn = (tables: HTMLElement | null) => tables?.querySelectorAll<HTMLElement>(BOXES) ?? [];

/** How far the sheet has to move until the day stands beside the names. */
function placeOf({ day }: MonthDay, tables: HTMLElement | null): number {
  const [box] = boxesIn(tables);
  const [name, ...heads] = box?.querySelectorAll('thead th') ?? [];
  const head = heads[day - 1];
  if (!box || !name || !head) return 0;
  // The names are pinned to the very edge.
  const pinned = box.getBoundingClientRect().left + box.clientLeft + name.getBoundingClientRect().width;
  return box.scrollLeft + head.getBoundingClientRect().left - pinned;
}
