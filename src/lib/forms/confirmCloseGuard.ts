import { askUser } from '@/lib/browser/ask';

/** The close handler of a form: asks before unsaved changes are lost and does nothing while the form is being saved. */
export function confirmCloseGuard(close: () => void, dirty: boolean, busy = false): () => void {
  return () => {
    if (busy) return;
    if (!dirty || askUser('Закрыть форму без сохранения изменений?')) close();
  };
}
