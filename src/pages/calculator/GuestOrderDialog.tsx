import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { reachGuestOrderGoal } from '@/lib/analytics/publicAnalytics';
import { formatCalcFetchError, submitGuestQuarnCalculatorOrder } from '@/lib/calculator/client';
import { formatPrice } from '@/lib/calculator/price';
import { isEmail } from '@/lib/format/email';
import { isFullRuPhone } from '@/lib/format/phone';
import { DialogHead } from '@/ui/DialogHead';
import { FormError } from '@/ui/FormError';
import { ConsentSwitches } from '@/ui/legal/ConsentSwitches';
import { type LegalText, LegalTextModal } from '@/ui/legal/LegalTextModal';
import { ModalDialog } from '@/ui/ModalDialog';
import { RuPhoneInput } from '@/ui/RuPhoneInput';
import styles from './dialog.module.css';
import type { Calculator } from './useCalculator';

const TITLE = 'Оформить заявку';

interface GuestOrderDialogProps {
  calculator: Calculator;
  onClose: () => void;
  onOrdered: () => void;
}

/** Sends the order of somebody without an account; a manager gets in touch. */
export function GuestOrderDialog({ calculator, onClose, onOrdered }: GuestOrderDialogProps) {
  const { order, quote, form } = calculator;
  const [phone, setPhone] = useState('');
  const [email, setEmail] = useState('');
  const [consents, setConsents] = useState({ offer: false, consent: false });
  const [openText, setOpenText] = useState<LegalText | null>(null);
  const [sending, setSending] = useState(false);
  const [error, setError] = useState('');
  const [success, setSuccess] = useState('');
  const complete = isFullRuPhone(phone) && isEmail(email) && consents.offer && consents.consent;

  const send = async (event: FormEvent) => {
    event.preventDefault();
    if (!complete || !order || sending) return;
    setSending(true);
    setError('');
    const contactEmail = email.trim();
    try {
      const { message, nomerZayavki } = await submitGuestQuarnCalculatorOrder({
        ...order,
        formState: { ...form, guestContactPhone: phone, guestContactEmail: contactEmail },
        contactPhone: phone,
        contactEmail,
      });
      setSuccess(`${message} КП отправлено на ${contactEmail}`);
      reachGuestOrderGoal(nomerZayavki);
      onOrdered();
    } catch (failure) {
      setError(formatCalcFetchError(failure, 'Ошибка оформления'));
    }
    setSending(false);
  };

  return (
    <ModalDialog title={TITLE} onClose={onClose}>
      <DialogHead title={success ? 'Заявка отправлена' : TITLE} onClose={onClose} />
      {success ? (
        <div className={styles.form}>
          <p role="status">{success}</p>
          <Button onClick={onClose}>Понятно</Button>
        </div>
      ) : (
        <form className={styles.form} onSubmit={send}>
          {quote && (
            <p className={styles.lead}>
              Стоимость {formatPrice(quote.totalRub)}. Оставьте контакты: менеджер подтвердит заявку.
            </p>
          )}
          <RuPhoneInput label="Телефон" value={phone} onChange={setPhone} />
          <TextInput
            type="email"
            label="Email"
            autoComplete="email"
            value={email}
            onChange={(event) => setEmail(event.currentTarget.value)}
          />
          <ConsentSwitches consents={consents} onChange={setConsents} onOpenText={setOpenText} />
          <FormError>{error}</FormError>
          <Button type="submit" loading={sending} disabled={!complete || !order}>
            Отправить заявку
          </Button>
        </form>
      )}
      <LegalTextModal text={openText} onClose={() => setOpenText(null)} />
    </ModalDialog>
  );
}
