/*
 * Loads one claim by its id and shows it read-only in a dialog: what the customer filed, the
 * carrier's answer, the attachments and the comments. The loaded detail goes to ClaimCard, which
 * takes some values from the claim record and others from its events. Small helpers lay out the
 * blocks and lines, and the comments are filtered by their author's role before they are shown.
 */
import type { ReactNode } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import {
  CLAIM_MANIPULATION_LABELS,
  CLAIM_PACKAGING_LABELS,
  type Claim,
  type ClaimComment,
  type ClaimDetail,
  claimTypeLabel,
  mapIdsToLabels,
  readClaimPrefillFromEvents,
} from '@/lib/claims/claimModel';
import { readDate } from '@/lib/documents/papers';
import { formatRub } from '@/lib/format/money';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { Spinner } from '@/ui/Spinner';
import { ClaimAttachments } from './ClaimAttachments';
import styles from './ClaimDetailModal.module.css';
import { ClaimStatusBadge } from './ClaimStatusBadge';
import { fetchClaim } from './claimsClient';

interface ClaimDetailModalProps {
  auth: AuthRecord;
  id: number;
  onClose: () => void;
}

/** A claim as the customer filed it, and the carrier's answer. */
export function ClaimDetailModal({ auth, id, onClose }: ClaimDetailModalProps) {
  // The load depends on auth and id, so a dialog that is given another claim while open fetches
  // that one.
  const { data, loading, error, reload } = useLatestLoad(
    () => fetchClaim(auth, id, 'Не удалось загрузить карточку претензии'),
    [auth, id],
  );
  // Without a number, be it before the data arrives or because the claim has none, the title stays
  // general. With the number 15 it reads "Претензия 15".
  const number = data?.claim?.claimNumber;
  const title = number ? `Претензия ${number}` : 'Карточка претензии';
  // The card waits for data and for the end of loading, so an earlier result is not shown beside
  // the spinner during a reload. An answer that holds no claim is a case of its own: it gets a
  // line of text, not the error alert with its retry.
  return (
    <ModalDialog title={title} onClose={onClose} className={styles.dialog}>
      <DialogHead title={title} onClose={onClose} />
      {loading && <Spinner label="Загрузка карточки..." />}
      {error && <InlineErrorAlert message={error} onRetry={reload} retryText="Повторить" />}
      {data &&
        !loading &&
        (data.claim ? <ClaimCard {...data} claim={data.claim} /> : <p>Данные претензии не найдены</p>)}
    </ModalDialog>
  );
}

/**
 * The claim is passed separately because the caller has just checked that it is there, which the
 * type records. Whatever remains in files after claim, events and comments are taken out goes to
 * ClaimAttachments as it is, so a field added to ClaimDetail ends up there too.
 */
function ClaimCard({ claim, events, comments, ...files }: ClaimDetail & { claim: Claim }) {
  // The contact name, the places, the signs and the packaging come from the events and not from
  // the claim record. Signs and packaging arrive as ids and need their labels before they can be
  // shown.
  const given = readClaimPrefillFromEvents(events);
  const signs = mapIdsToLabels(given.manipulationSigns, CLAIM_MANIPULATION_LABELS);
  const packaging = mapIdsToLabels(given.packagingTypes, CLAIM_PACKAGING_LABELS);
  // An amount of null turns into an empty string, for which Line shows a dash. An amount of 0
  // still goes through formatRub, as it is a stated sum and not a missing one.
  return (
    <div className={styles.card}>
      <Block title="Данные заказчика и претензии">
        <dl>
          <Line label="Перевозка:">{claim.cargoNumber}</Line>
          <Line label="Тип претензии:">{claimTypeLabel(claim.claimType)}</Line>
          <Line label="Описание:">{claim.description}</Line>
          <Line label="Сумма требования:">
            {claim.requestedAmount === null ? '' : formatRub(claim.requestedAmount)}
          </Line>
          <Line label="Контактное лицо:">{given.contactName}</Line>
          <Line label="Телефон:">{claim.customerPhone}</Line>
          <Line label="Email:">{claim.customerEmail}</Line>
          <Line label="Номера мест:">{given.selectedPlaces.join(', ')}</Line>
          <Line label="Манипуляционные знаки:">{signs.join(', ')}</Line>
          <Line label="Упаковка:">{packaging.join(', ')}</Line>
        </dl>
      </Block>
      <Block title="Ответ QUARN">
        <dl>
          <Line label="Статус:">
            <ClaimStatusBadge status={claim.status} />
          </Line>
          <Line label="Ответ менеджера:">{claim.managerNote}</Line>
          <Line label="Ответ руководителя:">{claim.leaderComment}</Line>
          <Line label="Комментарий бухгалтерии:">{claim.accountingNote}</Line>
        </dl>
      </Block>
      <Block title="Прикрепленные файлы">
        <ClaimAttachments {...files} />
      </Block>
      <Block title="Дополнительные ответы менеджера и руководителя">
        <Comments comments={comments} />
      </Block>
    </div>
  );
}

function Block({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section>
      <h3>{title}</h3>
      {children}
    </section>
  );
}

/**
 * The dash replaces any falsy child, so an empty list of places, joined to '', shows it as well. A
 * bare 0 would also become a dash, so numbers must come here as formatted text.
 */
function Line({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd>{children || '—'}</dd>
    </div>
  );
}

/**
 * Serves both as the filter and as the source of the names: a role that is no key here is left
 * out. Adding an entry makes the comments of that role visible to the customer.
 */
const AUTHORS = new Map([
  ['leader', 'Руководитель'],
  ['manager', 'Менеджер'],
]);

/** What accounting and others write stays within the company. */
function Comments({ comments }: { comments: readonly ClaimComment[] }) {
  // Of comments by manager, accounting and leader, the first and the last remain, in the order in
  // which they came.
  const shown = comments.filter(({ authorRole }) => AUTHORS.has(authorRole));
  // Emptiness is judged after the filter, so a claim with nothing but accounting comments reads
  // the same as a claim with none.
  if (shown.length === 0) return <p>Дополнительных комментариев от менеджера/руководителя пока нет.</p>;
  return (
    <ul className={styles.comments}>
      {shown.map(({ id, authorRole, createdAt, commentText }) => (
        <li key={id}>
          <p>
            {AUTHORS.get(authorRole)} · <DateWithWeekday value={readDate(createdAt)} />
          </p>
          {commentText}
        </li>
      ))}
    </ul>
  );
}
