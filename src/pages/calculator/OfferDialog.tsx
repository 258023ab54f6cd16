/*
 * Loads a preview of the offer email for one fixed order and lets the user send it to an address
 * of their choice. Two requests are kept apart: the preview has its own loading, error and retry,
 * and the sending has the busy state and error of useAction. Sending has to wait for the preview,
 * since the button is disabled until its data is there.
 */
import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { type CalcAuth, previewQuoteEmail, sendQuoteEmail } from '@/lib/calculator/client';
import type { CalcOrderRequest } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { isEmail } from '@/lib/format/email';
import { LOST_ANSWER_TEXT } from '@/lib/http/lostAnswer';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { IsolatedHtmlFrame } from '@/ui/IsolatedHtmlFrame';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { Spinner } from '@/ui/Spinner';
import type { CalcForm } from './calcForm';
import styles from './dialog.module.css';
import { emailFault, useFaultWhenLeft } from './fieldFaults';

interface OfferDialogProps {
  account: CalcAuth;
  order: CalcOrderRequest;
  form: CalcForm;
  onClose: () => void;
}

/** Shows the commercial offer as it will arrive, and sends it. */
export function OfferDialog({ account, order, form, onClose }: OfferDialogProps) {
  const login = account?.login ?? '';
  // The login is offered as the recipient when it is an email address; any other login leaves the
  // field empty. It is a starting value, so typing replaces it for good.
  const [email, setEmail] = useState(isEmail(login) ? login : '');
  const fault = emailFault(email);
  const emailCheck = useFaultWhenLeft(fault);
  const { busyKey, error, run } = useAction();
  const [sentTo, setSentTo] = useState('');
  // Keyed by the account alone. CustomerCalculator holds the order in its state while the dialog
  // is open, so a new price behind the dialog does not load another preview.
  const preview = useLatestLoad(
    () => worded(previewQuoteEmail(account, order), 'Не удалось открыть предпросмотр'),
    [account],
  );

  const send = async () => {
    const recipient = email.trim();
    // Clears the earlier confirmation first. Otherwise a second sending that fails would show its
    // error next to the success of the one before.
    setSentTo('');
    await worded(sendQuoteEmail(account, { ...order, email: recipient, formState: form }), '', LOST_ANSWER_TEXT);
    // Names the address the request went to, even if the field has been edited since.
    setSentTo(recipient);
  };
  // The submit button is disabled while the email has a fault or the preview is missing, and
  // browsers then ignore Enter in the field as well.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void run('send', send, 'Не удалось отправить');
  };

  return (
    <ModalDialog title="Коммерческое предложение" onClose={onClose} busy={busyKey !== null} className={styles.wide}>
      <DialogHead title={preview.data?.subject || 'Коммерческое предложение'} onClose={onClose} />
      {preview.loading && <Spinner label="Готовим предложение…" />}
      {preview.error && <InlineErrorAlert message={preview.error} onRetry={preview.reload} />}
      {preview.data && (
        <IsolatedHtmlFrame title="Предпросмотр письма" className={styles.preview} html={preview.data.html} />
      )}
      <form className={styles.send} onSubmit={submit}>
        <TextInput
          type="email"
          label="Email получателя"
          autoComplete="email"
          value={email}
          onChange={(event) => setEmail(event.currentTarget.value)}
          {...emailCheck}
        />
        <Button type="submit" loading={busyKey !== null} disabled={fault !== null || !preview.data}>
          Отправить
        </Button>
      </form>
      <div className={styles.outcome}>
        <p role="status">{sentTo && `КП отправлено на ${sentTo}`}</p>
        <FormError>{error}</FormError>
      </div>
    </ModalDialog>
  );
}
