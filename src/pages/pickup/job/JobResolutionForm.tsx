/*
 * Takes a dispatcher's decision as free text and sends it as a `resolve` command with the job's id
 * and version. The outcome is not awaited here.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import type { PickupJob } from '@/lib/pickup/records';
import { LabeledTextArea } from '../editor/fields';
import type { PickupAct } from '../pickupContext';
import styles from './jobForms.module.css';

interface JobResolutionFormProps {
  job: PickupJob;
  busy: boolean;
  act: PickupAct;
}

/** What the dispatcher decides about a problem at a stop. */
export function JobResolutionForm({ job: { id, version }, busy, act }: JobResolutionFormProps) {
  // Trimmed only to check that something was written; it is sent as typed. Nothing clears it after
  // sending, so a failed command does not cost the text.
  const [note, setNote] = useState('');
  return (
    <div className={styles.form}>
      <LabeledTextArea
        label="Решение диспетчера: перенос / отмена / работа с остатком"
        value={note}
        onChange={setNote}
      />
      <Button
        disabled={busy || !note.trim()}
        data-one-press
        onClick={() => void act({ action: 'resolve', id, version, note }, 'Решение сохранено')}
      >
        Зафиксировать решение
      </Button>
    </div>
  );
}
