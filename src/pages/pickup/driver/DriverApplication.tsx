/*
 * Renders nothing: it accepts a tab and two callbacks and returns null.
 */
import type { DriverTab } from '../pickupContext';

interface DriverApplicationProps {
  tab: DriverTab;
  onTab: (tab: DriverTab) => void;
  onDate: (date: string) => void;
}

export function DriverApplication(_props: DriverApplicationProps) {
  return null;
}
