/** The side of a scrolling row at which filters disappear. */
export type Edge = 'start' | 'end';

/** The chosen filters that cannot be read at an edge of the scrolling row, and the part of the window where they could. */
function look(row: HTMLElement, edge: Edge) {
  const box = row.getBoundingClientRect();
  const covered = Number.parseFloat(getComputedStyle(row).scrollPaddingRight);
  const sight = { left: box.left + covered, right: box.right - covered };
  const chosen = [...row.querySelectorAll('[data-active="true"]')].map((filter) => filter.getBoundingClientRect());
  const hidden = chosen.filter(({ left, right }) => {
    const middle = (left + right) / 2;
    return edge === 'start' ? middle < sight.left : middle > sight.right;
  });
  return { sight, hidden };
}

export function countChosenBehind(row: HTMLElement, edge: Edge): number {
  return look(row, edge).hidden.length;
}

/** How far the row has to scroll to show the hidden ones: all, or the nearest first where they don't fit together. */
export function wayToChosenBehind(row: HTMLElement, edge: Edge): number {
  const { sight, hidden } = look(row, edge);
  const toStart = hidden.map(({ left }) => left - sight.left);
  const toEnd = hidden.map(({ right }) => right - sight.right);
  return edge === 'start'
    ? Math.max(Math.min(...toStart), Math.max(...toEnd))
    : Math.min(Math.max(...toEnd), Math.min(...toStart));
}
