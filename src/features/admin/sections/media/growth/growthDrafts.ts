import { type Dispatch, type SetStateAction, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import type { GrowthChannel, GrowthTask } from './growthModel';

interface Draft {
  id: string;
  /** The `updated_at` of the record on which the draft rests. */
  expected_updated_at: string | null;
}

export type GrowthTaskDraft = Draft & Pick<GrowthTask, 'status' | 'owner' | 'notes' | 'evidence'>;
export type GrowthChannelDraft = Draft & Pick<GrowthChannel, 'status' | 'url' | 'notes'>;

/** Unsaved edits by the id of their record. They live as long as the panel. */
type Drafts<D extends Draft> = ReadonlyMap<string, D>;

/** How the last save ended: "saved", or why it failed. */
type Outcome = 'saved' | { error: string };
type Outcomes = ReadonlyMap<string, Outcome>;

export interface DraftStore<D extends Draft> {
  drafts: Drafts<D>;
  setDrafts: Dispatch<SetStateAction<Drafts<D>>>;
  outcomes: Outcomes;
  setOutcomes: Dispatch<SetStateAction<Outcomes>>;
}

/** Outlives the views: a save may end while another one is open. */
export function useDraftStore<D extends Draft>(): DraftStore<D> {
  const [drafts, setDrafts] = useState<Drafts<D>>(new Map());
  const [outcomes, setOutcomes] = useState<Outcomes>(new Map());
  return { drafts, setDrafts, outcomes, setOutcomes };
}

export function taskDraft({ id, status, owner, notes, evidence, updated_at }: GrowthTask): GrowthTaskDraft {
  return { id, status, owner, notes, evidence, expected_updated_at: updated_at };
}

export function channelDraft({ id, status, url, notes, updated_at }: GrowthChannel): GrowthChannelDraft {
  return { id, status, url, notes, expected_updated_at: updated_at };
}

interface DraftEditorOptions<D extends Draft> extends DraftStore<D> {
  onSave: (draft: D) => Promise<void>;
  /** What keeps a draft from being sent, or null. */
  faultOf?: (draft: D) => string | null;
  failureText: string;
}

export type DraftEditor<D extends Draft> = ReturnType<typeof useDraftEditor<D>>;

/**
 * Edits one record at a time through its draft. `current` is the draft that the record on the screen would give now.
 * Outcomes are kept for each record, because a save goes on while another record is looked at.
 */
export function useDraftEditor<D extends Draft>(current: D, options: DraftEditorOptions<D>) {
  const { drafts, setDrafts, outcomes, setOutcomes, onSave, faultOf } = options;
  const [savingId, setSavingId] = useState<string | null>(null);
  const { id } = current;
  const draft = drafts.get(id);
  const isConflict = draft !== undefined && draft.expected_updated_at !== current.expected_updated_at;

  const put = (next: D | null) => setDrafts((all) => changed(all, id, next));
  const tell = (outcome: Outcome | null) => setOutcomes((all) => changed(all, id, outcome));

  const save = async () => {
    if (!draft || isConflict || savingId) return;
    const fault = faultOf?.(draft);
    if (fault) {
      tell({ error: fault });
      return;
    }
    setSavingId(id);
    tell(null);
    try {
      await onSave(draft);
      put(null);
      tell('saved');
    } catch (failure) {
      tell({ error: failureText(failure, options.failureText) });
    }
    setSavingId(null);
  };

  return {
    /** What the form shows. */
    shown: draft ?? current,
    isEdited: draft !== undefined,
    /** Somebody has saved the record since the draft was begun: it must be compared before it can be saved. */
    isConflict,
    isSaving: savingId === id,
    outcome: outcomes.get(id),
    edit: (change: Partial<D>) => {
      setDrafts((all) => changed(all, id, { ...(all.get(id) ?? current), ...change }));
      tell(null);
    },
    /** The draft has been compared with the saved record and is to replace it. */
    keep: () => {
      if (draft) put({ ...draft, expected_updated_at: current.expected_updated_at });
      tell(null);
    },
    discard: () => {
      put(null);
      tell(null);
    },
    fail: (error: string) => tell({ error }),
    save,
  };
}

function changed<T>(all: ReadonlyMap<string, T>, id: string, value: T | null): ReadonlyMap<string, T> {
  const next = new Map(all);
  if (value === null) next.delete(id);
  else next.set(id, value);
  return next;
}
