/*
 * Places the dialogs side by side and connects them with state that is owned further up. The
 * access code is mounted only while `pin` asks for it, whereas the two legal texts stay mounted
 * and are told whether they are open. The request to accept new texts opens those same two dialogs
 * through the viewers' setters.
 */
import type { LegalCompliance } from '@/lib/legal/useLegalCompliance';
import { LazyPart } from '@/ui/LazyPart';
import { LegalDocModal } from '@/ui/legal/LegalDocModal';
import { LegalReacceptModal } from '@/ui/legal/LegalReacceptModal';
import { AccessCodeDialog } from '../lazyScreens';
import type { HiddenDashboardPin } from './useHiddenDashboardPin';

/**
 * The flags live above this component because others open the texts as well: AuthenticatedLayout
 * hands the same setters to the sections.
 */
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
  // The request needs `pending` and `status` together, as its labels are read from the status. A
  // current text that is missing gives an empty label and doesn't keep the request from showing.
  const { status, pending, offerText, consentText, accepting, error, acceptCurrent } = legalCompliance;
  return (
    <>
      {pin.showPinModal && (
        <LazyPart>
          <AccessCodeDialog pin={pin} />
        </LazyPart>
      )}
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
