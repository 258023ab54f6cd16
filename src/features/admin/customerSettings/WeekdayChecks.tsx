import styles from './customerSettings.module.css';
import type { WEEKDAYS } from './weekdays';

interface WeekdayChecksProps {
  /** Whose days, for screen readers. */
  label: string;
  weekdays: readonly (typeof WEEKDAYS)[number][];
  days: readonly number[];
  onToggle: (day: number, isOn: boolean) => void;
}

/** The days of a week, of which any can be on. */
export function WeekdayChecks({ label, weekdays, days, onToggle }: WeekdayChecksProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has layout rules of its own
    <span role="group" aria-label={label} className={styles.weekdays}>
      {weekdays.map((weekday) => (
        <label key={weekday.value} title={weekday.label}>
          <input
            type="checkbox"
            checked={days.includes(weekday.value)}
            onChange={() => onToggle(weekday.value, !days.includes(weekday.value))}
          />
          {weekday.label}
        </label>
      ))}
    </span>
  );
}
