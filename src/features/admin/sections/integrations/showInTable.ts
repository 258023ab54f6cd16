import { scrollBoxOf } from '@/ui/layers';

/** Brings the row of this cell to the nearest edge of its table. Only the table's own box moves, not the page below its reader. */
export function showInTable(cell: HTMLElement): void {
  const row = cell.closest('tr');
  const box = scrollBoxOf(row);
  if (!row || !box) return;
  const { top, bottom } = row.getBoundingClientRect();
  const boxTop = box.getBoundingClientRect().top + box.clientTop;
  const head = box.querySelector('thead')?.offsetHeight ?? 0;
  const hiddenAbove = Math.min(0, top - boxTop - head);
  const hiddenBelow = Math.max(0, bottom - boxTop - box.clientHeight);
  const isCalm = window.matchMedia('(prefers-reduced-motion: reduce)').matches;
  box.scrollBy({ top: hiddenAbove || hiddenBelow, behavior: isCalm ? 'auto' : 'smooth' });
}
