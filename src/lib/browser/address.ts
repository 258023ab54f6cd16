/**
 * Edits the page's address in place of the current history entry, whose state it empties unless one is given.
 * An address that cannot be written stays as it is.
 */
export function replaceAddress(edit: (url: URL) => void, state: unknown = null): void {
  try {
    const url = new URL(window.location.href);
    edit(url);
    if (url.href !== window.location.href) window.history.replaceState(state, '', url);
  } catch {
    // Some hosts forbid it; nothing depends on it.
  }
}

/** A query parameter of the page's address, or null. */
export function readQuery(name: string): string | null {
  return new URLSearchParams(window.location.search).get(name);
}
