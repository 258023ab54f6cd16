import { Button } from '@mantine/core';
import { IconPencil } from '@tabler/icons-react';
import { useState } from 'react';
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
  onOpen: (number: string) => void;
}

const SAVED = 'Номер заявки сохранён';

/** The number that leads to the order; dispatchers set and change it here, nobody removes it. */
export function OrderNumberEditor({ job, busy, act, onOpen }: OrderNumberEditorProps) {
  const serverNumber = job.data.zayavkaNumber;
  const draft = useVersionedDraft(job.version, serverNumber);
  const [editing, setEditing] = useState(false);
  const [message, setMessage] = useState('');
  const number = draft.value.trim();
  const isChanged = number !== serverNumber.trim();
  const locked = busy || draft.saving;

  const save = async () => {
    draft.setSaving(true);
    const command = { action: 'set_job_order', id: job.id, version: draft.version, zayavkaNumber: number };
    if (await act(command, SAVED)) {
      draft.saved();
      setEditing(false);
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
      <div>
        {number && !editing && !isChanged ? (
          <>
            <OrderLink number={number} onOpen={onOpen} />
            <IconButton title="Изменить номер заявки" disabled={locked} onClick={() => setEditing(true)}>
              <IconPencil size={18} stroke={1.75} />
            </IconButton>
          </>
        ) : (
          <LabeledInput
            aria-label="Номер заявки"
            maxLength={100}
            disabled={locked}
            value={draft.value}
            onChange={(text) => {
              draft.setValue(text);
              setMessage('');
            }}
          />
        )}
        {(draft.saving || isChanged) && (
          <Button disabled={locked || draft.conflict || !number || !isChanged} onClick={() => void save()}>
            {draft.saving ? 'Сохраняем…' : 'Сохранить'}
          </Button>
        )}
      </div>
      {message && <p role="status">{message}</p>}
    </section>
  );
}
