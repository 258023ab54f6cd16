import { useCallback, useEffect, useMemo, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { Account } from '@/lib/accounts/types';
import { useLatest } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { DEFAULT_CONSENT_TEXT, DEFAULT_OFFER_TEXT } from './defaultLegalTexts';
import {
  emptyLegalStatus,
  fetchLegalPublic,
  fetchLegalStatus,
  type LegalStatus,
  NOTHING_PENDING,
  postLegalAccept,
} from './legalClient';

/** What the account has accepted, the texts in force, and the acceptance of new ones. */
export function useLegalCompliance(account: Account | null) {
  const login = loginKey(account?.login ?? '');
  const password = account?.password ?? '';
  const exempt = account?.isRegisteredUser === true && account.permissions?.service_mode === true;

  const [answer, setAnswer] = useState<LegalStatus | null>(null);
  const [offerText, setOfferText] = useState(DEFAULT_OFFER_TEXT);
  const [consentText, setConsentText] = useState(DEFAULT_CONSENT_TEXT);
  const [loading, setLoading] = useState(false);
  const [accepting, setAccepting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const begin = useLatest();

  const refresh = useCallback(async () => {
    const isCurrent = begin();
    setError(null);
    if (!login || !password) {
      setAnswer(null);
      setLoading(false);
      return;
    }
    setLoading(true);
    const [texts, status] = await Promise.all([
      fetchLegalPublic().catch(() => null),
      fetchLegalStatus(login, password).catch(() => emptyLegalStatus),
    ]);
    if (!isCurrent()) return;
    if (texts?.offer?.body_text) setOfferText(texts.offer.body_text);
    if (texts?.consent?.body_text) setConsentText(texts.consent.body_text);
    setAnswer(status);
    setLoading(false);
  }, [begin, login, password]);

  useEffect(() => void refresh(), [refresh]);

  // The portal asks nobody to accept again: acceptance is recorded at sign-in. The blocker waits for the day it does.
  const status = useMemo(() => answer && { ...answer, pending: NOTHING_PENDING }, [answer]);

  const acceptCurrent = async () => {
    if (!login || !password || !status || exempt) return;
    setAccepting(true);
    setError(null);
    try {
      await postLegalAccept(login, password, {
        offerVersionId: status.pending.offer ? status.current.offer?.id : undefined,
        consentVersionId: status.pending.consent ? status.current.consent?.id : undefined,
      });
      await refresh();
    } catch (failure) {
      setError(failureText(failure, 'Не удалось сохранить принятие'));
      throw failure;
    } finally {
      setAccepting(false);
    }
  };

  return {
    status,
    pending: status?.pending.any ?? false,
    offerText,
    consentText,
    loading,
    accepting,
    error,
    refresh,
    acceptCurrent,
  };
}

export type LegalCompliance = ReturnType<typeof useLegalCompliance>;
