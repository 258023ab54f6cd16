/*
 * Collects weekdays and hours and applies them to the ticked customers with one button. The drafts
 * live in `useWorkSchedule`, so this part only shows them and passes changes back. A field left
 * empty means "do not change", and it is the hook that refuses when nothing at all is set.
 */
import { TextInput } from '@mantine/core';
import { useId } from 'react';
import { BusyButton } from '../../controls/BusyButton';
import { SelectAllButton } from '../../customerSettings/CustomerSearch';
import styles from '../../customerSettings/customerSettings.module.css';
import { WeekdayChecks } from '../../customerSettings/WeekdayChecks';
import { WEEKDAYS } from '../../customerSettings/weekdays';
import type { WorkSchedule } from './useWorkSchedule';

/** What is set for all ticked customers at once. */
export function WorkScheduleToolbar(props: WorkSchedule) {
  const { choice, schedules, bulkWeekdays, toggleBulkWeekday, bulkStart, setBulkStart, bulkEnd, setBulkEnd } = props;
  // Counts the ticked customers and not the listed ones, because `applyBulkSchedule` saves for
  // exactly this set. At 0 the button is disabled.
  const { size } = choice.selectedInns;
  return (
    <div className={styles.line}>
      <SelectAllButton inns={choice.customerList.map(({ inn }) => inn)} choice={choice} />
      <span className={styles.caption}>Рабочие дни:</span>
      <WeekdayChecks label="Рабочие дни" weekdays={WEEKDAYS} days={bulkWeekdays} onToggle={toggleBulkWeekday} />
      <TimeField label="С:" value={bulkStart} onChange={setBulkStart} />
      <TimeField label="До:" value={bulkEnd} onChange={setBulkEnd} />
      <BusyButton busy={schedules.saving} disabled={size === 0} onClick={props.applyBulkSchedule}>
        Применить к выбранным ({size})
      </BusyButton>
    </div>
  );
}

/**
 * The value is held by the caller. A cleared field gives an empty string, which the hook leaves
 * out of the changes.
 */
function TimeField({ label, value, onChange }: { label: string; value: string; onChange: (time: string) => void }) {
  // Two of these fields stand side by side, so each needs an id of its own to tie its label to its
  // input.
  const id = useId();
  return (
    <span className={styles.captioned}>
      <label htmlFor={id} className={styles.caption}>
        {label}
      </label>
      <TextInput
        id={id}
        type="time"
        className={styles.time}
        value={value}
        onChange={(event) => onChange(event.currentTarget.value)}
      />
    </span>
  );
}
