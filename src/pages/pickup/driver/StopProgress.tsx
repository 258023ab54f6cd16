/*
 * Draws the closed part of a route as a native progress bar.
 */
import type { JobCounts } from '../routeRules';
import styles from './StopProgress.module.css';

/** How far a route is. */
export function StopProgress({ label, closed, total }: JobCounts & { label: string }) {
  // The bar needs a maximum above 0, so an empty route counts as 0 of 1.
  return <progress className={styles.bar} aria-label={label} value={closed} max={Math.max(total, 1)} />;
}
