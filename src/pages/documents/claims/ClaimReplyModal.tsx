/*
 * Collects photos, PDF documents and a video link in a dialog and posts them as one reply on a
 * claim. What is wrong with the input is worked out on each render but stays unseen until the
 * first attempt to send. A successful post ends in onSent; after a failure the dialog stays open
 * with everything that was entered, ready for another try.
 */
import { Button, TextInput } from '@mantine/core';
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { readDocuments, readPhotos, videoLinkOf } from '@/lib/claims/claimFiles';
import { CLAIM_MAX_PHOTOS } from '@/lib/claims/claimModel';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import styles from './ClaimReplyModal.module.css';
import { pdfSizeFault, photoCountFault } from './claimFileFaults';
import { changeFromForm, postClaimAction } from './claimsClient';
import { FilesField } from './FilesField';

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
  const [checked, setChecked] = useState(false);
  const { busyKey, error, run } = useAction();
  // One kind of action runs here, so any key at all means that the reply is on its way.
  const sending = busyKey !== null;
  // A link made of spaces counts as nothing. The same flag tells the close guard whether there is
  // something to lose.
  const isEmpty = photos.length + documents.length === 0 && !videoLink.trim();
  // One message at a time: first emptiness, then the number of photos, then the size of the PDFs.
  const fault = isEmpty
    ? 'Добавьте хотя бы один файл или ссылку'
    : (photoCountFault(photos.length) ?? pdfSizeFault(documents));
  const close = useCloseGuard(onClose, !isEmpty, sending);

  const send = async () => {
    // Has to come before the return below, since a refused attempt is just what makes the fault
    // visible.
    setChecked(true);
    if (fault) return;
    // Reading the files belongs to the action, so the form is locked during that time as well, and
    // a file that can't be read ends the attempt like a failed post.
    const sent = await run(
      'send',
      async () => {
        // The awaits in this object run one after another: the documents are not read until the
        // photos are done. "as const" keeps action a literal type where it would otherwise widen
        // to string.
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
    // Closing is left to the owner of the dialog, which learns of success here and hears nothing
    // of a failure.
    if (sent) onSent();
  };

  // A fault in the input takes precedence over the error of the last attempt, because it is what
  // blocks the next one. The inner block alone is inert, so the message and the buttons stay
  // outside it.
  return (
    <ModalDialog title={TITLE} onClose={close} busy={sending}>
      <DialogHead title={TITLE} onClose={close} />
      <div className={styles.form}>
        <div className={styles.form} inert={sending}>
          <p>Приложите документы и/или фото по запросу менеджера.</p>
          <FilesField
            title="Фото (до 10 файлов)"
            kind="photos"
            files={photos}
            most={CLAIM_MAX_PHOTOS}
            onChange={setPhotos}
          />
          <FilesField
            title="PDF документы (до 5MB каждый)"
            kind="documents"
            files={documents}
            onChange={setDocuments}
          />
          <TextInput
            type="url"
            label="Видео-ссылка (опционально)"
            placeholder="https://..."
            value={videoLink}
            onChange={(event) => setVideoLink(event.currentTarget.value)}
          />
        </div>
        <FormError>{checked && fault ? fault : error}</FormError>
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
