import { useEffect, useState } from 'react';
import styles from './motion.module.css';

// Entrances of blocks, views and lists. The style sheet moves them: that costs no script while rows are drawn, and
// stands still for people who ask for less motion.

/** For a block that comes with its screen: `<div {...cargoEntranceMotion}>`. */
export const cargoEntranceMotion = { className: styles.entrance };

/** For a view that takes the place of another; `useModeSwitch` lets the old one leave first. */
export const cargoModeSwitchMotion = { className: styles.modeSwitch };

/** In this time the old view fades. */
const LEAVE_MS = 120;

/**
 * The view to draw. After a change that is still the old one, `leaving`, until it has faded; null, for no view at all,
 * neither waits nor lets wait.
 */
export function useModeSwitch<View>(view: View | null, motionEnabled: boolean) {
  const [shown, setShown] = useState(view);
  const leaving = motionEnabled && shown !== view && shown !== null && view !== null;
  if (shown !== view && !leaving) setShown(view);
  useEffect(() => {
    if (!leaving) return;
    const timer = window.setTimeout(() => setShown(view), LEAVE_MS);
    return () => window.clearTimeout(timer);
  }, [leaving, view]);
  return { shown, leaving };
}

const ENTRANCE_MS = 800;

/**
 * Class of a list whose first entries come in one after another; "" once they are in, so that entries brought by
 * scrolling appear at once.
 */
export function useStaggeredEntrance(motionEnabled: boolean): string {
  const [entering, setEntering] = useState(motionEnabled);
  useEffect(() => {
    const timer = window.setTimeout(() => setEntering(false), ENTRANCE_MS);
    return () => window.clearTimeout(timer);
  }, []);
  return entering ? (styles.staggered ?? '') : '';
}
