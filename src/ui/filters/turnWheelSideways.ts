/** A plain mouse wheel turns one way only: over a row that scrolls sideways it moves the row. Gives the means to stop. */
export function turnWheelSideways(row: HTMLElement): () => void {
  const scroll = (event: WheelEvent) => {
    if (event.deltaX !== 0 || event.ctrlKey || row.scrollWidth <= row.clientWidth) return;
    event.preventDefault();
    row.scrollLeft += event.deltaY;
  };
  // React's own listener could not keep the page still.
  row.addEventListener('wheel', scroll, { passive: false });
  return () => row.removeEventListener('wheel', scroll);
}
