import { IconRestore } from '@tabler/icons-react';
import { getResetDateFilterState, saveDateFilterState } from '@/lib/dates/dateFilterState';
import { DATE_FILTER_SYNC_EVENT, RESET_FILTERS_EVENT } from '@/lib/filters/events';
import { EMPTY_SHARED_LIST_FILTERS, saveSharedListFilters } from '@/lib/filters/sharedListFilters';
import { IconButton } from '../IconButton';
import styles from './ResetAllFiltersButton.module.css';

interface ResetAllFiltersButtonProps {
  /** Resets what only this screen filters by. */
  onReset?: () => void;
  className?: string;
}

/** Sets the shared period to today and empties the shared filters, whatever period the screen itself keeps. */
export function ResetAllFiltersButton({ onReset, className = '' }: ResetAllFiltersButtonProps) {
  const reset = () => {
    // Stored first: whoever hears the events reads the new values.
    saveDateFilterState(getResetDateFilterState());
    saveSharedListFilters(EMPTY_SHARED_LIST_FILTERS);
    window.dispatchEvent(new Event(DATE_FILTER_SYNC_EVENT));
    window.dispatchEvent(new Event(RESET_FILTERS_EVENT));
    onReset?.();
  };
  return (
    <IconButton title="Сбросить все фильтры" className={`${styles.reset} ${className}`} onClick={reset}>
      <IconRestore className={styles.icon} size={20} stroke={1.75} aria-hidden="true" />
    </IconButton>
  );
}
