import { useEffect, useEffectEvent } from 'react';

/**
 * On Android the back gesture leads out of an open view. The portal adds nothing to the browser's history, so the
 * gesture would leave the site. Only there: with a keyboard the browser takes Escape for the same wish, and a key must
 * not throw a form away.
 */
export function useBackGesture(view: string, goBack: () => void): void {
  const back = useEffectEvent(goBack);
  useEffect(() => {
    if (view === 'main' || !('CloseWatcher' in window) || !matchMedia('(hover: none)').matches) return;
    const watcher = new CloseWatcher();
    watcher.onclose = () => back();
    return () => watcher.destroy();
  }, [view]);
}
