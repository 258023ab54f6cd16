import { unsavedFormKey } from '@/lib/forms/unsavedForms';
import { DocumentsOrderForm } from './DocumentsOrderForm';
import type { OrderFormProps } from './useOrderForm';

/** A form of its own for each login, company and customer. */
export function DocumentsOrderFormHost(props: OrderFormProps) {
  const { auth, activeInn, activeCustomerName } = props;
  const draftKey = unsavedFormKey(auth.login, activeInn || auth.inn, activeCustomerName);
  return <DocumentsOrderForm key={draftKey} draftKey={draftKey} {...props} />;
}
