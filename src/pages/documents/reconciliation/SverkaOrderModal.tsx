/*
 * Asks for a period and a contract and orders a reconciliation act for one company. The contracts
 * are loaded for the given inn, and the one in force is worked out on each render from the loaded
 * options and the user's choice. Submitting runs order through useAction, which supplies both the
 * busy state and the error shown in the form. A failed check or call throws before onOrdered and
 * onClose, so the dialog stays open with what was entered.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { getCalendarQuarter, getQuarterRange } from '@/lib/dates/periods';
import type { SverkaRequest } from '@/lib/documents/papers';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { CustomerLine } from '../CustomerLine';
import { createSverkaRequest, fetchContractOptions } from '../papers/papersClient';
import styles from './SverkaOrderModal.module.css';

interface SverkaOrderModalProps {
  auth: AuthRecord | null;
  inn: string;
  customerName: string;
  onClose: () => void;
  /** The request is null when the back end doesn't tell it. */
  onOrdered: (request: SverkaRequest | null) => void;
}

const TITLE = 'Заказать Акт сверки';

/** Lives as long as it is open: each time it proposes the current quarter and the first contract. */
export function SverkaOrderModal({ auth, inn, customerName, onClose, onOrdered }: SverkaOrderModalProps) {
  // The function itself is passed, not its result, so React calls it for the first render only and
  // later renders keep the dates that the user has typed.
  const [period, setPeriod] = useState(currentQuarter);
  const [chosen, setChosen] = useState('');
  // Without a login record or an inn there is no loader to run. The login and inn are the keys of
  // the load, so contracts of one company are not kept for another.
  const contracts = useLatestLoad(auth && inn ? () => fetchContractOptions(auth, inn) : null, [auth?.login, inn]);
  const { busyKey, error, run } = useAction();
  const options = contracts.data ?? [];
  // A choice counts only while the loaded options contain it. With options A and B and nothing
  // chosen this gives A; after B is picked it gives B; if a reload then brings A and C it is A
  // again. An empty list gives "", which order refuses.
  const contract = options.includes(chosen) ? chosen : (options[0] ?? '');
  const sending = busyKey !== null;

  const order = async () => {
    const { dateFrom: periodFrom, dateTo: periodTo } = period;
    if (!auth?.login || !auth.password || !inn) throw new Error('Не удалось определить ИНН или авторизацию');
    if (!periodFrom || !periodTo || !contract) throw new Error('Заполните период и выберите договор');
    // Both dates have the form yyyy-mm-dd, so comparing them as text compares them as days:
    // "2025-12-31" is less than "2026-01-01". Equal days pass, which allows a period of one day.
    if (periodTo < periodFrom) throw new Error('Период заканчивается раньше, чем начинается');
    // The result is handed over before closing, because onClose makes the parent take this dialog
    // off the screen.
    onOrdered(await createSverkaRequest(auth, { customerInn: inn, periodFrom, periodTo, contract }));
    onClose();
  };
  const submit = (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and load the page anew, losing the
    // request that is under way.
    event.preventDefault();
    void run('order', order, 'Не удалось создать заявку');
  };

  return (
    <ModalDialog title={TITLE} onClose={onClose} busy={sending}>
      <DialogHead title={TITLE} onClose={onClose} />
      <form className={styles.form} onSubmit={submit}>
        <CustomerLine inn={inn} name={customerName} />
        <div className={styles.pair}>
          <TextInput
            type="date"
            label="Период с"
            value={period.dateFrom}
            onChange={({ currentTarget }) => setPeriod({ ...period, dateFrom: currentTarget.value })}
          />
          <TextInput
            type="date"
            label="Период по"
            value={period.dateTo}
            onChange={({ currentTarget }) => setPeriod({ ...period, dateTo: currentTarget.value })}
          />
        </div>
        <NativeSelect
          label="Договор"
          data={
            options.length > 0
              ? options
              : [contracts.loading ? LOADING_TEXT : contracts.error ? '—' : NO_CONTRACTS_TEXT]
          }
          disabled={options.length === 0}
          value={contract || undefined}
          onChange={({ currentTarget }) => setChosen(currentTarget.value)}
        />
        {contracts.error && (
          <InlineErrorAlert message={contracts.error} retryText="Повторить" onRetry={contracts.reload} />
        )}
        <FormError>{error}</FormError>
        <div className={styles.buttons}>
          <Button variant="default" disabled={sending} onClick={onClose}>
            Отмена
          </Button>
          <Button type="submit" disabled={sending}>
            {sending ? 'Заказываем...' : 'Заказать'}
          </Button>
        </div>
      </form>
    </ModalDialog>
  );
}

const LOADING_TEXT = 'Загрузка договоров...';
const NO_CONTRACTS_TEXT = 'Нет договоров для выбранного заказчика';

function currentQuarter() {
  const today = new Date();
  return getQuarterRange(today.getFullYear(), getCalendarQuarter(today));
}
