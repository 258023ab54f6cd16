import { useEffect, useRef, useState } from 'react';
import { readSession, writeSession } from '@/lib/browser/storage';
import type { CityKey } from '@/lib/calculator/transportModes';
import { formText, readFormText } from '@/lib/forms/formText';
import { withEveryField } from '@/lib/pickup/jobData';
import { isRecord } from '@/lib/wire/record';
import type { PickupJobDraft } from './jobDraft';

/** One draft per login, city and planned day, and one for every copied job besides. */
export function pickupJobDraftKey(login: string, city: CityKey, date: string, copiedId = 'new'): string {
  return `pickup-new-draft:v1:${login.toLowerCase()}:${city}:${date}:${copiedId}`;
}

/** Null for a missing draft and for one that this form cannot show whole. */
export function readPickupJobDraft(key: string): PickupJobDraft | null {
  const stored = readFormText(readSession(key));
  return isJobDraft(stored) ? { ...stored, data: withEveryField(stored.data) } : null;
}

function isJobDraft(stored: unknown): stored is PickupJobDraft {
  if (!isRecord(stored) || !isRecord(stored.data)) return false;
  const { data, addressState, defaultPlaceState, siteInstructions, scheduleUi } = stored;
  const states = [addressState, defaultPlaceState, siteInstructions, scheduleUi];
  return Array.isArray(data.places) && Array.isArray(data.contacts) && states.every(isRecord);
}

const UNSAVED_TEXT = 'Не удалось сохранить черновик на устройстве. Не закрывайте форму до сохранения.';

/**
 * Keeps the form in the browser tab while it is filled in. No key: nothing is kept, and neither is a form that holds no
 * more than one of the `untouched`: a copy would outrank its job, which may have been corrected by the next time.
 */
export function useStoredJobDraft(
  key: string | null,
  draft: PickupJobDraft,
  { isRestored, untouched }: { isRestored: boolean; untouched: readonly PickupJobDraft[] },
) {
  const [isStored, setStored] = useState(true);
  const isDone = useRef(false);
  const text = formText(draft);
  const kept = untouched.some((start) => formText(start) === text) ? null : text;

  useEffect(() => {
    if (key === null || isDone.current) return;
    writeSession(key, kept);
    setStored(readSession(key) === kept);
  }, [key, kept]);

  const keptText = isRestored
    ? 'Черновик восстановлен. Изменения сохраняются в этой вкладке.'
    : 'Черновик сохраняется в этой вкладке до её закрытия.';
  return {
    status: isStored ? keptText : UNSAVED_TEXT,
    /** The job has been saved. An answer that still changes the form must not bring its draft back. */
    forget: () => {
      isDone.current = true;
      if (key !== null) writeSession(key, null);
    },
  };
}
