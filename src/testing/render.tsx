/*
 * Draws a component for a browser test inside the providers it needs, signed in as a sample
 * account or as nobody. The sign-in goes through storage: renderPart saves an accounts state built
 * from the sample login, then renders under Providers, which nest the request cache, AuthProvider,
 * the theme and a navigation whose actions do nothing.
 */
import { SAMPLE_LOGINS, type SampleLogin, type SampleLoginName } from '@backend/sample/logins';
import { MantineProvider } from '@mantine/core';
import { type ReactNode, useState } from 'react';
import { SWRConfig } from 'swr';
import { render } from 'vitest-browser-react';
import { AuthProvider } from '@/app/AuthProvider';
import { authOfAccount } from '@/lib/accounts/accountRules';
import { NO_ACCOUNTS } from '@/lib/accounts/accountsState';
import { saveAccountsState } from '@/lib/accounts/accountsStorage';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { AppNavigationContext } from '@/lib/shell/useAppNavigation';
import { resolveVariables, theme } from '@/ui/look/theme';
import { NOWHERE } from './nowhere';

/** The account that signing in with a sample login saves. */
export function sampleAccount(name: SampleLoginName): Account {
  const { login, password, kind, companies, permissions, accessAllInns, financialAccess }: SampleLogin =
    SAMPLE_LOGINS[name];
  // The first company becomes the active customer. A login with no companies leaves this
  // undefined, and the spread below then adds neither customer nor activeCustomerInn.
  const [company] = companies;
  return {
    id: name,
    login,
    password,
    customers: companies.map(({ name, inn }) => ({ name, inn })),
    ...(company && { customer: company.name, activeCustomerInn: company.inn }),
    ...(kind === 'user' && { isRegisteredUser: true, permissions, accessAllInns, financialAccess }),
  };
}

export function sampleAuth(name: SampleLoginName): AuthRecord {
  return authOfAccount(sampleAccount(name));
}

interface RenderOptions {
  /** Who is signed in; nobody when left out. */
  as?: SampleLoginName;
}

function Providers({ children }: { children: ReactNode }) {
  // One Map for each mounted tree, kept over re-renders, so answers cached in one test cannot
  // reach the next.
  const [cache] = useState(() => new Map());
  return (
    <SWRConfig value={{ provider: () => cache }}>
      <AuthProvider>
        <MantineProvider
          theme={theme}
          cssVariablesResolver={resolveVariables}
          forceColorScheme="light"
          withGlobalClasses={false}
          env="test"
        >
          <AppNavigationContext value={NOWHERE}>{children}</AppNavigationContext>
        </MantineProvider>
      </AuthProvider>
    </SWRConfig>
  );
}

/** Draws a part of the portal under the providers that it has there, with an empty request cache. */
export function renderPart(part: ReactNode, { as }: RenderOptions = {}) {
  const account = as && sampleAccount(as);
  // Has to come before render, so that the state is stored when AuthProvider mounts. Without `as`,
  // NO_ACCOUNTS replaces what was saved before.
  saveAccountsState(
    account ? { accounts: [account], activeAccountId: account.id, selectedAccountIds: [account.id] } : NO_ACCOUNTS,
  );
  return render(part, { wrapper: Providers });
}
