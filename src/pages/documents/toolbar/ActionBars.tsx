/*
 * Shows the button that starts something new on a tab: an order, a claim or a reconciliation act.
 * Other tabs get nothing. The buttons ask for different things: all three need credentials, the
 * order also a customer by INN or name, and the act the INN itself.
 */
import { Button } from '@mantine/core';
import type { AuthRecord } from '@/lib/accounts/types';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { hasCredentials } from '@/lib/lists/listRequest';
import { SverkaOrderButton } from '../reconciliation/SverkaOrderButton';
import styles from './DocumentsToolbar.module.css';

interface ActionBarsProps {
  docSection: DocumentSectionKey;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  activeCustomerName: string;
  onNewOrder: () => void;
  onOpenClaimsCreate: () => void;
  onOpenSverkiOrder: () => void;
}

const CHOOSE_CUSTOMER_TEXT = 'Выберите заказчика в хедере';

/** The one thing that a customer can start on the tab. */
export function ActionBars({ docSection, ...props }: ActionBarsProps) {
  const { auth, effectiveActiveInn, activeCustomerName } = props;
  const canSend = hasCredentials(auth);
  switch (docSection) {
    case 'Заявки': {
      // One of the two is enough, since they are joined before the test. An empty INN with the
      // name "Бриз" passes; a name of spaces alone does not.
      const hasCustomer = (effectiveActiveInn + activeCustomerName).trim() !== '';
      // The missing customer is named before the missing sign-in. Undefined means that nothing is
      // missing, and it enables the button as well as leaving out the text.
      const hint = !hasCustomer ? CHOOSE_CUSTOMER_TEXT : canSend ? undefined : 'Требуется авторизация';
      return (
        <div className={styles.action}>
          <Button disabled={hint !== undefined} title={hint} data-opens="order" onClick={props.onNewOrder}>
            Новая заявка
          </Button>
          {/* Beside three filters there is no room for what the pointer finds on the button. */}
          {hint && <p className={styles.onPhones}>{hint}</p>}
        </div>
      );
    }
    case 'Претензии':
      return (
        <div className={styles.action}>
          <ClaimCreateButton auth={auth} onOpen={props.onOpenClaimsCreate} />
        </div>
      );
    // A name without an INN is not enough here: the button stays disabled and the text asks for a
    // customer.
    case 'Акты сверок':
      return (
        <div className={styles.action}>
          <SverkaOrderButton disabled={!canSend || !effectiveActiveInn} onOpen={props.onOpenSverkiOrder} />
          {!effectiveActiveInn && <p>{CHOOSE_CUSTOMER_TEXT}</p>}
        </div>
      );
    default:
      return null;
  }
}

interface ClaimCreateButtonProps {
  auth: AuthRecord | null;
  onOpen: () => void;
}

export function ClaimCreateButton({ auth, onOpen }: ClaimCreateButtonProps) {
  return (
    <Button disabled={!hasCredentials(auth)} onClick={onOpen}>
      + Создать претензию
    </Button>
  );
}
