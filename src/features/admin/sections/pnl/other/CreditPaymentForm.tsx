/*
 * Collects one credit or lease payment and sends it to the back end. The fields live in a single
 * form object, which goes to submitCreditPayment as it is. The saved payment is passed to the
 * parent through onSaved and the form is emptied; a failure is told in a message box and leaves
 * the fields as typed. While a save runs, the fields are disabled, so nothing typed meanwhile can
 * be lost when the form is emptied.
 */
import { NativeSelect, TextInput } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { tellUser } from '@/lib/browser/ask';
import { LOST_ANSWER_TEXT } from '@/lib/http/lostAnswer';
import { AmountInput } from '@/ui/forms/AmountInput';
import { BusyFields } from '@/ui/forms/BusyFields';
import { BusyButton } from '../../../controls/BusyButton';
import { PNL_DATA } from '../../../pnl/pnlClient';
import {
  CREDIT_TYPE_LABELS,
  type CreditForm,
  type CreditPayment,
  emptyCreditForm,
  submitCreditPayment,
} from './credits';
import styles from './other.module.css';

interface CreditPaymentFormProps {
  adminToken: string;
  /**
   * Gets the payment that submitCreditPayment returned, not the form's texts.
   */
  onSaved: (payment: CreditPayment) => void;
}

/** Why it was refused is not told. */
const sayFailed = (text: string) => tellUser(text.startsWith(LOST_ANSWER_TEXT) ? text : 'Ошибка сохранения');

export function CreditPaymentForm({ adminToken, onSaved }: CreditPaymentFormProps) {
  // Passed as a function, so that React calls it for the first render only.
  const [form, setForm] = useState(emptyCreditForm);
  // Failures go to sayFailed, so no error text is drawn in the form.
  const { busyKey, run } = useAction(sayFailed);
  // Merges into the latest state, so one field's change can't undo another's.
  const change = (changes: Partial<CreditForm>) => setForm((old) => ({ ...old, ...changes }));
  const save = async () => {
    // The order matters: a refused payment throws here, so it neither reaches the list nor empties
    // the form.
    onSaved(await submitCreditPayment(adminToken, form));
    // Resets all the fields, date and type included.
    setForm(emptyCreditForm());
  };
  const submit = (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // An empty counterparty or amount stops the save without a message. No failure text is given
    // to run, as sayFailed chooses its own.
    if (form.counterparty && form.amount) void run('save', save, undefined, PNL_DATA);
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <BusyFields className={styles.form} busy={busyKey !== null}>
        <TextInput
          type="date"
          label="Дата"
          required
          value={form.date}
          onChange={(event) => change({ date: event.currentTarget.value })}
        />
        <NativeSelect
          label="Тип"
          data={Object.entries(CREDIT_TYPE_LABELS).map(([value, label]) => ({ value, label }))}
          value={form.type}
          onChange={(event) => change({ type: event.currentTarget.value === 'LEASING' ? 'LEASING' : 'CREDIT' })}
        />
        <TextInput
          label="Контрагент"
          required
          placeholder="Банк / лизинговая компания"
          value={form.counterparty}
          onChange={(event) => change({ counterparty: event.currentTarget.value })}
        />
        <TextInput
          label="Назначение"
          placeholder="Оплата по договору №..."
          value={form.purpose}
          onChange={(event) => change({ purpose: event.currentTarget.value })}
        />
        <AmountInput
          label="Сумма (₽)"
          required
          placeholder="0"
          value={form.amount}
          onChange={(amount) => change({ amount })}
        />
      </BusyFields>
      <BusyButton
        type="submit"
        busy={busyKey !== null}
        busyText="Сохранение..."
        leftSection={<IconPlus size={16} stroke={2} aria-hidden="true" />}
      >
        Добавить
      </BusyButton>
    </form>
  );
}
