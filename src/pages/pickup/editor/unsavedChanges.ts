import { createContext, useCallback, useContext, useEffect, useState } from 'react';
import { askUser } from '@/lib/browser/ask';
import { askBeforeLeaving } from '@/lib/forms/unsavedForms';

/** Where an editor stands. */
export interface EditorFlags {
  /** Holds input that is nowhere else. */
  dirty: boolean;
  /** Is being saved. */
  busy: boolean;
}

/** Of every editor in one host, by its id. Changed in place, and read only when somebody wants to leave. */
export type EditorStates = Map<string, EditorFlags>;

/** The editors of the nearest host; null outside of one. */
export const UnsavedChangesContext = createContext<EditorStates | null>(null);

const hasDirty = (states: EditorStates) => [...states.values()].some(({ dirty }) => dirty);
const hasBusy = (states: EditorStates) => [...states.values()].some(({ busy }) => busy);

/** For what holds editors that save themselves: it closes, and the page is left, only when nothing gets lost. */
export function useUnsavedChangesGuard() {
  const [states] = useState<EditorStates>(() => new Map());
  const [notice, setNotice] = useState('');
  const [confirmClose, setConfirmClose] = useState(false);

  useEffect(() => {
    const handleUnload = (event: BeforeUnloadEvent) => {
      if (hasDirty(states) || hasBusy(states)) askBeforeLeaving(event);
    };
    window.addEventListener('beforeunload', handleUnload);
    return () => window.removeEventListener('beforeunload', handleUnload);
  }, [states]);

  /** Whether the host may close now; `force` gives up what was typed, never what is being saved. */
  const canClose = useCallback(
    (force = false): boolean => {
      const isBusy = hasBusy(states);
      const asks = !isBusy && !force && hasDirty(states);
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
      if (states && hasBusy(states)) return;
      if (states && hasDirty(states) && !askUser('Есть несохранённые изменения. Перейти без сохранения?')) return;
      jump();
    },
    [states],
  );
}
