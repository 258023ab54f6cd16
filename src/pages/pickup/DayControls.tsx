import type { CityKey } from '@/lib/calculator/transportModes';

interface DayControlsProps {
  /** Behind a line that says what is chosen. */
  folded: boolean;
  onCity: (city: CityKey) => void;
  onDate: (date: string) => void;
}

export function DayControls(_props: DayControlsProps) {
  return null;
}
