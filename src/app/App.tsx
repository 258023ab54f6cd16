/*
 * Picks one screen from the address and the sign-in state, and runs the hooks that serve the whole
 * page whichever screen that is. The address is judged before the account, so a missing page and
 * the console look the same to guests and to those signed in. Each screen has its own Suspense,
 * which shows a spinner while its bundle loads.
 */
import { Suspense, useEffect, useState } from 'react';
import { useAuth } from '@/lib/accounts/useAuth';
import { useTwoFactorFlagsSync } from '@/lib/accounts/useTwoFactorFlagsSync';
import { markClientPlatform } from '@/lib/platform/clientPlatform';
import { useMiniAppHostInit } from '@/lib/platform/useMiniAppHostInit';
import { isConsoleAddress, isNotFoundPath } from '@/lib/shell/paths';
import { useAppShell } from '@/lib/shell/useAppShell';
import { Spinner } from '@/ui/Spinner';
import { initialSearchText } from './documentsDeepLink';
import { SignedInShells } from './frameScreen';
import { CMSStandalonePage, GuestAuthShell, NotFoundPage } from './lazyScreens';
import { useDocumentMarks } from './useDocumentMarks';

/** Chooses what the person sees: a page that isn't there, the console, the guest site or the portal. */
export function App() {
  const { auth, activeAccount } = useAuth();
  const { setTheme } = useAppShell();
  const [searchText, setSearchText] = useState(initialSearchText);
  // `void` keeps the effect from returning a value, which React would take for a clean-up
  // function.
  useEffect(() => void markClientPlatform(), []);
  useMiniAppHostInit(setTheme);
  useTwoFactorFlagsSync();
  // All hooks stay above the first `return`: React needs the same ones in the same order on every
  // render.
  useDocumentMarks(auth);

  if (isNotFoundPath()) {
    return (
      <Suspense fallback={<Spinner />}>
        <NotFoundPage onGoHome={() => window.location.assign('/')} />
      </Suspense>
    );
  }
  if (isConsoleAddress()) {
    return (
      <Suspense fallback={<Spinner />}>
        <CMSStandalonePage />
      </Suspense>
    );
  }
  // Past this point both values are set, as the signed-in shells require.
  if (!auth || !activeAccount) {
    return (
      <Suspense fallback={<Spinner height="full" />}>
        <GuestAuthShell />
      </Suspense>
    );
  }
  return (
    <Suspense fallback={<Spinner height="full" />}>
      <SignedInShells auth={auth} account={activeAccount} searchText={searchText} setSearchText={setSearchText} />
    </Suspense>
  );
}
