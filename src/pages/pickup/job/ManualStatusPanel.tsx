/*
 * Lets a dispatcher put a job into a chosen status when the driver's app can't do it. The outer
 * component supplies the fold and a key made of the job's version, so the inner form can read the
 * job once into its state and needs no effect to follow later changes. The chosen status decides
 * which extra fields are shown, required and sent. While anything required is missing, the form
 * names it and the button stays disabled.
 */
import { Button, NativeSelect } from '@mantine/core';
import { useState } from 'react';
import type { PickupJob, PickupJobStatus } from '@/lib/pickup/records';
import { PICKUP_JOB_STATUS_LABELS } from '@/lib/pickup/statuses';
import { FieldHint, LabeledInput, LabeledTextArea } from '../editor/fields';
import { FoldedPart } from '../FoldedPart';
import type { PickupAct } from '../pickupContext';
import styles from './jobForms.module.css';

interface ManualStatusPanelProps {
  job: PickupJob;
  busy: boolean;
  act: PickupAct;
}

/**
 * The select is drawn from this list and its onChange looks up selectedIndex here, so filtering or
 * sorting the options elsewhere would set the wrong status.
 */
const STATUS_ORDER = 'pending arrived picked_up partial problem resolved deposited cancelled'.split(
  ' ',
) as PickupJobStatus[];

/** Outside a form the browser checks no number. */
const isCount = (text: string) => Number.isInteger(Number(text)) && Number(text) >= 1;

/** The dispatcher sets a status by hand. A change of the job begins it anew, folded and with the new status. */
export function ManualStatusPanel(props: ManualStatusPanelProps) {
  return (
    <FoldedPart key={props.job.version} title="Статус вручную (если у водителя не работает приложение)">
      <ManualStatusForm {...props} />
    </FoldedPart>
  );
}

function ManualStatusForm({ job, busy, act }: ManualStatusPanelProps) {
  const [status, setStatus] = useState(job.status);
  const [note, setNote] = useState('');
  // An unknown count becomes an empty text, which isCount turns down because Number('') is 0, so
  // the dispatcher has to enter one.
  const [places, setPlaces] = useState(String(job.actual_places ?? ''));
  const [order, setOrder] = useState(job.data.zayavkaNumber);
  const takesPlaces = status === 'picked_up' || status === 'partial';
  const takesOrder = status === 'deposited';
  // Each check gives either false or the name of a field, and the filter leaves the names. With
  // 'partial', a blank note and '2.5' places, both the reason and the count are listed.
  const missing = [
    !note.trim() && 'причину / комментарий',
    takesPlaces && !isCount(places) && 'фактическое количество мест',
    takesOrder && !order.trim() && 'номер заявки',
  ].filter(Boolean);

  // Spreading false adds nothing, so a count typed under 'picked_up' stays behind when the status
  // is then switched to 'problem'.
  const apply = () =>
    act(
      {
        action: 'set_job_status',
        id: job.id,
        version: job.version,
        status,
        note,
        ...(takesOrder && { zayavkaNumber: order.trim() }),
        ...(takesPlaces && { actual_places: Number(places) }),
      },
      'Статус забора обновлён',
    );
  return (
    <div className={styles.form}>
      <NativeSelect
        label="Новый статус"
        value={status}
        data={STATUS_ORDER.map((value) => ({ value, label: PICKUP_JOB_STATUS_LABELS[value] }))}
        onChange={(event) => setStatus(STATUS_ORDER[event.currentTarget.selectedIndex] ?? status)}
      />
      {takesOrder && (
        <>
          <LabeledInput label="Номер заявки *" maxLength={100} disabled={busy} value={order} onChange={setOrder} />
          <FieldHint>Номер сохранится вместе со статусом «Сдан на склад».</FieldHint>
        </>
      )}
      {takesPlaces && (
        <LabeledInput label="Фактически мест" type="number" min={1} step={1} value={places} onChange={setPlaces} />
      )}
      <LabeledTextArea label="Причина / комментарий *" value={note} onChange={setNote} />
      {missing.length > 0 && <FieldHint>Чтобы применить статус, заполните: {missing.join(', ')}.</FieldHint>}
      <Button disabled={busy || missing.length > 0} data-one-press onClick={() => void apply()}>
        Применить статус
      </Button>
    </div>
  );
}
