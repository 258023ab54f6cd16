import { askUser } from '@/lib/browser/ask';
import { useUnsavedWork } from './unsavedWork';

/** The close handler of a form: asks before unsaved changes are lost and does nothing while the form is being saved. */
export function confirmCloseGuard(close: () => void, dirty: boolean, busy = false): () => void {
  return () => {
    if (busy) return;
    if (!dirty || askUser('Закрыть форму без сохранения изменений?')) close();
  };
}

/** The same for a form that also holds the page while it has unsaved changes or is being saved. */
export function useCloseGuard(close: () => void, dirty: boolean, busy = false): () => void {
  useUnsavedWork(dirty || busy);
  return confirmCloseGuard(close, dirty, busy);
}
