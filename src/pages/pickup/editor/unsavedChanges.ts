import { createContext, useCallback, useContext, useEffect, useState } from 'react';
import { askUser } from '@/lib/browser/ask';
import { addUnsavedSource } from '@/lib/forms/unsavedWork';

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
  /** An editor has saved itself over this version of the record: the next one is nobody else's. */
  tellSaved: (id: string, version: number) => void;
  /** Hears of what the other editors have saved. Gives the function that ends it. */
  onSaved: (id: string, listener: (version: number) => void) => () => void;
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
  const listeners = new Map<string, (version: number) => void>();
  const tellSaved: EditorStates['tellSaved'] = (id, version) => {
    for (const [other, listener] of listeners) if (other !== id) listener(version);
  };
  const onSaved: EditorStates['onSaved'] = (id, listener) => {
    listeners.set(id, listener);
    return () => listeners.delete(id);
  };
  return { report, tellSaved, onSaved, hasDirty, hasBusy };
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

  useEffect(() => addUnsavedSource(() => states.hasDirty() || states.hasBusy()), [states]);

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
