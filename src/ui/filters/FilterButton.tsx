import { IconChevronDown } from '@tabler/icons-react';
import type { Ref } from 'react';
import styles from './FilterButton.module.css';

interface FilterButtonProps {
  /** Name of the filter, without its colon. */
  label: string;
  value: string;
  /** The value goes on where the label stops: "Период по дате выдачи". */
  asSentence?: boolean;
  /** The filter narrows the list; `always` for one that cannot be switched off, which is nothing to point out. */
  active: boolean | 'always';
  open: boolean;
  onPress: () => void;
  ref?: Ref<HTMLButtonElement>;
}

/** "Статус: Все" with an arrow: opens the dropdown of a filter. */
export function FilterButton({ label, value, asSentence = false, active, open, onPress, ref }: FilterButtonProps) {
  return (
    <button
      ref={ref}
      type="button"
      className={styles.filter}
      data-active={active}
      aria-haspopup="menu"
      aria-expanded={open}
      onClick={onPress}
    >
      {asSentence ? label : `${label}:`} <b>{value}</b>
      <IconChevronDown size={16} stroke={2} aria-hidden="true" />
    </button>
  );
}
