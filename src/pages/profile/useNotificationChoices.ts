import { useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useWindowEvent } from '@/lib/browser/events';
import { fetchPushPreferences, savePushPreferences, savePushPreferencesKeepalive } from '@/lib/push/pushClient';
import type { NotificationPreferences } from '@/lib/push/pushEvents';
import { type Channel, changeNotification, type NotificationId } from './notificationChoices';

/** The last save, which may still be under way when the person comes back: read before its end, the choices would be the old ones. */
let lastSave = Promise.resolve();

/** The choices of one login. A change shows at once and is saved behind it. */
export function useNotificationChoices(login: string) {
  const loaded = useLatestLoad(async () => {
    await lastSave;
    const saved = await fetchPushPreferences(login);
    // Taken for an empty record, the next change would wipe out whatever the back end has.
    if (!saved) throw new Error('Не удалось загрузить настройки уведомлений');
    return saved;
  }, [login]);
  const [changed, setChanged] = useState<NotificationPreferences | null>(null);
  const [saveError, setSaveError] = useState('');
  /** The newest choices that the back end has not confirmed. */
  const unsaved = useRef<NotificationPreferences | null>(null);
  const saving = useRef(false);

  /** One request at a time, each with the newest choices: two side by side might arrive in the wrong order. */
  const save = () => {
    if (!saving.current) lastSave = saveNewest();
  };

  const saveNewest = async () => {
    saving.current = true;
    setSaveError('');
    while (unsaved.current) {
      const sent = unsaved.current;
      const isSaved = await savePushPreferences(login, sent).catch(() => false);
      if (unsaved.current !== sent) continue;
      if (!isSaved) {
        setSaveError('Не удалось сохранить изменения');
        break;
      }
      unsaved.current = null;
    }
    saving.current = false;
  };

  useWindowEvent('pagehide', () => {
    if (unsaved.current) savePushPreferencesKeepalive(login, unsaved.current);
  });

  const choices = changed ?? loaded.data;
  return {
    choices,
    loading: loaded.loading,
    loadError: loaded.error,
    reload: loaded.reload,
    saveError,
    retrySave: save,
    toggle: (channel: Channel, id: NotificationId, on: boolean) => {
      const latest = unsaved.current ?? choices;
      if (!latest) return;
      const next = { ...latest, [channel]: changeNotification(latest[channel], id, on) };
      unsaved.current = next;
      setChanged(next);
      save();
    },
  };
}
