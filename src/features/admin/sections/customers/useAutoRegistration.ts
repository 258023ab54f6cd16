import { useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { type AutoRegisterResult, fetchAutoRegisterCandidates, postAutoRegisterBatch } from './customersApi';
import type { CustomersSectionProps } from './useCustomersSection';

export interface AutoRegistrationOptions
  extends Pick<CustomersSectionProps, 'adminToken' | 'onUsersRefresh' | 'onError'> {
  /** The search of the directory narrows the candidates, too. */
  search: string;
}

/** Customers who could have a user, and the batches that register them. */
export function useAutoRegistration({ adminToken, search, onUsersRefresh, onError }: AutoRegistrationOptions) {
  const { data, loading, error, reload } = useLatestLoad(
    () => fetchAutoRegisterCandidates(adminToken, { q: search }),
    [adminToken, search],
    // The buttons around the candidates stay while others are searched for.
    [],
  );
  const [autoRegisterBatchSize, setAutoRegisterBatchSize] = useState(20);
  const [autoRegisterResult, setAutoRegisterResult] = useState<AutoRegisterResult | null>(null);
  const { busyKey, run } = useAction(onError);

  useEffect(() => {
    if (error !== null) onError(error);
  }, [error, onError]);

  const runAutoRegisterBatch = async () => {
    onError(null);
    setAutoRegisterResult(null);
    setAutoRegisterResult(await postAutoRegisterBatch(adminToken, autoRegisterBatchSize));
    await onUsersRefresh();
    reload();
  };

  // After a failure the candidates of an earlier answer would pass for the present ones.
  const answer = error === null ? data : null;
  return {
    autoRegisterCandidates: answer?.candidates ?? [],
    autoRegisterStats: answer?.stats ?? null,
    /** Null until the back end has told. */
    autoRegisterAutoModeEnabled: data?.auto_mode_enabled ?? null,
    autoRegisterLoading: loading,
    autoRegisterError: error,
    refreshAutoRegister: () => {
      if (error !== null) onError(null);
      reload();
    },
    autoRegisterBatchSize,
    setAutoRegisterBatchSize,
    autoRegisterApplying: busyKey !== null,
    runAutoRegisterBatch: () => run('batch', runAutoRegisterBatch, 'Ошибка авто-регистрации'),
    /** Of the last batch; it stays until the next one starts. */
    autoRegisterResult,
  };
}
