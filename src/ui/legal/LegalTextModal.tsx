import { useLegalTexts } from '@/lib/legal/useLegalTexts';
import { LegalDocModal } from './LegalDocModal';

export type LegalText = 'offer' | 'consent';

interface LegalTextModalProps {
  /** Which of the two is open. */
  text: LegalText | null;
  onClose: () => void;
}

/** The offer or the consent as published, for screens on which nobody has signed in. */
export function LegalTextModal({ text, onClose }: LegalTextModalProps) {
  const { offerText, consentText } = useLegalTexts();
  const isOffer = text === 'offer';
  return (
    <LegalDocModal
      isOpen={text !== null}
      onClose={onClose}
      title={isOffer ? 'Публичная оферта' : 'Согласие на обработку персональных данных'}
    >
      {isOffer ? offerText : consentText}
    </LegalDocModal>
  );
}
