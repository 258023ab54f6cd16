import { useState } from 'react';
import { reloadViews } from '@/lib/async/changedData';
import { askUser } from '@/lib/browser/ask';
import type { ClaimStatus } from '@/lib/claims/claimModel';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { CLAIM_LIST, postAdminClaimUpdate } from './adminClaimsApi';

interface ClaimActionsOptions {
  adminToken: string;
  /** Null when another change of the claim begins. */
  onError: (text: string | null, claimId: number) => void;
  /** When the list on the screen was asked for, by the page's own clock. */
  listAskedAt: number;
  onDeleted: (claimId: number) => void;
}

interface ClaimNotes {
  expertLogin?: string;
  managerNote?: string;
  leaderComment?: string;
}

export type UpdateClaimStatus = ReturnType<typeof useClaimActions>['updateAdminClaimStatus'];

/** Decisions on claims, and their removal. Any number of claims may be changing at once. */
export function useClaimActions(options: ClaimActionsOptions) {
  const { adminToken, onError, listAskedAt, onDeleted } = options;
  /** When each claim was changed; `Infinity` while the change is on its way. */
  const [changedAt, setChangedAt] = useState<ReadonlyMap<number, number>>(new Map());

  /** Gives whether the change was stored. */
  const change = async (claimId: number, send: () => Promise<void>, failureWords: string): Promise<boolean> => {
    if (!adminToken) return false;
    const mark = (moment: number) => setChangedAt((old) => new Map(old).set(claimId, moment));
    mark(Number.POSITIVE_INFINITY);
    onError(null, claimId);
    try {
      await send();
      mark(performance.now());
      return true;
    } catch (failure) {
      mark(0);
      onError(changeFailureText(failure, failureWords), claimId);
      return false;
    } finally {
      void reloadViews(CLAIM_LIST);
    }
  };

  return {
    /** Until the list knows of its last change: what its row offers before is out of date. */
    isClaimUpdating: (claimId: number) => (changedAt.get(claimId) ?? 0) > listAskedAt,

    updateAdminClaimStatus: (claimId: number, status: ClaimStatus, approvedAmount?: number, notes: ClaimNotes = {}) => {
      const failure = 'Ошибка обновления претензии';
      const given = Object.fromEntries(Object.entries(notes).filter(([, text]) => text.trim()));
      const body = { claimId, status, approvedAmount, ...given, enqueuePush: true } as const;
      return change(claimId, () => postAdminClaimUpdate(adminToken, body, failure), failure);
    },

    deleteAdminClaim: async (claimId: number) => {
      if (!askUser('Удалить претензию? Действие нельзя отменить.')) return;
      const failure = 'Ошибка удаления претензии';
      const send = () => postAdminClaimUpdate(adminToken, { action: 'delete', claimId }, failure);
      if (await change(claimId, send, failure)) onDeleted(claimId);
    },
  };
}
