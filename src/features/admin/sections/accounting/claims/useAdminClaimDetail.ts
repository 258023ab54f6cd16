import { useEffect, useEffectEvent, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import type { ClaimStatus } from '@/lib/claims/claimModel';
import { downloadBase64Document } from '@/lib/download/base64Document';
import { requestDocumentDownload } from '../../../requestDocumentDownload';
import { type AdminClaim, CLAIM_CARDS, fetchAdminClaimDetail, postAdminClaimUpdate } from './adminClaimsApi';
import { buildReplyBody, type ClaimReply, replyFault } from './claimReply';
import type { UpdateClaimStatus } from './useClaimActions';

interface AdminClaimDetailOptions {
  adminToken: string;
  claimId: number;
  updateAdminClaimStatus: UpdateClaimStatus;
}

/** Papers of the shipment that the accounting system keeps. */
export type CargoDocumentKind = 'АПП' | 'ЭР';

/** What is typed and chosen in a card. */
export interface ClaimCardFields extends Omit<ClaimReply, 'comment'> {
  managerNote: string;
  /** One text, whether it goes with a reply or with a resolution. */
  leaderComment: string;
  approvedAmount: number;
}

const fieldsOf = (claim: AdminClaim | undefined): ClaimCardFields => ({
  role: 'manager',
  photos: [],
  documents: [],
  videoLink: '',
  managerNote: claim?.managerNote ?? '',
  leaderComment: claim?.leaderComment ?? '',
  // Whoever grants less than what is asked for corrects it.
  approvedAmount: claim?.approvedAmount || claim?.requestedAmount || 0,
});

export const commentField = (role: ClaimReply['role']) => (role === 'leader' ? 'leaderComment' : 'managerNote');

/** One claim with its files and history, and what is being answered and decided. Each claim has a card of its own. */
export function useAdminClaimDetail({ adminToken, claimId, updateAdminClaimStatus }: AdminClaimDetailOptions) {
  // A renewed session is no reason to load anew.
  const { data, loading, error, reload } = useLatestLoad(
    () => fetchAdminClaimDetail(adminToken, claimId),
    [claimId],
    undefined,
    CLAIM_CARDS,
  );
  const [typed, setTyped] = useState<Partial<ClaimCardFields>>({});
  /** What has gone out from the card. Until that has been loaded anew, its claim still has the texts before. */
  const [sent, setSent] = useState<{ card: typeof data; fields: Partial<ClaimCardFields> }>({ card: null, fields: {} });
  const [decision, setDecision] = useState<ClaimStatus | null>(null);
  const reply = useAction();
  const download = useAction();

  const takeIntoWork = useEffectEvent(({ id, approvedAmount, expertLogin, managerNote }: AdminClaim) =>
    updateAdminClaimStatus(id, 'in_progress', approvedAmount ?? undefined, { expertLogin, managerNote }),
  );
  useEffect(() => {
    if (data?.claim.status === 'new') void takeIntoWork(data.claim);
  }, [data]);

  const claim = data?.claim;
  const stored = { ...fieldsOf(claim), ...(sent.card === data && sent.fields) };
  const fields = { ...stored, ...typed };
  const changeFields = (changes: Partial<ClaimCardFields>) => setTyped((old) => ({ ...old, ...changes }));
  const keepSent = (gone: Partial<ClaimCardFields>) =>
    setSent((old) => ({ card: data, fields: { ...(old.card === data && old.fields), ...gone } }));

  return {
    // Whoever reads a new claim has taken it into work.
    adminClaimDetail: data && claim?.status === 'new' ? { ...data, claim: { ...claim, status: 'in_progress' } } : data,
    adminClaimDetailLoading: loading,
    adminClaimDetailError: error,
    reloadAdminClaimDetail: reload,
    fields,
    changeFields,
    /** Something was typed or chosen that nobody has got yet. */
    hasUnsentFields:
      fields.photos.length + fields.documents.length > 0 ||
      fields.videoLink !== '' ||
      !['', stored.managerNote.trim()].includes(fields.managerNote.trim()) ||
      !['', stored.leaderComment.trim()].includes(fields.leaderComment.trim()),

    adminClaimAttachSubmitting: reply.busyKey !== null,
    adminClaimAttachError: reply.error,
    uploadAdminClaimDocuments: async () => {
      if (!adminToken || !claim) return;
      const failure = 'Ошибка прикрепления файлов';
      const comment = commentField(fields.role);
      const answer = { ...fields, comment: fields[comment] };
      const fault = replyFault(answer);
      if (fault) return void reply.run('reply', () => Promise.reject(new Error(fault)));
      const send = async () => postAdminClaimUpdate(adminToken, await buildReplyBody(claim.id, answer), failure);
      if (!(await reply.run('reply', send, failure, CLAIM_CARDS))) return;
      keepSent({ [comment]: answer.comment });
      // A resolution that is being written stays, or another sum would be granted.
      setTyped(({ role, photos, documents, videoLink, [comment]: text, ...others }) => others);
    },

    /** The last resolution that was stored. */
    decision,
    decide: async (status: ClaimStatus) => {
      if (!claim) return;
      const { leaderComment } = fields;
      const approvedAmount = status === 'rejected' ? 0 : fields.approvedAmount;
      // The field says what is wrong with it.
      if (Number.isNaN(approvedAmount)) return;
      setDecision(null);
      const notes = { leaderComment: leaderComment.trim() };
      const isStored = await updateAdminClaimStatus(claim.id, status, approvedAmount, notes);
      // Also after a failure: its answer may have got lost.
      reload();
      if (!isStored) return;
      setDecision(status);
      keepSent({ leaderComment });
      setTyped((now) => {
        const { leaderComment: text, ...others } = now;
        return text === leaderComment ? others : now;
      });
    },

    /** Which paper is being fetched, if any. */
    adminClaimDocDownloading: download.busyKey,
    adminClaimDocError: download.error,
    downloadClaimCargoDoc: (kind: CargoDocumentKind) =>
      download.run(
        kind,
        async () => {
          const number = claim?.cargoNumber.trim();
          if (!number) throw new Error('Не указан номер перевозки');
          const { name = `${kind}_${number}.pdf`, ...document } = await requestDocumentDownload(adminToken, {
            metod: kind,
            number,
          });
          await downloadBase64Document({ ...document, name });
        },
        `Ошибка скачивания ${kind}`,
      ),
  };
}

export type AdminClaimCard = ReturnType<typeof useAdminClaimDetail>;
