import { IconAlertCircle } from '@tabler/icons-react';
import styles from './FormError.module.css';

/** What went wrong, below the form that it concerns. Shows nothing without a text. */
export function FormError({ children }: { children: string | null }) {
  if (!children) return null;
  return (
    <p className={styles.error} role="alert">
      <IconAlertCircle size={16} stroke={2} aria-hidden="true" />
      {children}
    </p>
  );
}
