import { useEffect, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { useSearchLoad } from '@/lib/async/useSearchLoad';
import { askUser } from '@/lib/browser/ask';
import { type AutoRegisterResult, fetchAutoRegisterCandidates, postAutoRegisterBatch } from './customersApi';
import type { CustomersSectionProps } from './useCustomersSection';

export interface AutoRegistrationOptions
  extends Pick<CustomersSectionProps, 'adminToken' | 'onUsersRefresh' | 'onError'> {
  /** The search of the directory narrows the candidates, too. */
  search: string;
}

/** Customers who could have a user, and the batches that register them. */
export function useAutoRegistration({ adminToken, search, onUsersRefresh, onError }: AutoRegistrationOptions) {
  // The buttons around the candidates stay while others are searched for.
  const { data, loading, error, reload } = useSearchLoad(
    () => fetchAutoRegisterCandidates(adminToken, { q: search }),
    [adminToken, search],
    search,
  );
  const [autoRegisterBatchSize, setAutoRegisterBatchSize] = useState(20);
  const [autoRegisterResult, setAutoRegisterResult] = useState<AutoRegisterResult | null>(null);
  const { busyKey, run } = useAction(onError);

  useEffect(() => {
    if (error !== null) onError(error);
  }, [error, onError]);

  const autoRegisterCandidates = data?.candidates ?? [];
  const runAutoRegisterBatch = async () => {
    const count = Math.min(autoRegisterBatchSize, autoRegisterCandidates.length);
    if (!askUser(`Зарегистрировать заказчиков (${count}) и отправить им пароли на почту?`)) return;
    onError(null);
    setAutoRegisterResult(null);
    setAutoRegisterResult(await postAutoRegisterBatch(adminToken, autoRegisterBatchSize));
    await onUsersRefresh();
    reload();
  };

  return {
    autoRegisterCandidates,
    autoRegisterStats: data?.stats ?? null,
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
