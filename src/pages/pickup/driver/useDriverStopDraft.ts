import { useEffect, useRef, useState } from 'react';
import { useAsyncEffect, useLatest } from '@/lib/async/latest';
import { applyDriverDraftChange, type DriverStopDraft, readDriverDraft } from './driverDraft';
import { driverDraftStore } from './driverDraftStore';

const READ_FAILURE = 'Не удалось восстановить черновик. Хранилище устройства недоступно.';
const WRITE_FAILURE =
  'Черновик не сохранён на устройстве. Не закрывайте приложение; освободите место или отправьте отметку при наличии связи.';

/** The driver's input at one stop, on the device with every change. `initial` is the empty draft of the job as it is now. */
export function useDriverStopDraft(key: string, initial: DriverStopDraft) {
  const [changed, setChanged] = useState<DriverStopDraft | null>(null);
  const [ready, setReady] = useState(false);
  const [saving, setSaving] = useState(false);
  const [storageError, setStorageError] = useState('');
  const begin = useLatest();

  const draft = changed ?? initial;
  // Photos arrive when the draft of the press that chose them may be an old one.
  const latest = useRef({ draft, initial });
  latest.current = { draft, initial };
  const isOpen = useRef(false);
  useEffect(
    () => () => {
      isOpen.current = false;
    },
    [],
  );

  useAsyncEffect(
    async (isCurrent) => {
      const stored = await driverDraftStore.read(key).then(readDriverDraft, () => READ_FAILURE);
      if (!isCurrent()) return;
      if (typeof stored === 'string') setStorageError(stored);
      else setChanged(stored);
      isOpen.current = true;
      setReady(true);
    },
    [key],
  );

  const save = (next: DriverStopDraft) => {
    const isLatest = begin();
    latest.current.draft = next;
    setChanged(next);
    setSaving(true);
    const finish = (error: string) => {
      if (!isLatest()) return;
      setSaving(false);
      setStorageError(error);
    };
    driverDraftStore.write(key, next).then(
      () => finish(''),
      () => finish(WRITE_FAILURE),
    );
  };

  /** Does nothing before the stored draft is known and after the screen has closed. */
  const update = (change: (old: DriverStopDraft) => Partial<DriverStopDraft>) => {
    const { draft: old, initial: empty } = latest.current;
    if (isOpen.current) save(applyDriverDraftChange(old, change(old), empty));
  };

  /** Also when the screen has closed meanwhile. */
  const noteSending = (sentAs: string | undefined) => save({ ...latest.current.draft, sentAs });

  /** Also for a stop that is done, whose screen has closed. Where it fails the draft stays. */
  const clear = async () => {
    begin();
    try {
      await driverDraftStore.write(key, undefined);
    } catch (failure) {
      // Nobody has heard how the last write ended.
      if (isOpen.current) save(latest.current.draft);
      throw failure;
    }
    setChanged(null);
    setSaving(false);
    setStorageError('');
  };

  return { draft, ready, saving, storageError, update, noteSending, clear };
}
