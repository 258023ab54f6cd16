import { useEffect, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import type { RecordId } from '../mediaRequest';
import {
  type ArticleField,
  type ContentAction,
  type ContentEditorState,
  type ContentPlan,
  changeContentPlan,
  fetchContentPlan,
} from './contentEditorApi';

/** Text that is not saved, an action that has not ended, or neither. */
export type HeldWork = 'unsaved' | 'running' | null;

export interface ContentEditorProps {
  adminToken: string;
  /** The editor is for one plan: another one needs another editor. */
  id: RecordId;
  /** The plan is not what it was, and the lists that show it are out of date. */
  onChanged: () => void;
  /** Tells what would be lost without the editor. */
  onHeld?: (id: RecordId, held: HeldWork) => void;
  /** Hears why an action failed, also when another plan is on the screen by then. */
  onRefused?: (reason: string) => void;
}

interface Work {
  server: ContentEditorState;
  /** The plan as it is being written. */
  plan: ContentPlan;
}

export function useContentEditor({ adminToken, id, onChanged, onHeld, onRefused }: ContentEditorProps) {
  const [work, setWork] = useState<Work | null>(null);
  const [loadError, setLoadError] = useState<string | null>(null);
  const [loads, setLoads] = useState(0);
  const [reviewed, setReviewed] = useState(false);
  const [previewOpen, setPreviewOpen] = useState(false);
  const [queueBusy, setQueueBusy] = useState(false);
  const { busyKey, error, run } = useAction();

  const take = (server: ContentEditorState) => {
    setWork({ server, plan: server.plan });
    setReviewed(false);
  };
  const hasWork = work !== null;
  useAsyncEffect(
    async (isCurrent) => {
      // Neither a new token nor a return from another part may replace what is being written.
      if (hasWork) return;
      setLoadError(null);
      try {
        const server = await fetchContentPlan(adminToken, id);
        if (isCurrent()) take(server);
      } catch (failure) {
        if (isCurrent()) setLoadError(failureText(failure));
      }
    },
    [id, loads],
  );

  const dirty = work !== null && JSON.stringify(work.plan) !== JSON.stringify(work.server.plan);
  const heldText = dirty ? 'unsaved' : null;
  const held = heldText ?? (busyKey !== null || queueBusy ? 'running' : null);
  useEffect(() => onHeld?.(id, held), [id, held, onHeld]);
  useUnsavedWork(dirty);

  const edit = (change: Partial<ContentPlan>) => {
    setWork((old) => old && { ...old, plan: { ...old.plan, ...change } });
    setReviewed(false);
  };
  const act = (change: ContentAction) =>
    run(change.action, async () => {
      if (!work) return;
      try {
        take(await changeContentPlan(adminToken, work.server.plan, change));
        // Out of sight, no effect would tell it.
        onHeld?.(id, null);
      } catch (failure) {
        onHeld?.(id, heldText);
        onRefused?.(failureText(failure));
        throw failure;
      }
      onChanged();
    });
  /** For work on the queue, which may write a new draft: the fields wait until they show it. */
  const workOnQueue = async (job: () => Promise<void>) => {
    setQueueBusy(true);
    try {
      await job();
    } finally {
      // Also after a failure: only its answer may be lost.
      const server = await fetchContentPlan(adminToken, id).catch(() => null);
      if (server) take(server);
      setQueueBusy(false);
      onHeld?.(id, null);
    }
  };

  return {
    work,
    loadError,
    loadAgain: () => setLoads((count) => count + 1),
    dirty,
    setText: (field: ArticleField, text: string) => edit({ [field]: text }),
    setChannels: (channels: string[]) => edit({ channels }),
    /** Somebody has looked at preview, sources and facts of the saved version. */
    reviewed,
    setReviewed,
    previewOpen,
    togglePreview: () => setPreviewOpen((open) => !open),
    /** What runs: one of the actions, or "reload". */
    busyKey,
    error,
    act,
    queueBusy,
    workOnQueue,
    reload: () => {
      if (dirty && !askUser('Несохранённые правки пропадут. Продолжить?')) return;
      void run('reload', async () => take(await fetchContentPlan(adminToken, id)));
    },
  };
}

export type ContentEditor = ReturnType<typeof useContentEditor>;
