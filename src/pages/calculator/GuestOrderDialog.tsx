/*
 * Collects a phone, an email and two consents from a guest and sends the calculated order with
 * them. The order, the price and what is missing come from the shared calculator, while the
 * contacts live in this dialog and go when it is unmounted. A press runs submit, then takeOrder,
 * then send inside useAction, which supplies the busy state and the error. Once a success text is
 * set, it replaces the form, and the owner is told through onOrdered.
 */
import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { reachGuestOrderGoal } from '@/lib/analytics/publicAnalytics';
import { useAction } from '@/lib/async/useAction';
import { submitGuestQuarnCalculatorOrder } from '@/lib/calculator/client';
import { formatPrice } from '@/lib/calculator/price';
import type { CalcOrderRequest } from '@/lib/calculator/records';
import { worded } from '@/lib/calculator/worded';
import { useCloseGuard } from '@/lib/forms/confirmCloseGuard';
import { FormError } from '@/ui/forms/FormError';
import { RuPhoneInput } from '@/ui/forms/RuPhoneInput';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { ConsentSwitches } from '@/ui/legal/ConsentSwitches';
import { type LegalText, LegalTextModal } from '@/ui/legal/LegalTextModal';
import styles from './dialog.module.css';
import { emailFault, phoneFault, useFaultWhenLeft } from './fieldFaults';
import type { Calculator } from './useCalculator';

const TITLE = 'Оформить заявку';
/** Whose order has arrived gets the offer by e-mail: there it can be checked. */
const LOST_ORDER_TEXT =
  'Ответ не получен, но заявка могла дойти. Проверьте почту: если письма с КП нет, отправьте заявку ещё раз.';

interface GuestOrderDialogProps {
  calculator: Calculator;
  onClose: () => void;
  onOrdered: () => void;
}

/** Sends the order of somebody without an account; a manager gets in touch. */
export function GuestOrderDialog({ calculator, onClose, onOrdered }: GuestOrderDialogProps) {
  const { order, quote, quoting, quoteError, form, missing } = calculator;
  const [phone, setPhone] = useState('');
  const [email, setEmail] = useState('');
  const [consents, setConsents] = useState({ offer: false, consent: false });
  const [openText, setOpenText] = useState<LegalText | null>(null);
  const { busyKey, error, run } = useAction();
  // Doubles as the switch between the form and the confirmation: any text here changes the title
  // and removes the form.
  const [success, setSuccess] = useState('');
  const faults = { phone: phoneFault(phone), email: emailFault(email) };
  const phoneCheck = useFaultWhenLeft(faults.phone);
  const emailCheck = useFaultWhenLeft(faults.email);
  const complete = !faults.phone && !faults.email && consents.offer && consents.consent;
  // One touched field or switch is enough to count as entered. The close guard is told so until
  // the order has gone; after that there is nothing left to lose. It also learns whether a sending
  // is under way.
  const isEntered = phone !== '' || email !== '' || consents.offer || consents.consent;
  const close = useCloseGuard(onClose, isEntered && !success, busyKey !== null);

  const send = async (request: CalcOrderRequest) => {
    const contactEmail = email.trim();
    // The contacts are added to a copy of the form, so the calculator's own form never holds them.
    // The email is trimmed once, and the same value goes into the form state, the request and the
    // confirmation.
    const formState = { ...form, guestContactPhone: phone, guestContactEmail: contactEmail };
    const placing = submitGuestQuarnCalculatorOrder({ ...request, formState, contactPhone: phone, contactEmail });
    // When this rejects, nothing below runs: the form stays open with its entries, no goal is
    // reported and the calculator is not reset.
    const { message, nomerZayavki } = await worded(placing, '', LOST_ORDER_TEXT);
    setSuccess(`${message} КП отправлено на ${contactEmail}`);
    reachGuestOrderGoal(nomerZayavki);
    // Comes last, after the answer has been put into this dialog's own state. GuestCalculator
    // starts a new form here, which changes the order and the price in the calculator but leaves
    // the confirmation standing.
    onOrdered();
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // While the price is being recalculated or a field is incomplete, takeOrder is not even called
    // and the press does nothing. The request is taken before run starts, so the sending works
    // with one fixed order even if the calculator moves on.
    const request = complete && !quoting ? calculator.takeOrder() : null;
    if (request) void run('send', () => send(request), 'Ошибка оформления');
  };

  return (
    <ModalDialog title={TITLE} onClose={close} busy={busyKey !== null}>
      <DialogHead title={success ? 'Заявка отправлена' : TITLE} onClose={close} />
      {success ? (
        <div className={styles.form}>
          <p role="status">{success}</p>
          <Button onClick={onClose}>Понятно</Button>
        </div>
      ) : (
        <form className={styles.form} onSubmit={submit}>
          {quote && (
            <p className={styles.lead}>
              Стоимость {quoting ? '—' : formatPrice(quote.totalRub)}. Оставьте контакты: менеджер подтвердит заявку.
            </p>
          )}
          <div className={styles.contacts}>
            <RuPhoneInput required label="Телефон" value={phone} onChange={setPhone} {...phoneCheck} />
            <TextInput
              required
              type="email"
              label="Email"
              autoComplete="email"
              value={email}
              onChange={(event) => setEmail(event.currentTarget.value)}
              {...emailCheck}
            />
          </div>
          <ConsentSwitches consents={consents} onChange={setConsents} onOpenText={setOpenText} />
          <Button type="submit" loading={busyKey !== null || (complete && quoting)} disabled={!complete || !order}>
            Отправить заявку
          </Button>
          <div className={styles.outcome}>
            <FormError>{missing || (error ?? quoteError)}</FormError>
          </div>
        </form>
      )}
      <LegalTextModal text={openText} onClose={() => setOpenText(null)} />
    </ModalDialog>
  );
}
