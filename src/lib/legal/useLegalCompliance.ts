import { useMemo } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { Account } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { emptyLegalStatus, fetchLegalPublic, fetchLegalStatus, NOTHING_PENDING, postLegalAccept } from './legalClient';
import { shownTexts } from './useLegalTexts';

/** What the account has accepted, the texts in force, and the acceptance of new ones. */
export function useLegalCompliance(account: Account | null) {
  const login = loginKey(account?.login ?? '');
  const password = account?.password ?? '';
  const canAsk = login !== '' && password !== '';
  const exempt = account?.isRegisteredUser === true && account.permissions?.service_mode === true;

  // The same for everybody: the texts stay while another account's are on their way.
  const texts = useLatestLoad(canAsk ? fetchLegalPublic : null, [login, password], []);
  const answer = useLatestLoad(canAsk ? () => fetchLegalStatus(login, password).catch(() => emptyLegalStatus) : null, [
    login,
    password,
  ]);
  const refresh = () => {
    texts.reload();
    answer.reload();
  };

  // The portal asks nobody to accept again: acceptance is recorded at sign-in. The blocker waits for the day it does.
  const status = useMemo(() => answer.data && { ...answer.data, pending: NOTHING_PENDING }, [answer.data]);

  const { busyKey, error, run } = useAction();
  const accept = async () => {
    if (!status || exempt) return;
    await postLegalAccept(login, password, {
      offerVersionId: status.pending.offer ? status.current.offer?.id : undefined,
      consentVersionId: status.pending.consent ? status.current.consent?.id : undefined,
    });
    refresh();
  };

  return {
    status,
    pending: status?.pending.any ?? false,
    ...shownTexts(texts.data),
    loading: texts.loading || answer.loading,
    accepting: busyKey !== null,
    error,
    refresh,
    acceptCurrent: () => run('accept', accept, 'Не удалось сохранить принятие'),
  };
}

export type LegalCompliance = ReturnType<typeof useLegalCompliance>;
