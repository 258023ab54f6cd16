import { useEffect, useRef } from 'react';
import { activeCompanyInn } from '@/lib/accounts/accountRules';
import { loginKey } from '@/lib/accounts/loginKey';
import { useAuth } from '@/lib/accounts/useAuth';
import { setPushSelectedInn } from './pushClient';

/** Reports the active company, once for each login and company. After a lost connection the next change reports again. */
export function usePushSelectedInnSync(serviceMode: boolean): void {
  const { activeAccount, auth } = useAuth();
  const reported = useRef('');

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of service mode is one more occasion to report again
  useEffect(() => {
    const login = loginKey(activeAccount?.login ?? '');
    const inn = activeCompanyInn(activeAccount, auth);
    const report = `${login}:${inn}`;
    if (!login || !inn || report === reported.current) return;
    reported.current = report;
    setPushSelectedInn({ login, inn }).catch(() => {
      if (reported.current === report) reported.current = '';
    });
  }, [activeAccount, auth, serviceMode]);
}
