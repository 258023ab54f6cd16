import { TextInput } from '@mantine/core';
import { useRef, useState } from 'react';
import { FilterButton } from '@/ui/filters/FilterButton';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import styles from './dayControls.module.css';

interface DayDateFilterButtonProps {
  /** "YYYY-MM-DD" */
  value: string;
  onChange: (date: string) => void;
}

export function DayDateFilterButton({ value, onChange }: DayDateFilterButtonProps) {
  const [open, setOpen] = useState(false);
  const buttonRef = useRef<HTMLButtonElement>(null);
  return (
    <>
      <FilterButton
        ref={buttonRef}
        label="Дата"
        value={value.split('-').reverse().join('.')}
        active="always"
        open={open}
        onPress={() => setOpen(!open)}
      />
      <FilterDropdownPortal triggerRef={buttonRef} isOpen={open} onClose={() => setOpen(false)}>
        <div className={styles.day}>
          <TextInput
            type="date"
            label="Дата"
            value={value}
            onChange={({ currentTarget: { value: date } }) => {
              // A cleared field keeps the day.
              if (!date) return;
              onChange(date);
              setOpen(false);
            }}
          />
        </div>
      </FilterDropdownPortal>
    </>
  );
}
