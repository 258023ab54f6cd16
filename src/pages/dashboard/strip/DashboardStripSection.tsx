/*
 * Mounts the strip panel only while `showSums` is true; otherwise renders nothing.
 */
import type { DashboardPageState } from '../useDashboardPage';
import { DashboardStripPanel } from './DashboardStripPanel';

export function DashboardStripSection({ page }: { page: DashboardPageState }) {
  return page.showSums ? <DashboardStripPanel page={page} /> : null;
}
