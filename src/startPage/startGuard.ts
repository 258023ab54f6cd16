import { ensureStaleChunkReload, showStaleBundleScreen } from '@/lib/bundles/staleChunks';
import { showMountFailure } from '@/lib/bundles/startFailure';

declare global {
  interface Window {
    /** The application's script has run to its end; what fails from then on it reports itself. */
    __quarnStarted?: boolean;
  }
}

/**
 * Speaks for an application that cannot. A start page out of a cache names a script of an older deployment, which is gone;
 * loading the page anew helps, and the reloads are counted with those of the application.
 */
export function watchStart(): void {
  // The development server has scripts of its own, and shows what is wrong with them.
  if (import.meta.env.DEV) return;
  // Neither event bubbles.
  document.addEventListener('error', unlessStarted(reloadOrTell), true);
  // A script that fails while it runs has loaded, too.
  document.addEventListener('load', unlessStarted(showMountFailure), true);
}

/** For events of the application's script alone: what others bring into the running page is no reason to reload it. */
function unlessStarted(act: () => void): (event: Event) => void {
  return ({ target }) => {
    if (!window.__quarnStarted && target instanceof HTMLScriptElement && target.type === 'module') act();
  };
}

async function reloadOrTell(): Promise<void> {
  if (!(await ensureStaleChunkReload())) showStaleBundleScreen();
}
