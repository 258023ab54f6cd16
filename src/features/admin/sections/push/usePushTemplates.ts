import { useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { editsToSave } from '../../mergeEdits';
import type { ReportError } from '../../sectionTypes';
import { fetchPushTemplates, savePushTemplates, TEMPLATES_NOT_SAVED } from './pushAdminApi';
import type { PushTemplate } from './pushTemplates';
import { useReportedLoad } from './useReportedLoad';

const NONE: readonly PushTemplate[] = [];
const EMPTY_ANSWER = 'API вернул пустой список шаблонов';

const WORDINGS: Readonly<Record<string, string>> = {
  titleTemplate: 'Заголовок',
  bodyTemplate: 'Текст',
  enabled: 'Активен',
};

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
  /** Notifications still go out in other words than those on the screen. */
  const hasUnsavedChanges = templates.some((template, place) => !isSame(template, stored[place]));
  useUnsavedWork(hasUnsavedChanges);

  const save = async () => {
    onError(null);
    const present = (await fetchPushTemplates(adminToken, TEMPLATES_NOT_SAVED)).templates;
    if (present.length === 0) throw new Error(EMPTY_ANSWER);
    // All of them are sent, so those that a colleague has changed since the page was loaded go along as they are now.
    const toSave = editsToSave({ opened: stored, mine: templates, present, wordings: WORDINGS });
    if (!toSave) return;
    setSaved(await savePushTemplates(adminToken, toSave));
    setEdited(null);
  };

  const isEmptyAnswer = saved === null && answer?.templates.length === 0;
  return {
    templates,
    hasUnsavedChanges,
    notice: answer?.notice ?? '',
    loading,
    /** Why there are no templates. */
    error: error ?? (isEmptyAnswer ? EMPTY_ANSWER : null),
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
    save: () => run('save', save, 'Не удалось сохранить шаблоны'),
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
