import { unsavedFormKey } from '@/lib/forms/unsavedForms';
import { orderRun } from '@/lib/orders/runningOrders';
import { useBackGesture } from '@/ui/layers/useBackGesture';
import { DocumentsOrderForm } from './DocumentsOrderForm';
import type { OrderFormProps } from './useOrderForm';

/** A form of its own for each login and company. A company's name is spelled in many ways: it counts without a number only. */
export function DocumentsOrderFormHost(props: OrderFormProps) {
  const { auth, activeInn, activeCustomerName } = props;
  const inn = activeInn || auth.inn;
  const draftKey = unsavedFormKey(auth.login, inn, inn ? '' : activeCustomerName);
  useBackGesture('order', () => {
    // Whoever has ordered waits for the number.
    if (orderRun(draftKey)?.state !== 'running') props.onBack();
  });
  return <DocumentsOrderForm key={draftKey} draftKey={draftKey} {...props} />;
}
