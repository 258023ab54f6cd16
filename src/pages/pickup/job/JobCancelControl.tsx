/*
 * Leads through cancelling a pickup: a button opens a box, the box asks for a reason, and the
 * confirmed reason goes to `onConfirm`. The job's status decides first what is shown, so an open
 * box disappears once the job is no longer open.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobOpen } from '@/lib/pickup/statuses';
import { PresetOrCustomField } from '../editor/PresetOrCustomField';
import { PICKUP_CANCEL_REASONS } from '../vocabulary';
import styles from './jobForms.module.css';

interface JobCancelControlProps {
  job: PickupJob;
  busy: boolean;
  onConfirm: (reason: string) => void;
}

/** Cancels an open job for a reason; of a cancelled one it tells the reason. */
export function JobCancelControl({ job, busy, onConfirm }: JobCancelControlProps) {
  const [isOpen, setIsOpen] = useState(false);
  if (job.status === 'cancelled' && job.resolution) return <p>Причина отмены: {job.resolution}</p>;
  if (!isPickupJobOpen(job.status)) return null;
  // Confirming does not close the box. If the command fails and the job stays open, the box and
  // the reason are still there for another try.
  if (isOpen) return <CancelBox busy={busy} onConfirm={onConfirm} onBack={() => setIsOpen(false)} />;
  return (
    <Button variant="default" disabled={busy} onClick={() => setIsOpen(true)}>
      Отменить
    </Button>
  );
}

function CancelBox({ busy, onConfirm, onBack }: Omit<JobCancelControlProps, 'job'> & { onBack: () => void }) {
  // Lives in the box, so going back drops the reason. One of spaces alone keeps the button
  // disabled, and the surrounding spaces are cut off before it is sent.
  const [reason, setReason] = useState('');
  return (
    <div className={`${styles.form} ${styles.box}`}>
      <CancelReasonField value={reason} onChange={setReason} />
      <div className={styles.buttons}>
        <Button color="red" disabled={busy || !reason.trim()} data-one-press onClick={() => onConfirm(reason.trim())}>
          Подтвердить отмену
        </Button>
        <Button variant="default" disabled={busy} onClick={onBack}>
          Назад
        </Button>
      </div>
    </div>
  );
}

export function CancelReasonField({ value, onChange }: { value: string; onChange: (reason: string) => void }) {
  return (
    <PresetOrCustomField
      label="Причина отмены *"
      emptyText="— Выберите причину —"
      presets={PICKUP_CANCEL_REASONS}
      placeholder="Опишите причину отмены"
      multiline
      value={value}
      onChange={onChange}
    />
  );
}
