/*
 * Runs a connectivity check with the token on mount and again when the token changes, and hands
 * out the same check for a repeat by hand. An empty token starts nothing.
 */
import { useCallback, useEffect, useState } from 'react';
import { useAction } from '@/lib/async/useAction';
import { checkConnectivity } from './connectivity';

export function useConnectivityCheck(token: string) {
  const [connectivityResult, setConnectivityResult] = useState('');
  const { busyKey, error, run } = useAction();
  const runConnectivityCheck = useCallback(async () => {
    if (!token) return;
    const check = async () => {
      setConnectivityResult('');
      // Cleared first, so an old report does not stand beside a running or failed check.
      setConnectivityResult(await checkConnectivity(token));
    };
    await run('check', check, 'Ошибка проверки доступности');
  }, [token, run]);
  // Follows the callback's identity, so a new run on each render would start a new check on each
  // render.
  useEffect(() => void runConnectivityCheck(), [runConnectivityCheck]);

  return {
    connectivityLoading: busyKey !== null,
    connectivityError: error,
    /** The report as text; "" while there is none. */
    connectivityResult,
    runConnectivityCheck,
  };
}

export type ConnectivityCheck = ReturnType<typeof useConnectivityCheck>;
