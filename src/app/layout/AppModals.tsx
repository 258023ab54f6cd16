import { Button, PasswordInput } from '@mantine/core';
import type { LegalCompliance } from '@/lib/legal/useLegalCompliance';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { LegalDocModal } from '@/ui/legal/LegalDocModal';
import { LegalReacceptModal } from '@/ui/legal/LegalReacceptModal';
import styles from './AppModals.module.css';
import type { HiddenDashboardPin } from './useHiddenDashboardPin';

export interface LegalViewers {
  isOfferOpen: boolean;
  setIsOfferOpen: (open: boolean) => void;
  isPersonalConsentOpen: boolean;
  setIsPersonalConsentOpen: (open: boolean) => void;
}

interface AppModalsProps extends LegalViewers {
  legalCompliance: LegalCompliance;
  pin: HiddenDashboardPin;
}

/** The dialogs of the frame: the two legal texts, the request to accept new ones, the access code. */
export function AppModals({ legalCompliance, pin, ...viewers }: AppModalsProps) {
  const { status, pending, offerText, consentText, accepting, error, acceptCurrent } = legalCompliance;
  return (
    <>
      {pin.showPinModal && <AccessCodeDialog pin={pin} />}
      {pending && status && (
        <LegalReacceptModal
          status={status}
          offerLabel={status.current.offer?.version_label ?? ''}
          consentLabel={status.current.consent?.version_label ?? ''}
          accepting={accepting}
          error={error}
          onOpenOffer={() => viewers.setIsOfferOpen(true)}
          onOpenConsent={() => viewers.setIsPersonalConsentOpen(true)}
          onAccept={acceptCurrent}
        />
      )}
      <LegalDocModal
        isOpen={viewers.isOfferOpen}
        onClose={() => viewers.setIsOfferOpen(false)}
        title="Публичная оферта"
      >
        {offerText}
      </LegalDocModal>
      <LegalDocModal
        isOpen={viewers.isPersonalConsentOpen}
        onClose={() => viewers.setIsPersonalConsentOpen(false)}
        title="Согласие на обработку персональных данных"
      >
        {consentText}
      </LegalDocModal>
    </>
  );
}

function AccessCodeDialog({ pin }: { pin: HiddenDashboardPin }) {
  const close = () => {
    pin.setShowPinModal(false);
    pin.setPinCode('');
    pin.setPinError(false);
  };
  return (
    <ModalDialog title="Код доступа" onClose={close}>
      <DialogHead title="Код доступа" onClose={close} />
      <form className={styles.form} onSubmit={pin.handlePinSubmit}>
        <PasswordInput
          aria-label="Пин-код"
          maxLength={4}
          autoFocus
          autoComplete="off"
          value={pin.pinCode}
          error={pin.pinError && 'Неверный пин-код'}
          onChange={(event) => {
            pin.setPinCode(event.currentTarget.value);
            pin.setPinError(false);
          }}
        />
        <Button type="submit" fullWidth>
          Войти
        </Button>
      </form>
    </ModalDialog>
  );
}
