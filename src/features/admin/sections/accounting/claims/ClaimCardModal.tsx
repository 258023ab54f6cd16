import { Button } from '@mantine/core';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { ListStateView } from '@/ui/lists/ListStateView';
import { ClaimCustomerDataBlock } from './ClaimCustomerDataBlock';
import { ClaimLeaderResolutionBlock } from './ClaimLeaderResolutionBlock';
import { ClaimReplyBlock } from './ClaimReplyBlock';
import { ClaimTimeline } from './ClaimTimeline';
import styles from './claimCard.module.css';
import { useAdminClaimDetail } from './useAdminClaimDetail';
import type { UpdateClaimStatus } from './useClaimActions';

interface ClaimCardModalProps {
  adminToken: string;
  claimId: number;
  /** The claim is being changed. */
  isUpdating: boolean;
  /** Why the last change failed. */
  failure: string | null;
  updateAdminClaimStatus: UpdateClaimStatus;
  onDelete: () => void;
  onClose: () => void;
}

/** One claim: what the customer wrote, the answers to it, the decision and the history. */
export function ClaimCardModal(props: ClaimCardModalProps) {
  const { adminToken, claimId, isUpdating, failure, updateAdminClaimStatus, onDelete, onClose } = props;
  const card = useAdminClaimDetail({ adminToken, claimId, updateAdminClaimStatus });
  const { adminClaimDetail: detail, adminClaimDetailLoading: loading, adminClaimAttachSubmitting: sending } = card;
  const close = useCloseGuard(onClose, card.hasUnsentFields, sending);
  const title = `Претензия ${detail?.claim.claimNumber || `#${claimId}`}`;
  return (
    <ModalDialog title={title} className={styles.dialog} busy={sending} onClose={close}>
      <DialogHead title={title} onClose={close}>
        {detail && (
          <Button
            size="xs"
            variant="subtle"
            color="red"
            c="var(--q-danger-text)"
            disabled={isUpdating || sending}
            data-one-press
            onClick={onDelete}
          >
            Удалить
          </Button>
        )}
      </DialogHead>
      {failure && (
        <div className={styles.failure}>
          <FormError>{failure}</FormError>
        </div>
      )}
      <ListStateView
        loading={loading}
        loadingText="Загрузка карточки..."
        coming="cards"
        error={card.adminClaimDetailError}
        onRetry={card.reloadAdminClaimDetail}
        emptyText=""
        hasRows={detail !== null}
      />
      {detail && (
        <div className={styles.card}>
          <ClaimCustomerDataBlock detail={detail} />
          <ClaimReplyBlock detail={detail} card={card} />
          <ClaimLeaderResolutionBlock
            requestedAmount={detail.claim.requestedAmount}
            card={card}
            isUpdating={isUpdating}
          />
          <ClaimTimeline events={detail.events} />
        </div>
      )}
    </ModalDialog>
  );
}
