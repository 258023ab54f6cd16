import { NativeSelect, Textarea, TextInput } from '@mantine/core';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { BusyButton } from '../../../controls/BusyButton';
import type { AdminClaimDetail } from './adminClaimsApi';
import { ClaimFiles } from './ClaimFiles';
import styles from './claimCard.module.css';
import { REPLY_FILES, sortReplyFiles } from './claimReply';
import { type AdminClaimCard, type CargoDocumentKind, commentField } from './useAdminClaimDetail';

interface ClaimReplyBlockProps {
  detail: AdminClaimDetail;
  card: AdminClaimCard;
}

/** What the customer is answered, and every file that either side has sent. */
export function ClaimReplyBlock({ detail, card }: ClaimReplyBlockProps) {
  const { photos, documents, videoLinks } = detail;
  return (
    <section>
      <h3>Ответ заказчику</h3>
      <p className={styles.second}>
        Фото: {photos.length} | PDF: {documents.length} | Видео-ссылки: {videoLinks.length}
      </p>
      <ReplyForm card={card} />
      <ClaimFiles photos={photos} documents={documents} videoLinks={videoLinks} />
      <CargoDocuments card={card} />
    </section>
  );
}

const ROLES = [
  { value: 'manager', label: 'От имени менеджера' },
  { value: 'leader', label: 'От имени руководителя' },
];

function ReplyForm({ card }: { card: AdminClaimCard }) {
  const { fields, changeFields, adminClaimAttachSubmitting: sending } = card;
  const { role, photos, documents, videoLink } = fields;
  const isLeader = role === 'leader';
  const comment = commentField(role);
  const placeholder = `Комментарий ${isLeader ? 'руководителя' : 'менеджера'} для заказчика`;
  const hasFiles = photos.length + documents.length > 0;
  return (
    <div className={styles.reply}>
      <h4>Комментарий и вложения от лица менеджера/руководителя</h4>
      <NativeSelect
        aria-label="От чьего имени ответ"
        data={ROLES}
        value={role}
        disabled={sending}
        onChange={(event) => changeFields({ role: event.currentTarget.value === 'leader' ? 'leader' : 'manager' })}
      />
      <Textarea
        aria-label={placeholder}
        placeholder={placeholder}
        rows={3}
        value={fields[comment]}
        disabled={sending}
        onChange={(event) => changeFields({ [comment]: event.currentTarget.value })}
      />
      <div className={styles.pick}>
        <FilePick
          label="Выбрать файлы"
          hint={hasFiles ? `Фото: ${photos.length} · PDF: ${documents.length}` : 'Файл не выбран'}
          accept={REPLY_FILES}
          multiple
          busy={sending}
          onPick={(files) => changeFields(sortReplyFiles([...photos, ...documents, ...files]))}
        />
        {hasFiles && (
          <p className={styles.second}>
            {[...photos, ...documents].map(({ name }) => name).join(', ')}
            <button
              type="button"
              className={styles.link}
              disabled={sending}
              data-one-press
              onClick={() => changeFields({ photos: [], documents: [] })}
            >
              Убрать
            </button>
          </p>
        )}
      </div>
      <TextInput
        type="url"
        aria-label="Ссылка на видео"
        placeholder="Ссылка на видео (опционально)"
        value={videoLink}
        disabled={sending}
        onChange={(event) => changeFields({ videoLink: event.currentTarget.value })}
      />
      <div>
        <BusyButton busy={sending} busyText="Отправка..." onClick={() => void card.uploadAdminClaimDocuments()}>
          Ответить
        </BusyButton>
      </div>
      <FormError>{card.adminClaimAttachError}</FormError>
    </div>
  );
}

const CARGO_DOCUMENTS: readonly CargoDocumentKind[] = ['АПП', 'ЭР'];

function CargoDocuments({ card }: { card: AdminClaimCard }) {
  const { adminClaimDocDownloading: running, adminClaimDocError: error, downloadClaimCargoDoc } = card;
  return (
    <div>
      <h4>Документы по перевозке</h4>
      <div className={styles.buttons}>
        {CARGO_DOCUMENTS.map((kind) => (
          <BusyButton
            key={kind}
            variant="default"
            busy={running === kind}
            disabled={running !== null}
            onClick={() => void downloadClaimCargoDoc(kind)}
          >
            Скачать {kind}
          </BusyButton>
        ))}
      </div>
      <FormError>{error}</FormError>
    </div>
  );
}
