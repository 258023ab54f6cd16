/*
 * Offers the actions on a user that take effect at once, and reports how they went. State and
 * requests belong to the editor passed in; the header reads which action is running, locks the
 * others meanwhile and shows the result. Changing the login starts by putting the current one into
 * editorNewLogin, which opens LoginChange, and setting it back to null closes the form. The answer
 * to a password reset is drawn by ResetAnswer and then reported as seen.
 */
import { Button, TextInput } from '@mantine/core';
import { type SyntheticEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { CheckBox } from '@/ui/forms/CheckBox';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../controls/BusyButton';
import type { AdminUser } from '../../users/usersApi';
import styles from './UserPermissionsEditor.module.css';
import type { PasswordReset } from './usePasswordResets';
import type { UserEditor } from './useUserPermissionsEditor';

interface UserEditorHeaderProps {
  user: AdminUser;
  editor: UserEditor;
  /**
   * Decides only whether the archive button is drawn.
   */
  isSuperAdmin: boolean;
}

/** Who is edited, and what is done at once, without "Сохранить": password, login, archive. */
export function UserEditorHeader({ user, editor, isSuperAdmin }: UserEditorHeaderProps) {
  const { editorBusy, editorError, editorNewLogin, resetPasswordInfo, markPasswordSeen } = editor;
  // Any running action, a save of the rights included, locks the buttons here; editorBusy also
  // names the action, so that only its own button looks busy.
  const isBusy = editorBusy !== null;

  useEffect(() => {
    // Effects run after the answer is on the page, so a password is not marked as seen before it
    // has been drawn. Without an answer nothing is reported.
    if (resetPasswordInfo) markPasswordSeen(user.id);
  }, [resetPasswordInfo, markPasswordSeen, user.id]);

  // The form is tested against null because an emptied field is "" and must stay open. Errors of a
  // save are left to the footer of the editor. The status element is there even when empty, so
  // that screen readers notice text arriving in it.
  return (
    <header className={styles.header}>
      <div className={styles.title}>
        <b>{user.login || '—'}</b>
        <Button variant="subtle" onClick={editor.closePermissionsEditor}>
          Закрыть
        </Button>
      </div>
      <CheckBox checked={editor.editorSendPasswordToEmail} onChange={editor.setEditorSendPasswordToEmail}>
        Новый пароль отправить на почту
      </CheckBox>
      <div className={styles.actions}>
        <BusyButton
          variant="default"
          busy={editorBusy === 'reset'}
          disabled={isBusy}
          onClick={() => void editor.handleResetPassword()}
        >
          Сбросить пароль
        </BusyButton>
        <Button variant="default" disabled={isBusy} onClick={() => editor.setEditorNewLogin(user.login)}>
          Изменить логин
        </Button>
        {isSuperAdmin && (
          <Button
            variant="light"
            color="red"
            className={styles.archive}
            disabled={isBusy}
            onClick={editor.askToArchive}
          >
            В архив
          </Button>
        )}
      </div>
      {editorNewLogin !== null && <LoginChange value={editorNewLogin} editor={editor} />}
      {editorError && editorError.action !== 'save' && <FormError>{editorError.text}</FormError>}
      <div role="status" className={styles.status}>
        {resetPasswordInfo && <ResetAnswer reset={resetPasswordInfo} />}
      </div>
    </header>
  );
}

function LoginChange({ value, editor }: { value: string; editor: UserEditor }) {
  const form = useRef<HTMLFormElement>(null);
  // Makes the field read-only during the request, so the text on the screen stays the one being
  // saved.
  const isSaving = editor.editorBusy === 'login';

  // Only where the button was pressed: the same user may be open in several groups.
  useLayoutEffect(() => {
    const place = form.current;
    // The parent is the header with the pressed button, which still has the focus when the form
    // appears. The empty dependency list limits this to the first showing; otherwise each typed
    // letter would select the whole text again.
    if (place?.parentElement?.contains(document.activeElement)) place.querySelector('input')?.select();
  }, []);

  const submit = (event: SyntheticEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    void editor.saveEditorLogin();
  };

  return (
    // Whether it is a valid address the back end decides.
    <form ref={form} noValidate className={styles.login} onSubmit={submit}>
      <TextInput
        type="email"
        label="Новый логин (email)"
        placeholder="ivanov@company.ru"
        autoComplete="off"
        readOnly={isSaving}
        value={value}
        onChange={(event) => editor.setEditorNewLogin(event.currentTarget.value)}
      />
      <BusyButton
        type="submit"
        variant="default"
        busy={isSaving}
        disabled={!value.trim() || editor.editorBusy !== null}
      >
        Сохранить логин
      </BusyButton>
      <Button variant="subtle" disabled={isSaving} onClick={() => editor.setEditorNewLogin(null)}>
        Отмена
      </Button>
    </form>
  );
}

/**
 * Chooses between a plain message and the password itself, depending on whether the email went
 * out.
 */
function ResetAnswer({ reset: { password, emailSent, emailError } }: { reset: PasswordReset }) {
  const [copyOutcome, setCopyOutcome] = useState('');
  // Copying can be refused by the browser, so the outcome is told either way; on failure the
  // password can still be selected by hand.
  const copy = async () => {
    const isCopied = await copyTextToClipboard(password);
    setCopyOutcome(isCopied ? 'Скопировано' : 'Не удалось скопировать, выделите пароль');
  };
  // Begins with a space because it follows directly on another sentence. Without an error it stays
  // falsy and nothing is drawn.
  const failure = emailError && ` Ошибка отправки: ${emailError}`;
  // The password is shown only if it was not mailed and is known. Not mailed and without a
  // password gives "Пароль не отправлен." and the reason, if there is one.
  if (emailSent || !password) {
    return (
      <p className={styles.answer}>
        {emailSent ? 'Пароль отправлен на email.' : 'Пароль не отправлен.'}
        {failure}
      </p>
    );
  }
  return (
    <div className={styles.answer} data-secret>
      <p>
        Новый временный пароль: <b className="allow-text-select">{password}</b> Передайте его пользователю.{failure}
      </p>
      <Button size="xs" variant="default" title="Копировать пароль" aria-label="Копировать пароль" onClick={copy}>
        Копировать
      </Button>
      {copyOutcome}
    </div>
  );
}
