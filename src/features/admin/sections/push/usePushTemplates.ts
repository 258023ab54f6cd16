import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import type { ReportError } from '../../sectionTypes';
import { fetchPushTemplates, savePushTemplates } from './pushAdminApi';
import type { PushTemplate } from './pushTemplates';
import { useReportedLoad } from './useReportedLoad';

const NONE: readonly PushTemplate[] = [];

/** The templates as they stand on the screen. They are saved all together. */
export function usePushTemplates(adminToken: string, onError: ReportError) {
  const { answer, error, loading, reload } = useReportedLoad(
    { load: () => fetchPushTemplates(adminToken), failure: 'Не удалось загрузить шаблоны push', onError },
    // Not by the token: a renewed session would undo what somebody is writing.
    [],
  );
  /** Since the load: edited, or as the last save gave them. */
  const [changed, setChanged] = useState<readonly PushTemplate[] | null>(null);
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const { busyKey, run } = useAction(onError);

  const templates = changed ?? answer?.templates ?? NONE;
  const isEmptyAnswer = changed === null && answer?.templates.length === 0;
  return {
    templates,
    notice: answer?.notice ?? '',
    loading,
    /** Why there are no templates. */
    error: error ?? (isEmptyAnswer ? 'API вернул пустой список шаблонов' : null),
    retry: () => {
      setChanged(null);
      reload();
    },
    /** The one that is open for editing. */
    expandedId,
    toggle: (eventId: string) => setExpandedId(eventId === expandedId ? null : eventId),
    edit: (eventId: string, change: Partial<PushTemplate>) =>
      setChanged(templates.map((template) => (template.eventId === eventId ? { ...template, ...change } : template))),
    saving: busyKey !== null,
    save: () =>
      run(
        'save',
        async () => {
          onError(null);
          setChanged(await savePushTemplates(adminToken, templates));
        },
        'Не удалось сохранить шаблоны',
      ),
  };
}

export type PushTemplatesState = ReturnType<typeof usePushTemplates>;
