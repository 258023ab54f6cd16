import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { type CalcAuth, formatCalcFetchError, previewQuoteEmail, sendQuoteEmail } from '@/lib/calculator/client';
import type { CalcOrderRequest } from '@/lib/calculator/records';
import { isEmail } from '@/lib/format/email';
import { DialogHead } from '@/ui/DialogHead';
import { FormError } from '@/ui/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { ModalDialog } from '@/ui/ModalDialog';
import { Spinner } from '@/ui/Spinner';
import type { CalcForm } from './calcForm';
import styles from './dialog.module.css';
import { worded } from './worded';

interface OfferDialogProps {
  account: CalcAuth;
  order: CalcOrderRequest;
  form: CalcForm;
  draftId: string;
  /** The back end keeps a sent offer with a draft. */
  onDraft: (id: string) => void;
  onClose: () => void;
}

/** Shows the commercial offer as it will arrive, and sends it. */
export function OfferDialog({ account, order, form, draftId, onDraft, onClose }: OfferDialogProps) {
  const login = account?.login ?? '';
  const [email, setEmail] = useState(isEmail(login) ? login : '');
  const [sending, setSending] = useState(false);
  const [sentTo, setSentTo] = useState('');
  const [error, setError] = useState('');
  const preview = useLatestLoad(
    () => worded(previewQuoteEmail(account, order), 'Не удалось открыть предпросмотр'),
    [account],
  );

  const send = async (event: FormEvent) => {
    event.preventDefault();
    const recipient = email.trim();
    setSending(true);
    setError('');
    setSentTo('');
    try {
      const fields = { ...order, email: recipient, formState: form };
      const keptAs = await sendQuoteEmail(account, { ...fields, ...(draftId && { draftId }) });
      if (keptAs) onDraft(keptAs);
      setSentTo(recipient);
    } catch (failure) {
      setError(formatCalcFetchError(failure, 'Не удалось отправить'));
    }
    setSending(false);
  };

  return (
    <ModalDialog title="Коммерческое предложение" onClose={onClose} className={styles.wide}>
      <DialogHead title={preview.data?.subject || 'Коммерческое предложение'} onClose={onClose} />
      {preview.loading && <Spinner label="Готовим предложение…" />}
      {preview.error && <InlineErrorAlert message={preview.error} onRetry={preview.reload} />}
      {preview.data && (
        // The server's HTML is shown in a frame of its own that may run no scripts and reach nothing of the portal.
        <iframe title="Предпросмотр письма" className={styles.preview} sandbox="" srcDoc={preview.data.html} />
      )}
      <form className={styles.send} onSubmit={send}>
        <TextInput
          type="email"
          label="Email получателя"
          autoComplete="email"
          value={email}
          onChange={(event) => setEmail(event.currentTarget.value)}
        />
        <Button type="submit" loading={sending} disabled={!isEmail(email) || !preview.data}>
          Отправить
        </Button>
      </form>
      <p role="status">{sentTo && `КП отправлено на ${sentTo}`}</p>
      <FormError>{error}</FormError>
    </ModalDialog>
  );
}
