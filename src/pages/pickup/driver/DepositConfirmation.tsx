/*
 * Asks the driver to confirm that the collected cargo is at the warehouse, and collects an order
 * number for each job that still needs one. Typed texts and check results are kept per job id, and
 * a result counts only while it belongs to the text now in the field. Leaving a field or pressing
 * the check button runs the optional validator. Submitting hands the numbers to the caller, and
 * only a true answer closes the form and clears what was typed. The parent hears through a
 * callback whether there is input that could be lost.
 */
import { Button, TextInput } from '@mantine/core';
import { useEffect, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import { pickupJobNeedsOrderNumber } from '@/lib/pickup/jobRules';
import type { PickupJob } from '@/lib/pickup/records';
import styles from './DepositConfirmation.module.css';
import shared from './driver.module.css';

/** The order number typed for a job. */
export type DepositOrderNumber = Pick<PickupJob, 'id' | 'version'> & { number: string };

interface DepositConfirmationProps {
  /** All stops of the route. */
  jobs: readonly PickupJob[];
  /**
   * Locks the fields and buttons of the open form, while disabled locks only the submit button and
   * the button that opens the form.
   */
  busy: boolean;
  disabled: boolean;
  error: string | null;
  /** Gives whether the hand-over was sent or is kept on the device. */
  onConfirm: (numbers: DepositOrderNumber[]) => Promise<boolean>;
  /**
   * Read once as the initial state, so a later change of this prop neither opens nor closes the
   * form.
   */
  startsOpen?: boolean;
  /**
   * Also called with false when the form leaves the page, so the parent does not go on waiting for
   * input that is gone.
   */
  onDraftChange?: (hasInput: boolean) => void;
  /** Fails with a message when there is no such order. */
  validateOrder?: (job: PickupJob, number: string) => Promise<unknown>;
}

/** What is known about a typed text; another text begins anew. */
interface OrderCheck {
  /**
   * The trimmed text that was checked, compared with the field to tell whether the result still
   * applies.
   */
  text: string;
  state: 'checking' | 'accepted' | 'refused';
  message: string;
}

const MAX_NUMBER_LENGTH = 100;

/** The driver hands the collected cargo to the warehouse, and names the orders that the dispatcher left out. */
export function DepositConfirmation({ jobs, startsOpen = false, onConfirm, ...props }: DepositConfirmationProps) {
  const { busy, disabled, error, onDraftChange, validateOrder } = props;
  const [isOpen, setIsOpen] = useState(startsOpen);
  const [texts, setTexts] = useState<Partial<Record<string, string>>>({});
  const [checks, setChecks] = useState<Partial<Record<string, OrderCheck>>>({});

  // With no such job the list is empty: the form shows no fields, every() is true for it, and the
  // driver can confirm at once with an empty list of numbers.
  const asked = jobs.filter(pickupJobNeedsOrderNumber);
  const numberOf = ({ id }: PickupJob) => (texts[id] ?? '').trim();
  // Gives undefined for a number that was not checked or has changed since. After "15" was
  // accepted, typing "156" leaves no result, so the submit button locks until "156" is accepted
  // too.
  const checkOf = (job: PickupJob) => (checks[job.id]?.text === numberOf(job) ? checks[job.id] : undefined);
  // Without a validator a number that is not blank is enough. With one, a running or refused check
  // keeps the submit button locked.
  const isSettled = (job: PickupJob) => numberOf(job) !== '' && (!validateOrder || checkOf(job)?.state === 'accepted');

  // Looks at the raw text, so even a single space counts as input, though numberOf trims it to
  // nothing.
  const hasInput = asked.some(({ id }) => texts[id]);
  useEffect(() => {
    onDraftChange?.(hasInput);
  }, [onDraftChange, hasInput]);
  // Kept apart from the effect above so that its cleanup runs on unmount or for a new callback,
  // and not at each change of hasInput.
  useEffect(() => () => onDraftChange?.(false), [onDraftChange]);

  const type = (id: string, text: string) => {
    setTexts((old) => ({ ...old, [id]: text }));
    // Drops the old result at once, which also makes a check that is still running lose its place.
    setChecks((old) => ({ ...old, [id]: undefined }));
  };
  const check = async (job: PickupJob) => {
    const text = numberOf(job);
    if (!validateOrder || !text) return;
    // This very object marks the check as the latest one for the job; it is compared by identity
    // once the answer is there.
    const mine: OrderCheck = { text, state: 'checking', message: 'Проверяем заявку в БД и 1С…' };
    setChecks((old) => ({ ...old, [job.id]: mine }));
    // Both handlers return a result, so a rejected validation becomes a refused number with its
    // message, and not an unhandled rejection.
    const outcome: OrderCheck = await validateOrder(job, text).then(
      () => ({ text, state: 'accepted', message: 'Заявка найдена у заказчика' }),
      (failure) => ({ text, state: 'refused', message: failureText(failure) }),
    );
    // Typing and every later check have put something else in its place.
    setChecks((old) => (old[job.id] === mine ? { ...old, [job.id]: outcome } : old));
  };
  const confirm = async () => {
    // The version goes along with each number, as the job stood when the driver confirmed.
    const numbers = asked.map((job) => ({ id: job.id, version: job.version, number: numberOf(job) }));
    // On false the form stays open with all numbers, so the driver can try again without typing
    // them anew.
    if (!(await onConfirm(numbers))) return;
    setIsOpen(false);
    setTexts({});
    setChecks({});
  };

  // Cancelling only closes the form. The texts and checks stay in state and are there again when
  // it is reopened.
  if (!isOpen) {
    return (
      <Button size="lg" fullWidth disabled={disabled} onClick={() => setIsOpen(true)}>
        Сдал на склад
      </Button>
    );
  }
  const submitText = asked.length > 0 ? 'Сохранить заявки и подтвердить сдачу' : 'Подтвердить сдачу';
  return (
    <form
      className={styles.form}
      aria-label="Подтверждение сдачи на склад"
      onSubmit={(event) => {
        // Otherwise the browser would submit the form itself and load the page again.
        event.preventDefault();
        void confirm();
      }}
    >
      <h3>{asked.length > 0 ? 'Укажите заявки перед сдачей' : 'Подтвердите сдачу на склад'}</h3>
      <p>
        {asked.length > 0
          ? `Не заполнено поле «Заявка» у ${asked.length} заборов. Введите номер для каждого — после этого можно подтвердить сдачу.`
          : 'Номера заявок заполнены у всех забранных грузов.'}
      </p>
      {asked.map((job) => {
        const { id, job_number, data } = job;
        const known = checkOf(job);
        return (
          <div key={id} className={styles.job}>
            <p>
              <b>
                {job_number && `${job_number} · `}
                {data.senderName}
              </b>
            </p>
            <p>{data.address}</p>
            <TextInput
              label="Заявка · номер *"
              required
              withAsterisk={false}
              maxLength={MAX_NUMBER_LENGTH}
              placeholder="Введите номер заявки"
              autoComplete="off"
              disabled={busy}
              value={texts[id] ?? ''}
              onChange={(event) => type(id, event.currentTarget.value)}
              // A second look at an accepted number would lock the button that the driver is about to press.
              onBlur={() => (!known || known.state === 'refused') && void check(job)}
            />
            {validateOrder && (
              <Button
                variant="default"
                disabled={busy || !numberOf(job) || known?.state === 'checking'}
                onClick={() => void check(job)}
              >
                Проверить заявку
              </Button>
            )}
            <p role="status" data-state={known?.state}>
              {known?.message}
            </p>
          </div>
        );
      })}
      <p>
        <b>Все забранные грузы переданы на склад Кварн?</b>
      </p>
      {error && <p className={shared.error}>{error}</p>}
      <Button type="submit" size="lg" fz="sm" px="xs" disabled={busy || disabled || !asked.every(isSettled)}>
        {busy ? 'Сохраняем…' : submitText}
      </Button>
      <Button variant="default" disabled={busy} onClick={() => setIsOpen(false)}>
        Отмена
      </Button>
    </form>
  );
}
