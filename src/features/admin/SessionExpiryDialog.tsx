/*
 * Warns that a session is about to end, with the minutes left, and offers to extend it or sign
 * out. The time is worked out at each drawing from `expiresAt` and a clock reading that an
 * interval renews, so nothing is counted down in steps.
 */
import { Button } from '@mantine/core';
import { useEffect, useState } from 'react';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './console.module.css';
import { BusyButton } from './controls/BusyButton';

const MINUTE_MS = 60_000;
const REDRAW_MS = 10_000;

interface SessionExpiryDialogProps {
  expiresAt: number;
  /** The session is being extended. */
  busy: boolean;
  onExtend: () => void;
  onSignOut: () => void;
  onClose: () => void;
}

export function SessionExpiryDialog({ expiresAt, busy, onExtend, onSignOut, onClose }: SessionExpiryDialogProps) {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), REDRAW_MS);
    return () => clearInterval(timer);
  }, []);
  // Rounded up: 100 000 ms give 2, and 0 appears only when the time is reached. Later readings
  // would be negative, hence the lower bound.
  const minutes = Math.max(0, Math.ceil((expiresAt - now) / MINUTE_MS));

  // At 0 extending is disabled, while signing out stays possible.
  return (
    <ModalDialog title="Сессия истекает" busy={busy} onClose={onClose} className={styles.expiry}>
      <DialogHead title="Сессия истекает" onClose={onClose} />
      <p role="status">
        {minutes === 0
          ? 'Сессия истекла. Войдите снова.'
          : `Сессия истекает через ${minutes} мин. Нажмите «Продолжить», чтобы остаться в админке.`}
      </p>
      <div className={styles.answers}>
        <BusyButton autoFocus busy={busy} busyText="…" disabled={minutes === 0} onClick={onExtend}>
          Продолжить
        </BusyButton>
        <Button variant="default" disabled={busy} data-one-press onClick={onSignOut}>
          Выйти
        </Button>
      </div>
    </ModalDialog>
  );
}
