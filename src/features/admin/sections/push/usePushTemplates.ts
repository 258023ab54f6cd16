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
  /** As the last save since the load gave them. */
  const [saved, setSaved] = useState<readonly PushTemplate[] | null>(null);
  const [edited, setEdited] = useState<readonly PushTemplate[] | null>(null);
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const { busyKey, run } = useAction(onError);

  const stored = saved ?? answer?.templates ?? NONE;
  const templates = edited ?? stored;
  const isEmptyAnswer = saved === null && answer?.templates.length === 0;
  return {
    templates,
    /** Notifications still go out in other words than those on the screen. */
    hasUnsavedChanges: templates.some((template, place) => !isSame(template, stored[place])),
    notice: answer?.notice ?? '',
    loading,
    /** Why there are no templates. */
    error: error ?? (isEmptyAnswer ? 'API вернул пустой список шаблонов' : null),
    retry: () => {
      setSaved(null);
      reload();
    },
    /** The one that is open for editing. */
    expandedId,
    toggle: (eventId: string) => setExpandedId(eventId === expandedId ? null : eventId),
    edit: (eventId: string, change: Partial<PushTemplate>) =>
      setEdited(templates.map((template) => (template.eventId === eventId ? { ...template, ...change } : template))),
    saving: busyKey !== null,
    save: () =>
      run(
        'save',
        async () => {
          onError(null);
          setSaved(await savePushTemplates(adminToken, templates));
          setEdited(null);
        },
        'Не удалось сохранить шаблоны',
      ),
  };
}

function isSame(one: PushTemplate, other: PushTemplate | undefined): boolean {
  return (
    one.titleTemplate === other?.titleTemplate &&
    one.bodyTemplate === other.bodyTemplate &&
    one.enabled === other.enabled
  );
}

export type PushTemplatesState = ReturnType<typeof usePushTemplates>;
