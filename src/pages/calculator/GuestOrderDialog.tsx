import { Button, TextInput } from '@mantine/core';
import { type FormEvent, useState } from 'react';
import { reachGuestOrderGoal } from '@/lib/analytics/publicAnalytics';
import { useLatestLoad } from '@/lib/async/latest';
import { formatCalcFetchError, submitGuestQuarnCalculatorOrder } from '@/lib/calculator/client';
import { formatPrice } from '@/lib/calculator/price';
import { isEmail } from '@/lib/format/email';
import { isFullRuPhone } from '@/lib/format/phone';
import { DEFAULT_CONSENT_TEXT, DEFAULT_OFFER_TEXT } from '@/lib/legal/defaultLegalTexts';
import { fetchLegalPublic } from '@/lib/legal/legalClient';
import { DialogHead } from '@/ui/DialogHead';
import { FormError } from '@/ui/FormError';
import { DocumentLink } from '@/ui/legal/DocumentLink';
import { LegalDocModal } from '@/ui/legal/LegalDocModal';
import { LegalSwitchRow } from '@/ui/legal/LegalSwitchRow';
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
  const [offerAccepted, setOfferAccepted] = useState(false);
  const [consentGiven, setConsentGiven] = useState(false);
  const [sending, setSending] = useState(false);
  const [error, setError] = useState('');
  const [success, setSuccess] = useState('');
  const complete = isFullRuPhone(phone) && isEmail(email) && offerAccepted && consentGiven;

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
          <Consents
            offerAccepted={offerAccepted}
            onOfferChange={setOfferAccepted}
            consentGiven={consentGiven}
            onConsentChange={setConsentGiven}
          />
          <FormError>{error}</FormError>
          <Button type="submit" loading={sending} disabled={!complete || !order}>
            Отправить заявку
          </Button>
        </form>
      )}
    </ModalDialog>
  );
}

interface ConsentsProps {
  offerAccepted: boolean;
  onOfferChange: (accepted: boolean) => void;
  consentGiven: boolean;
  onConsentChange: (given: boolean) => void;
}

function Consents({ offerAccepted, onOfferChange, consentGiven, onConsentChange }: ConsentsProps) {
  const [shown, setShown] = useState<'offer' | 'consent' | null>(null);
  const texts = useLatestLoad(fetchLegalPublic, []).data;
  return (
    <div>
      <LegalSwitchRow checked={offerAccepted} onChange={onOfferChange}>
        Согласие с <DocumentLink onOpen={() => setShown('offer')}>публичной офертой</DocumentLink>
      </LegalSwitchRow>
      <LegalSwitchRow checked={consentGiven} onChange={onConsentChange}>
        Согласие на <DocumentLink onOpen={() => setShown('consent')}>обработку персональных данных</DocumentLink>
      </LegalSwitchRow>
      <LegalDocModal isOpen={shown === 'offer'} onClose={() => setShown(null)} title="Публичная оферта">
        {texts?.offer?.body_text || DEFAULT_OFFER_TEXT}
      </LegalDocModal>
      <LegalDocModal
        isOpen={shown === 'consent'}
        onClose={() => setShown(null)}
        title="Согласие на обработку персональных данных"
      >
        {texts?.consent?.body_text || DEFAULT_CONSENT_TEXT}
      </LegalDocModal>
    </div>
  );
}
