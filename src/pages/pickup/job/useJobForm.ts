import { useCallback, useEffect, useState } from 'react';
import { randomUuid } from '@/lib/browser/randomId';
import type { PlaceChange } from '@/lib/orders/placeState';
import type { PickupJobData } from '@/lib/pickup/records';
import { expandScheduleDates, schedulePayloadFromUi } from '@/lib/pickup/schedule';
import { requireMeantDay, requireYes } from '../editor/saveQuestions';
import type { PickupCall } from '../pickupClient';
import {
  draftInCity,
  hasMoneyOrPapers,
  type JobFormStart,
  type PickupJobDraft,
  startJobDraft,
  withAddressChange,
  withUnloadChange,
} from './jobDraft';
import { pickupJobDraftKey, readPickupJobDraft, useStoredJobDraft } from './jobDraftStorage';

/** The job form's content, kept in the browser tab while it is a new job. */
export function useJobForm(login: string, start: JobFormStart) {
  const { job, copyFrom, city, date } = start;
  const [key] = useState(() => (job ? null : pickupJobDraftKey(login, city, date, copyFrom?.id)));
  const [restored] = useState(() => (key === null ? null : readPickupJobDraft(key)));
  const [beginning, setBeginning] = useState(() => startJobDraft(start));
  const [draft, setDraft] = useState<PickupJobDraft>(restored ?? beginning);
  const [blank] = useState(() => startJobDraft({ city, date }));
  const [startsWithPapers] = useState(() => !job && hasMoneyOrPapers(draft));
  const stored = useStoredJobDraft(key, draft, { isRestored: restored !== null, untouched: [beginning, blank] });

  useEffect(() => setDraft((old) => draftInCity(old, city)), [city]);

  const patch = useCallback(
    (fields: Partial<PickupJobData>) => setDraft((old) => ({ ...old, data: { ...old.data, ...fields } })),
    [],
  );
  const changeAddress = useCallback((change: PlaceChange) => setDraft((old) => withAddressChange(old, change)), []);
  /** What the form finds out about the address by itself is no change of anybody's. */
  const completeAddress = useCallback((change: PlaceChange) => {
    setBeginning((old) => withAddressChange(old, change));
    setDraft((old) => withAddressChange(old, change));
  }, []);
  const changeUnload = useCallback((change: PlaceChange) => setDraft((old) => withUnloadChange(old, change)), []);

  /** Sends the form and gives how many jobs it has made, and the day of the first one. */
  const save = async (call: PickupCall): Promise<{ count: number; firstDay: string }> => {
    const { data, day, scheduleUi } = draft;
    const schedule = schedulePayloadFromUi(scheduleUi, day);
    const days = job ? [day] : expandScheduleDates(schedule, day);
    const [firstDay = day] = days;
    if (!job) requireMeantDay(firstDay, city);
    if (days.length > 1 && (data.zayavkaNumber || data.cargoNumber)) {
      requireYes(
        `Номер заявки или перевозки будет один на все заборы (${days.length}): заказчик может получить счёт за каждый.`,
        'уберите номер или график',
      );
    }
    const { createdCount } = await call({
      action: 'save_job',
      requestId: randomUuid(),
      ...(job && { id: job.id, version: job.version }),
      city,
      date: day,
      data,
      ...(!job && { schedule }),
    });
    stored.forget();
    return { count: Number(createdCount) || 0, firstDay };
  };

  return {
    draft,
    setDraft,
    patch,
    changeAddress,
    completeAddress,
    changeUnload,
    save,
    /** They may be those of a pickup that was given up, and must not go out unseen. */
    startsWithPapers,
    draftStatus: stored.status,
    /** Also a copy becomes a blank form. */
    startOver: () => setDraft(startJobDraft({ city, date })),
  };
}

export type JobForm = ReturnType<typeof useJobForm>;
