/*
 * Shows and edits the billing of a pickup and reports how it stands with the accounting system.
 * Edits go into a versioned draft; when the input rests, the draft is laid over the current job
 * data and sent through `act`. A conflict, a failure, a faulty amount or a lock holds the autosave
 * back. The second part only reads what the job already carries.
 */
import { Button } from '@mantine/core';
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { formatRub } from '@/lib/format/money';
import { formatCityDateTime } from '@/lib/pickup/cityTime';
import type { PickupJob } from '@/lib/pickup/records';
import { holdsFaultyAmount } from '@/lib/wire/numbers';
import { FormError } from '@/ui/forms/FormError';
import { FieldHint, LabeledInput } from '../editor/fields';
import { DraftConflictBanner, useVersionedDraft } from '../editor/versionedDraft';
import { FoldedPart } from '../FoldedPart';
import type { PickupAct } from '../pickupContext';
import { CustomerBillingFields } from './CustomerBillingFields';
import { billingJournalHint, billingOf, billingSummary, numberSyncText } from './jobBilling';
import styles from './jobForms.module.css';

interface JobBillingCardProps {
  job: PickupJob;
  busy: boolean;
  act: PickupAct;
  /** Why the last command of the page failed. */
  error: string | null;
}

/** The money side of a pickup: what the customer is billed, and what the accounting system knows of it. */
export function JobBillingCard(props: JobBillingCardProps) {
  const { job } = props;
  // Either error marks the title, so that trouble is noticed before the part is unfolded.
  const hasTrouble = Boolean(job.billing_info?.error || job.number_sync_info?.error);
  return (
    <>
      <FoldedPart title={`Расчёты с заказчиком · ${billingSummary(job.data)}`}>
        <BillingForm {...props} />
      </FoldedPart>
      <FoldedPart title={`Синхронизация с 1С${hasTrouble ? ' · Требует внимания' : ''}`}>
        <SyncFacts job={job} />
      </FoldedPart>
    </>
  );
}

/** So long after the last change it is saved. */
const AUTOSAVE_MS = 700;

function BillingForm({ job, busy, act, error }: JobBillingCardProps) {
  // Compared by content, so a fresh object from `billingOf` on each render does not make the draft
  // dirty.
  const draft = useVersionedDraft(job.version, billingOf(job.data));
  const [status, setStatus] = useState('');
  // Kept apart from the status text because it also stops the autosave. Without it, a failed save
  // would leave the draft dirty and start the next attempt 700 ms later, again and again.
  const [failed, setFailed] = useState(false);
  // From then on the price is in the accounting system.
  const locked = Boolean(job.billing_status) && job.billing_status !== 'not_issued';
  const disabled = busy || draft.saving || locked;

  // An effect event reads the job and draft of the latest render when the timer fires, without
  // having to be among the effect's dependencies.
  const save = useEffectEvent(async () => {
    draft.setSaving(true);
    setStatus('Сохраняем…');
    // Laid over what the server has now: the rest of the job may have changed since the card was opened.
    const data = { ...job.data, ...draft.value };
    const done = await act(
      { action: 'set_job_billing', id: job.id, version: draft.version, data },
      'Расчёты сохранены',
    );
    // What was sent becomes the base, so the draft is clean and can follow the raised version.
    // After a failure this is left out, and the input stays dirty.
    if (done) draft.saved();
    setFailed(!done);
    setStatus(done ? 'Сохранено' : 'Не удалось сохранить изменения');
    draft.setSaving(false);
  });
  // All of these must hold for the wait to run. If one fails meanwhile, for example when a poll
  // brings a conflict, the effect's cleanup stops the timer. Once all hold again, the wait starts
  // from zero.
  const armed = draft.dirty && !draft.conflict && !disabled && !failed && !holdsFaultyAmount(draft.value);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every change begins the wait anew
  useEffect(() => {
    if (!armed) return;
    // Edits at 0 ms and 500 ms give one save at 1200 ms, since the second edit clears the first
    // timer.
    const timer = window.setTimeout(() => void save(), AUTOSAVE_MS);
    return () => window.clearTimeout(timer);
  }, [armed, draft.value]);

  // Lifts the stop that a failure has set. The retry button uses it alone: the draft is still
  // dirty, so the autosave begins to wait again.
  const rearm = () => {
    setFailed(false);
    setStatus('');
  };
  // Merges into the draft of this render. Fields that belong together, such as an amount and its
  // mode, therefore have to come in one call: a second call before the next render would overwrite
  // the first.
  const patch = (fields: Partial<typeof draft.value>) => {
    draft.setValue({ ...draft.value, ...fields });
    rearm();
  };
  // The server's values, not the draft's, for the banner to set against the input.
  const { priceRub, payment } = job.data;
  return (
    <>
      {draft.conflict && (
        <DraftConflictBanner acceptServer={draft.acceptServer} keepDraft={draft.keepDraft}>
          {`Сумма на сервере: ${priceRub ?? 'не указана'}. Оплата: ${payment || 'не указана'}.`}
        </DraftConflictBanner>
      )}
      {locked && (
        <p role="status">
          Расчёты недоступны для изменения: стоимость уже передавалась в 1С или требует сверки. Проверьте результат в
          разделе «Выставление счетов».
        </p>
      )}
      <fieldset className={styles.fields} disabled={disabled}>
        <CustomerBillingFields data={draft.value} patch={patch} />
        <LabeledInput
          label="Оплата"
          maxLength={100}
          value={draft.value.payment}
          onChange={(text) => patch({ payment: text })}
        />
      </fieldset>
      {failed ? <FormError>{error || status}</FormError> : status && <p role="status">{status}</p>}
      {failed && !locked && (
        <Button variant="default" disabled={busy || draft.saving || draft.conflict} data-one-press onClick={rearm}>
          Повторить сохранение
        </Button>
      )}
    </>
  );
}

/** What the last snapshot brought; nothing here asks the accounting system. */
function SyncFacts({ job }: { job: PickupJob }): ReactNode {
  const { transportNumber, amount, updatedAt, error } = job.billing_info ?? {};
  // Only null and undefined count as missing; an amount of 0 is formatted like any other.
  const amountText = amount === null || amount === undefined ? 'Не рассчитана или не сохранена' : formatRub(amount);
  return (
    <>
      <FieldHint>{billingJournalHint(job)}</FieldHint>
      <p>
        Перевозка в последнем расчёте:{' '}
        {transportNumber || 'Не подтверждена. Откройте журнал счетов для проверки связи.'}
      </p>
      <p>Сумма в журнале: {amountText}</p>
      {updatedAt && <p>Расчёт обновлён: {formatCityDateTime(updatedAt, undefined, true)}</p>}
      <FormError>{error ?? null}</FormError>
      <p>
        Номер заявки: {job.data.zayavkaNumber || 'Не заполнен'}. Передача номера: {numberSyncText(job)}
      </p>
      <FormError>{job.number_sync_info?.error ?? null}</FormError>
      <FieldHint>
        Это сохранённые сведения, а не новый запрос в 1С. Исправьте номер или расчёты ниже; проверку связи с перевозкой
        выполните в журнале.
      </FieldHint>
    </>
  );
}
