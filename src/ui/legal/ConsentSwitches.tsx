import { DocumentLink } from './DocumentLink';
import { LegalSwitchRow } from './LegalSwitchRow';
import type { LegalText } from './LegalTextModal';

/** Whether the person agrees with each of the two documents. */
export type Consents = Record<LegalText, boolean>;

interface ConsentSwitchesProps {
  consents: Consents;
  onChange: (consents: Consents) => void;
  onOpenText: (text: LegalText) => void;
  /** What the second consent is for, as the form words it. */
  purpose?: string;
}

/** The two consents that a form asks for, each with a link to its document. */
export function ConsentSwitches({ consents, onChange, onOpenText, purpose }: ConsentSwitchesProps) {
  return (
    <div>
      <LegalSwitchRow checked={consents.offer} onChange={(offer) => onChange({ ...consents, offer })}>
        Согласие с <DocumentLink onOpen={() => onOpenText('offer')}>публичной офертой</DocumentLink>
      </LegalSwitchRow>
      <LegalSwitchRow checked={consents.consent} onChange={(consent) => onChange({ ...consents, consent })}>
        Согласие на{' '}
        <DocumentLink onOpen={() => onOpenText('consent')}>{purpose ?? 'обработку персональных данных'}</DocumentLink>
      </LegalSwitchRow>
    </div>
  );
}
