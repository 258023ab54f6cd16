/*
 * Renders the actions a customer has for one claim, chosen from its status. A draft can be opened,
 * changed and submitted; a claim in another status gets a withdraw button instead, disabled once
 * the claim is settled, and waiting_docs adds a reply. The buttons pass on just the claim's id,
 * and submit and withdraw both go through runClaimAction.
 */
import { Button } from '@mantine/core';
import type { Claim } from '@/lib/claims/claimModel';
import styles from './ClaimButtons.module.css';
import type { ClaimsCatalog } from './useClaimsCatalog';

export type ClaimOperations = Pick<
  ClaimsCatalog,
  'runningClaimIds' | 'openClaimDetailModal' | 'openDraftEditor' | 'openClaimReplyModal' | 'runClaimAction'
>;

interface ClaimButtonsProps extends ClaimOperations {
  claim: Claim;
}

/** Nothing is left to take back. */
const SETTLED = ['paid', 'offset', 'closed'];

/** What the customer can do with a claim in its status. */
export function ClaimButtons({ claim: { id, status }, runningClaimIds, ...open }: ClaimButtonsProps) {
  // Running is tracked by id, so a submit under way for claim 7 locks the buttons of claim 7 and
  // leaves the other claims usable.
  const isRunning = runningClaimIds.has(id);
  const isDraft = status === 'draft';
  // The withdraw button sets its own disabled after spreading these props and so overrides this
  // one; that is why it has to name isRunning again.
  const other = { size: 'xs', variant: 'default', disabled: isRunning } as const;
  const main = { size: 'xs', disabled: isRunning } as const;
  return (
    <div className={styles.buttons}>
      <Button {...other} onClick={() => open.openClaimDetailModal(id)}>
        Открыть
      </Button>
      {isDraft && (
        <Button {...other} onClick={() => open.openDraftEditor(id)}>
          Изменить
        </Button>
      )}
      {isDraft && (
        <Button {...main} data-one-press onClick={() => void open.runClaimAction(id, 'submit')}>
          {isRunning ? '...' : 'Отправить'}
        </Button>
      )}
      {status === 'waiting_docs' && (
        <Button {...main} onClick={() => open.openClaimReplyModal(id)}>
          Ответить документами
        </Button>
      )}
      {!isDraft && (
        <Button
          {...other}
          disabled={isRunning || SETTLED.includes(status)}
          data-one-press
          onClick={() => void open.runClaimAction(id, 'withdraw')}
        >
          {isRunning ? '...' : 'Отозвать'}
        </Button>
      )}
    </div>
  );
}
