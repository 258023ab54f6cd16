import { useEffect, useEffectEvent, useState } from 'react';

/**
 * On Android the back gesture leads out of what fills the screen; null when nothing does. The portal adds nothing to the
 * browser's history, so the gesture would leave the site. Only there: with a keyboard the browser takes Escape for the
 * same wish, and a key must not throw a form away.
 */
export function useBackGesture(open: string | null, goBack: () => void): void {
  const back = useEffectEvent(goBack);
  const [round, setRound] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a watcher serves one gesture, after which the same may still be open
  useEffect(() => {
    if (open === null || !('CloseWatcher' in window) || !matchMedia('(hover: none)').matches) return;
    const watcher = new CloseWatcher();
    watcher.onclose = () => {
      back();
      setRound((count) => count + 1);
    };
    return () => watcher.destroy();
  }, [open, round]);
}
