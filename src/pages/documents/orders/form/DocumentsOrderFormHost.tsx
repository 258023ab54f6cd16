import { unsavedFormKey } from '@/lib/forms/unsavedForms';
import { useBackGesture } from '@/ui/layers/useBackGesture';
import { DocumentsOrderForm } from './DocumentsOrderForm';
import type { OrderFormProps } from './useOrderForm';

/** A form of its own for each login and company. A company's name is spelled in many ways: it counts without a number only. */
export function DocumentsOrderFormHost(props: OrderFormProps) {
  const { auth, activeInn, activeCustomerName } = props;
  const inn = activeInn || auth.inn;
  useBackGesture('order', props.onBack);
  const draftKey = unsavedFormKey(auth.login, inn, inn ? '' : activeCustomerName);
  return <DocumentsOrderForm key={draftKey} draftKey={draftKey} {...props} />;
}
