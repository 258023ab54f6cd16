import { useLatestLoad } from '@/lib/async/latest';
import { DEFAULT_CONSENT_TEXT, DEFAULT_OFFER_TEXT } from './defaultLegalTexts';
import { fetchLegalPublic, type LegalTexts } from './legalClient';

/** The two documents as published; the built-in texts until they arrive and where none has been published. */
export function useLegalTexts() {
  return shownTexts(useLatestLoad(fetchLegalPublic, []).data);
}

export function shownTexts(published: LegalTexts | null) {
  return {
    offerText: published?.offer?.body_text || DEFAULT_OFFER_TEXT,
    consentText: published?.consent?.body_text || DEFAULT_CONSENT_TEXT,
  };
}
