import { IconChevronDown } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import styles from './orders.module.css';

interface ExpandToggleButtonProps {
  label: string;
  expanded: boolean;
  onToggle: () => void;
  children: ReactNode;
}

/** The number of a card that opens in place, for the keyboard; a press on it is not one on the card. */
export function ExpandToggleButton({ label, expanded, onToggle, children }: ExpandToggleButtonProps) {
  return (
    <button
      type="button"
      className={styles.expand}
      aria-label={label}
      aria-expanded={expanded}
      onClick={(event) => {
        event.stopPropagation();
        onToggle();
      }}
    >
      {children}
      <IconChevronDown size={16} stroke={2} aria-hidden="true" />
    </button>
  );
}
