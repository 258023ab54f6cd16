/*
 * Draws the billing fields of a pickup as a controlled part: it keeps no state, shows what `data`
 * says and hands each edit to `patch`. A patch names just the fields it changes, so the owner has
 * to merge it into the rest. The way of pricing appears while a bill is wanted, and the amount
 * when the mode is manual. Hiding a field does not clear its value.
 */
import { NativeSelect } from '@mantine/core';
import type { PickupJobData } from '@/lib/pickup/records';
import { OptionalNumberField } from '@/ui/forms/NumberField';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import { FieldRow, LabeledTextArea } from '../editor/fields';
import styles from './jobEditor.module.css';

/** What is agreed with the customer about the bill. */
export type CustomerBillingData = Pick<PickupJobData, 'issueCustomerBill' | 'customerBillMode' | 'priceRub' | 'note'>;

interface CustomerBillingFieldsProps {
  data: CustomerBillingData;
  patch: (fields: Partial<CustomerBillingData>) => void;
}

/** Older jobs name no mode: with a price, somebody has set it. */
function customerBillModeOf({ customerBillMode, priceRub }: CustomerBillingData): 'manual' | 'auto' {
  // A price of 0 counts as set: without a mode, 0 gives 'manual' and null gives 'auto'.
  return customerBillMode || (priceRub === null ? 'auto' : 'manual');
}

export function CustomerBillingFields({ data, patch }: CustomerBillingFieldsProps) {
  // The derived mode goes out with the switch and with the amount. Otherwise, in a job that names
  // no mode, emptying a price of 900 would make it null, turn the mode to 'auto' and take the
  // field away under the typing hand.
  const mode = customerBillModeOf(data);
  return (
    <>
      <h3 className={styles.heading}>Расчёты с заказчиком</h3>
      <div className={styles.switch}>
        <span>Выставлять счёт</span>
        <TapSwitch
          variant="comfortable"
          label="Выставлять счёт заказчику"
          checked={data.issueCustomerBill}
          onToggle={() => patch({ issueCustomerBill: !data.issueCustomerBill, customerBillMode: mode })}
        />
      </div>
      {data.issueCustomerBill && (
        <FieldRow>
          <NativeSelect
            label="Способ расчёта суммы"
            value={mode}
            data={[
              { value: 'auto', label: 'Автоматически' },
              { value: 'manual', label: 'Вручную' },
            ]}
            onChange={(event) =>
              patch({
                issueCustomerBill: true,
                customerBillMode: event.currentTarget.value === 'manual' ? 'manual' : 'auto',
              })
            }
          />
          {mode === 'manual' && (
            <OptionalNumberField
              label="Сумма счёта, ₽"
              placeholder="Сумма счёта, ₽"
              value={data.priceRub}
              onChange={(priceRub) => patch({ priceRub, issueCustomerBill: true, customerBillMode: 'manual' })}
            />
          )}
        </FieldRow>
      )}
      <LabeledTextArea label="Примечание" value={data.note} onChange={(note) => patch({ note })} />
    </>
  );
}
