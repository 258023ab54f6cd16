/*
 * Joins the state and actions of the integration cards into one flat object. The refreshes counter
 * is what ties them: it is a dependency of the health load and the partner API load, and is handed
 * to the backfill hook. It goes up by refreshHealth, which the page can call and which a finished
 * SendLK export calls itself. The parts are spread one after another, so two of them must not
 * return the same name, or the later one would win.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { fetchIntegrationHealth, fetchPartnerApiHealth, requestSendLkSync } from './integrationHealth';
import { useCacheBackfill } from './useCacheBackfill';
import { useConnectivityCheck } from './useConnectivityCheck';
import { useRobocallSandbox } from './useRobocallSandbox';
import { useTranslationSandbox } from './useTranslationSandbox';
import { wholeWithin } from './wholeWithin';

/** Everything the page knows and does, for its cards to take their parts of. */
export function useIntegrationsTools(adminToken: string) {
  // Three cards load anew with it: health, backfill and the partner API's answer.
  const [refreshes, setRefreshes] = useState(0);
  // Counts from the current value, not from the one of the render in which an export began.
  const refreshHealth = () => setRefreshes((count) => count + 1);
  // Needs no token, so only the counter is among its dependencies.
  const partnerApiHealth = useLatestLoad(fetchPartnerApiHealth, [refreshes], []);
  return {
    ...useIntegrationHealth(adminToken, refreshes, refreshHealth),
    partnerApiHealthJson: partnerApiHealth.data === null ? '' : JSON.stringify(partnerApiHealth.data, null, 2),
    ...useConnectivityCheck(adminToken),
    ...useCacheBackfill(adminToken, refreshes),
    ...useRobocallSandbox(adminToken),
    ...useTranslationSandbox(adminToken),
  };
}

function useIntegrationHealth(token: string, refreshes: number, refreshHealth: () => void) {
  const [healthDays, setHealthDays] = useState(30);
  // Without a token there is null in place of a loader.
  const health = useLatestLoad(token ? () => fetchIntegrationHealth(token, healthDays) : null, [
    token,
    refreshes,
    healthDays,
  ]);
  const [sendLkResult, setSendLkResult] = useState<string | null>(null);
  // The setter is handed to the action runner, so one state serves both the report of success and
  // the text of a failure.
  const { busyKey, run } = useAction(setSendLkResult);

  const runSendLkBulkSync = async () => {
    if (!token) return;
    const exportAccounts = async () => {
      setSendLkResult(null);
      const { selected, sent, failed } = await requestSendLkSync(token);
      setSendLkResult(`Выгрузка завершена: выбрано ${selected}, отправлено ${sent}, ошибок ${failed}`);
      // Reached only when the request succeeded; a failed export leaves the counter alone.
      refreshHealth();
    };
    await run('sendlk', exportAccounts, 'Ошибка выгрузки SendLK');
  };

  return {
    healthDays,
    // Takes the raw text of the control: "400" becomes 365, "0" becomes 1, and an empty text
    // becomes 30.
    setHealthDays: (chosen: string) => setHealthDays(wholeWithin(chosen, { least: 1, most: 365, otherwise: 30 })),
    healthLoading: health.loading,
    health: health.data,
    healthError: health.error,
    refreshHealth,
    sendLkLoading: busyKey !== null,
    /** How the last export ended, well or not. */
    sendLkResult,
    runSendLkBulkSync,
  };
}

export type IntegrationHealthTools = ReturnType<typeof useIntegrationHealth>;
