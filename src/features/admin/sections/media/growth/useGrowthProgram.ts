import { useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { fetchMediaProgram, saveGrowthChannel, saveGrowthTask } from './growthApi';
import type { GrowthChannelDraft, GrowthTaskDraft } from './growthDrafts';
import type { GrowthProgramState } from './growthModel';

/**
 * The programme as the last answer brought it. Loads and saves are numbered together: only the newest of them counts,
 * so that a load begun before a save can't bring the old record back.
 */
export function useGrowthProgram(adminToken: string) {
  const [program, setProgram] = useState<GrowthProgramState | null>(null);
  const [loading, setLoading] = useState(true);
  const [loadError, setLoadError] = useState<string | null>(null);
  const [saving, setSaving] = useState(false);
  const isSaving = useRef(false);
  const begin = useLatest();

  const accept = (answer: GrowthProgramState) => {
    setProgram(answer);
    setLoadError(null);
  };

  const load = async () => {
    if (isSaving.current) return;
    const isCurrent = begin();
    setLoading(true);
    try {
      const answer = await fetchMediaProgram(adminToken);
      if (isCurrent()) accept(answer);
    } catch (failure) {
      if (isCurrent()) setLoadError(failureText(failure, 'Не удалось загрузить программу'));
    }
    if (isCurrent()) setLoading(false);
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: a prolonged session brings a new token, and must not cost the edits
  useEffect(() => void load(), []);

  const save = async (send: () => Promise<GrowthProgramState>) => {
    if (isSaving.current) throw new Error('Дождитесь завершения текущего сохранения.');
    isSaving.current = true;
    // No load begins before the save has ended: its answer counts, even if the panel was left and opened meanwhile.
    begin();
    setSaving(true);
    setLoading(false);
    try {
      accept(await send());
    } catch (failure) {
      // Perhaps somebody else has saved the record: the editor shows both versions.
      const answer = await fetchMediaProgram(adminToken).catch(() => null);
      if (answer) accept(answer);
      throw failure;
    } finally {
      isSaving.current = false;
      setSaving(false);
    }
  };

  return {
    program,
    loading,
    /** Why the last load failed; it stands until an answer arrives. */
    loadError,
    saving,
    load,
    saveTask: (draft: GrowthTaskDraft) => save(() => saveGrowthTask(adminToken, draft)),
    saveChannel: (draft: GrowthChannelDraft) => save(() => saveGrowthChannel(adminToken, draft)),
  };
}
