import { Button } from '@mantine/core';
import { IconPencil } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import type { PickupJob } from '@/lib/pickup/records';
import { OrderLink } from '@/ui/cargo/links';
import { IconButton } from '@/ui/IconButton';
import { LabeledInput } from '../editor/fields';
import { DraftConflictBanner, useVersionedDraft } from '../editor/versionedDraft';
import type { PickupAct } from '../pickupContext';
import styles from './OrderNumberEditor.module.css';

interface OrderNumberEditorProps {
  job: PickupJob;
  busy: boolean;
  act: PickupAct;
  /** Absent where the user can't see the order. */
  onOpen: ((number: string) => void) | undefined;
}

const SAVED = 'Номер заявки сохранён';

/** The number that leads to the order; dispatchers set and change it here, nobody removes it. */
export function OrderNumberEditor({ job, busy, act, onOpen }: OrderNumberEditorProps) {
  const serverNumber = job.data.zayavkaNumber;
  const draft = useVersionedDraft(job.version, serverNumber);
  // Whoever has just saved a number finds the focus on the button that changes it.
  const [mode, setMode] = useState<'shown' | 'editing' | 'saved'>('shown');
  const [message, setMessage] = useState('');
  const number = draft.value.trim();
  const isChanged = number !== serverNumber.trim();
  const locked = busy || draft.saving;
  const canSave = isChanged && number !== '' && !locked && !draft.conflict;

  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (!canSave) return;
    draft.setSaving(true);
    const command = { action: 'set_job_order', id: job.id, version: draft.version, zayavkaNumber: number };
    if (await act(command, SAVED)) {
      draft.saved();
      setMode('saved');
      setMessage(SAVED);
    } else {
      setMessage('Не удалось сохранить номер. Проверьте сообщение об ошибке и обновите карточку.');
    }
    draft.setSaving(false);
  };
  return (
    <section className={styles.editor} aria-label="Заявка по забору">
      {draft.conflict && (
        <DraftConflictBanner acceptServer={draft.acceptServer} keepDraft={draft.keepDraft}>
          Номер на сервере: {serverNumber || 'не указан'}.
        </DraftConflictBanner>
      )}
      <form onSubmit={(event) => void save(event)}>
        {/* A poll may bring the number before its save is answered: the button that follows takes the focus only as a new one. */}
        {number && mode !== 'editing' && !isChanged && !draft.saving ? (
          <>
            <OrderLink number={number} onOpen={onOpen} />
            <IconButton
              title="Изменить номер заявки"
              disabled={locked}
              autoFocus={mode === 'saved'}
              onClick={() => setMode('editing')}
            >
              <IconPencil size={18} stroke={1.75} />
            </IconButton>
          </>
        ) : (
          <LabeledInput
            aria-label="Номер заявки"
            maxLength={100}
            disabled={locked}
            autoFocus={mode === 'editing'}
            value={draft.value}
            onChange={(text) => {
              draft.setValue(text);
              setMessage('');
            }}
            onBlur={() => {
              if (isChanged || locked) return;
              // A blank typed behind the number is no change that anybody could save.
              draft.acceptServer();
              setMode('shown');
            }}
          />
        )}
        {(draft.saving || isChanged) && (
          <Button type="submit" disabled={!canSave}>
            {draft.saving ? 'Сохраняем…' : 'Сохранить'}
          </Button>
        )}
      </form>
      {message && <p role="status">{message}</p>}
    </section>
  );
}
