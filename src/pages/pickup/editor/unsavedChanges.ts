import { createContext, useCallback, useContext, useEffect, useState } from 'react';
import { askUser } from '@/lib/browser/ask';
import { askBeforeLeaving } from '@/lib/forms/pageGuard';

/** Where an editor stands. */
export interface EditorFlags {
  /** Holds input that is nowhere else. */
  dirty: boolean;
  /** Is being saved. */
  busy: boolean;
}

/** The editors in one host. They are asked only when somebody wants to leave. */
export interface EditorStates {
  /** An editor that goes reports null. */
  report: (id: string, flags: EditorFlags | null) => void;
  hasDirty: () => boolean;
  hasBusy: () => boolean;
}

function createEditorStates(onAllSaved: () => void): EditorStates {
  const editors = new Map<string, EditorFlags>();
  const hasDirty = () => [...editors.values()].some(({ dirty }) => dirty);
  const hasBusy = () => [...editors.values()].some(({ busy }) => busy);
  const report: EditorStates['report'] = (id, flags) => {
    if (flags) editors.set(id, flags);
    else editors.delete(id);
    if (!hasDirty() && !hasBusy()) onAllSaved();
  };
  return { report, hasDirty, hasBusy };
}

/** The editors of the nearest host; null outside of one. */
export const UnsavedChangesContext = createContext<EditorStates | null>(null);

/** For what holds editors that save themselves: it closes, and the page is left, only when nothing gets lost. */
export function useUnsavedChangesGuard() {
  const [notice, setNotice] = useState('');
  const [confirmClose, setConfirmClose] = useState(false);
  const [states] = useState(() =>
    createEditorStates(() => {
      // The question answers itself when what was typed has been saved meanwhile.
      setNotice('');
      setConfirmClose(false);
    }),
  );

  useEffect(() => {
    const handleUnload = (event: BeforeUnloadEvent) => {
      if (states.hasDirty() || states.hasBusy()) askBeforeLeaving(event);
    };
    window.addEventListener('beforeunload', handleUnload);
    return () => window.removeEventListener('beforeunload', handleUnload);
  }, [states]);

  /** Whether the host may close now; `force` gives up what was typed, never what is being saved. */
  const canClose = useCallback(
    (force = false): boolean => {
      const isBusy = states.hasBusy();
      const asks = !isBusy && !force && states.hasDirty();
      setNotice(isBusy ? 'Дождитесь завершения сохранения.' : '');
      setConfirmClose(asks);
      return !isBusy && !asks;
    },
    [states],
  );
  const cancelClose = useCallback(() => setConfirmClose(false), []);

  return { states, canClose, notice, confirmClose, cancelClose };
}

/** Runs a jump to another section, unless an editor around is being saved or the user wants to keep what was typed. */
export function useGuardedNavigation(): (jump: () => void) => void {
  const states = useContext(UnsavedChangesContext);
  return useCallback(
    (jump) => {
      if (states?.hasBusy()) return;
      if (states?.hasDirty() && !askUser('Есть несохранённые изменения. Перейти без сохранения?')) return;
      jump();
    },
    [states],
  );
}
