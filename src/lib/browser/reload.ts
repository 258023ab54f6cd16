/** What a reload would cut off, such as a password on its way into storage. */
const unfinished = new Set<Promise<unknown>>();
/** Storage that does not answer gets a moment, not a veto. */
const PATIENCE_MS = 5_000;

/** Every reload that the application starts itself waits for this work, however it ends. */
export function finishBeforeReload(work: Promise<unknown>): void {
  unfinished.add(work);
  const forget = () => unfinished.delete(work);
  work.then(forget, forget);
}

/** Leaves the page by `leave`: at once, unless something has to be finished first. */
export async function leavePage(leave: () => void): Promise<void> {
  if (unfinished.size > 0) {
    const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
    await Promise.race([Promise.allSettled(unfinished), patience]);
  }
  leave();
}

export function reloadPage(): void {
  void leavePage(() => window.location.reload());
}
