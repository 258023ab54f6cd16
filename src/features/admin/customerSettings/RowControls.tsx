import type { FormEvent, ReactNode } from 'react';
import { CellSpinner } from '@/ui/Spinner';
import styles from './customerSettings.module.css';

interface RowControlsProps {
  /** The row is being saved: its controls are out of sight, but keep their place and the focus. */
  saving: boolean;
  /** Another cell of the row shows that already. */
  silent?: boolean;
  children: ReactNode;
}

/** What is set in a row of customers and saved at once. */
export function RowControls({ saving, silent = false, children }: RowControlsProps) {
  // A key pressed now would start from what was set before.
  const refuse = (event: FormEvent) => event.stopPropagation();
  return (
    <div className={styles.controls} aria-busy={saving} onChangeCapture={saving ? refuse : undefined}>
      {children}
      {saving && !silent && (
        <span className={styles.wait}>
          <CellSpinner />
        </span>
      )}
    </div>
  );
}
