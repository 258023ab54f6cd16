import { Button, Loader, TextInput } from '@mantine/core';
import { useRef } from 'react';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import styles from './sendings.module.css';
import type { PlanDateJob } from './useSendingsBulkActions';

interface PlanDateMenuProps {
  job: PlanDateJob;
  /** Nothing is selected. */
  disabled: boolean;
  onApply: () => void;
}

/** The planned day of arrival at the terminal, for everything that is selected. */
export function PlanDateMenu({ job, disabled, onApply }: PlanDateMenuProps) {
  const trigger = useRef<HTMLButtonElement>(null);
  return (
    <>
      <Button
        ref={trigger}
        variant="default"
        size="sm"
        leftSection={job.isBusy && <Loader size="1rem" color="currentColor" />}
        disabled={disabled || job.isBusy}
        aria-expanded={job.isOpen}
        onClick={() => job.setIsOpen(!job.isOpen)}
      >
        Плановая дата прибытия на терминал
      </Button>
      <FilterDropdownPortal triggerRef={trigger} isOpen={job.isOpen} onClose={() => job.setIsOpen(false)}>
        <form
          className={styles.dateForm}
          onSubmit={(event) => {
            event.preventDefault();
            onApply();
          }}
        >
          <TextInput
            type="date"
            // Of "24" the field makes the year 24.
            min="2000-01-01"
            aria-label="Плановая дата"
            value={job.value}
            onChange={(event) => job.setValue(event.currentTarget.value)}
          />
          {/* Disabled it would lose the focus, which goes back to the menu's button from here. */}
          <Button
            type="submit"
            disabled={!job.value}
            aria-disabled={job.isBusy}
            data-disabled={job.isBusy || undefined}
          >
            Записать
          </Button>
        </form>
      </FilterDropdownPortal>
    </>
  );
}

/** What came of the last action. */
export function JobMessage({ job: { message } }: Pick<PlanDateMenuProps, 'job'>) {
  return (
    message && (
      <p className={styles.message} role={message.isError ? 'alert' : 'status'} data-error={message.isError}>
        {message.text}
      </p>
    )
  );
}
