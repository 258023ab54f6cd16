const SLICE_MS = 4;

/** Yielded by work that wants a frame before its next, long step. */
export const END_OF_SLICE = Symbol();

/** Does work that nobody waits for a few milliseconds at a time, with room for a frame in between. Gives the means to stop. */
export function workInSlices(work: Iterator<unknown>): () => void {
  const workOn = () => {
    const end = performance.now() + SLICE_MS;
    while (performance.now() < end) {
      const { done, value } = work.next();
      if (done) return;
      if (value === END_OF_SLICE) break;
    }
    timer = window.setTimeout(workOn, SLICE_MS);
  };
  // The rows are to be on the screen first.
  let timer = window.setTimeout(workOn, 200);
  return () => window.clearTimeout(timer);
}
