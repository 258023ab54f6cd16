import { Button, TextInput } from '@mantine/core';
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { readDocuments, readPhotos, videoLinkOf } from '@/lib/claims/claimFiles';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './ClaimReplyModal.module.css';
import { pdfSizeFault, photoCountFault, photoSizeFault } from './claimFileFaults';
import { changeFromForm, postClaimAction } from './claimsClient';
import { PickGroup } from './FieldGroup';

interface ClaimReplyModalProps {
  auth: AuthRecord;
  id: number;
  onClose: () => void;
  /** The documents have arrived, and the dialog can go. */
  onSent: () => void;
}

const TITLE = 'Ответ на запрос документов';

/** What the customer sends when the carrier asks for more. */
export function ClaimReplyModal({ auth, id, onClose, onSent }: ClaimReplyModalProps) {
  const [photos, setPhotos] = useState<File[]>([]);
  const [documents, setDocuments] = useState<File[]>([]);
  const [videoLink, setVideoLink] = useState('');
  const [message, setMessage] = useState<string | null>(null);
  const { busyKey, run } = useAction(setMessage);
  const sending = busyKey !== null;
  const close = useCloseGuard(onClose, photos.length + documents.length > 0 || videoLink !== '', sending);

  const send = async () => {
    const fault = photoCountFault(photos) ?? photoSizeFault(photos) ?? pdfSizeFault(documents);
    setMessage(fault);
    if (fault) return;
    const sent = await run(
      'send',
      async () => {
        const reply = {
          action: 'upload_documents',
          photos: await readPhotos(photos, TITLE),
          documents: await readDocuments(documents),
          videoLinks: videoLinkOf(videoLink, 'Видео по запросу документов'),
        } as const;
        await changeFromForm(postClaimAction(auth, id, reply, 'Не удалось отправить документы'));
      },
      'Ошибка отправки документов',
    );
    if (sent) onSent();
  };

  return (
    <ModalDialog title={TITLE} onClose={close} busy={sending}>
      <DialogHead title={TITLE} onClose={close} />
      <div className={styles.form}>
        <p>Приложите документы и/или фото по запросу менеджера.</p>
        <PickGroup title="Фото (до 10 файлов, до 5MB каждый)" count={photos.length}>
          <FilePick label="Выбрать фото" accept="image/*" multiple busy={sending} onPick={setPhotos} />
        </PickGroup>
        <PickGroup title="PDF документы (до 5MB каждый)" count={documents.length}>
          <FilePick label="Выбрать PDF" accept="application/pdf,.pdf" multiple busy={sending} onPick={setDocuments} />
        </PickGroup>
        <TextInput
          type="url"
          label="Видео-ссылка (опционально)"
          placeholder="https://..."
          value={videoLink}
          readOnly={sending}
          onChange={(event) => setVideoLink(event.currentTarget.value)}
        />
        <FormError>{message}</FormError>
        <div className={styles.buttons}>
          <Button variant="default" disabled={sending} onClick={close}>
            Отмена
          </Button>
          <Button disabled={sending} data-one-press onClick={() => void send()}>
            {sending ? 'Отправка...' : 'Отправить документы'}
          </Button>
        </div>
      </div>
    </ModalDialog>
  );
}
