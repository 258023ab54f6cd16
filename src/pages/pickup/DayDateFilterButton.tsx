import { TextInput } from '@mantine/core';
import { type KeyboardEvent, useRef, useState } from 'react';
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
  // By key a date comes in parts, and every part makes another date: it counts with Enter or on leaving the field.
  const isKeyDown = useRef(false);
  const typed = useRef('');

  /** A cleared field keeps the day. */
  const choose = (date: string) => {
    typed.current = '';
    isKeyDown.current = false;
    if (date) onChange(date);
    setOpen(false);
  };
  const handleKey = (event: KeyboardEvent) => {
    isKeyDown.current = true;
    if (event.key === 'Escape') typed.current = '';
    if (event.key !== 'Enter') return;
    // The focus goes back to the button, which the same key would press.
    event.preventDefault();
    choose(typed.current);
  };
  return (
    <>
      <FilterButton
        ref={buttonRef}
        label="Дата"
        value={value.split('-').reverse().join('.')}
        active="always"
        open={open}
        onPress={() => (open ? choose(typed.current) : setOpen(true))}
      />
      <FilterDropdownPortal triggerRef={buttonRef} isOpen={open} onClose={() => choose(typed.current)}>
        <div className={styles.day}>
          <TextInput
            type="date"
            label="Дата"
            defaultValue={value}
            onKeyDown={handleKey}
            onKeyUp={() => {
              isKeyDown.current = false;
            }}
            onChange={({ currentTarget: { value: date } }) => {
              if (isKeyDown.current) typed.current = date;
              else if (date) choose(date);
            }}
          />
        </div>
      </FilterDropdownPortal>
    </>
  );
}
