import { Button } from '@mantine/core';
import {
  createContext,
  type FormEvent,
  type MouseEvent,
  type ReactNode,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useAction } from '@/lib/async/useAction';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FormWorkContext, useFormWork } from '@/lib/forms/formWork';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './editor.module.css';

interface EditorDialogProps {
  title: string;
  /** The editor goes: the form was saved, or given up. */
  onClose: () => void;
  /** Sends the form. What it throws is shown below the form, which stays. */
  onSave: () => Promise<unknown>;
  /** The fields. They are disabled while the form is being saved. */
  children: ReactNode;
}

/** Tells the form around that it was changed, where nobody has typed or pressed anything: a row was dragged. */
export const MarkChanged = createContext<() => void>(() => undefined);

/** A form over the page that is sent as a whole. */
export function EditorDialog({ title, onClose, onSave, children }: EditorDialogProps) {
  const [isDirty, setDirty] = useState(false);
  const { busyKey, error, clearError, run } = useAction();
  const markChanged = useCallback(() => {
    setDirty(true);
    // It was said about the form as it was sent.
    clearError();
  }, [clearError]);
  const saving = busyKey !== null;
  const close = useCloseGuard(onClose, isDirty, saving);
  const { waitText, report } = useFormWork();
  const saveRef = useRef<HTMLButtonElement>(null);

  // Being disabled took the focus away; whoever works by keyboard can try again at once.
  useEffect(() => {
    if (error) saveRef.current?.focus({ preventScroll: true });
  }, [error]);

  const submit = async (event: FormEvent<HTMLFormElement>) => {
    // React also hands over what is sent in a dialog that was opened from one of the fields.
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    if (await run('save', onSave)) onClose();
  };

  return (
    <ModalDialog title={title} onClose={close} busy={saving} className={styles.dialog}>
      <DialogHead title={title} onClose={close} />
      <form className={styles.form} onSubmit={(event) => void submit(event)} onInvalidCapture={unfoldAround}>
        <fieldset
          className={styles.fields}
          disabled={saving}
          onChangeCapture={markChanged}
          onClickCapture={(event) => {
            if (isPlainButton(event)) markChanged();
          }}
        >
          <FormWorkContext value={report}>
            <MarkChanged value={markChanged}>{children}</MarkChanged>
          </FormWorkContext>
        </fieldset>
        <div className={styles.foot}>
          <FormError>{error}</FormError>
          {waitText && <p role="status">{waitText}</p>}
          <div className={styles.buttons}>
            <Button ref={saveRef} type="submit" disabled={saving || waitText !== ''}>
              {saving ? 'Сохранение…' : 'Сохранить'}
            </Button>
            <Button variant="default" disabled={saving} onClick={close}>
              Отмена
            </Button>
          </div>
        </div>
      </form>
    </ModalDialog>
  );
}

/** Adding and removing rows, switches and tabs change a form without a field of their own. */
function isPlainButton({ target }: MouseEvent): boolean {
  return target instanceof Element && target.closest('button')?.type === 'button';
}

/** The browser can point only at a field that is on the screen. */
function unfoldAround({ target }: FormEvent): void {
  if (!(target instanceof Element)) return;
  for (let section = target.closest('details'); section; section = section.parentElement?.closest('details') ?? null) {
    section.open = true;
  }
}
