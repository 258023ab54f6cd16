import { useLatestLoad } from '@/lib/async/latest';
import { DEFAULT_CONSENT_TEXT, DEFAULT_OFFER_TEXT } from './defaultLegalTexts';
import { fetchLegalPublic } from './legalClient';

/** The two documents as published; the built-in texts until they arrive and where none has been published. */
export function useLegalTexts() {
  const { data } = useLatestLoad(fetchLegalPublic, []);
  return {
    offerText: data?.offer?.body_text || DEFAULT_OFFER_TEXT,
    consentText: data?.consent?.body_text || DEFAULT_CONSENT_TEXT,
  };
}
