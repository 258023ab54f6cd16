import { type ReactNode, useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import { useWindowEvent } from '@/lib/browser/events';
import { reloadPage } from '@/lib/browser/reload';
import { isSignedOut, outliveSignOut, watchSignOut } from '@/lib/browser/storage';
import { giveUpUnsavedWork, tellUnsavedWork } from '@/lib/forms/unsavedWork';
import { isPageInReach } from '@/lib/http/pageInReach';
import styles from '@/ui/ErrorBoundary.module.css';
import { Spinner } from '@/ui/Spinner';
import { removeTabFromUrl } from './tabUrl';

interface UntilSignOutProps {
  signedIn: boolean;
  /** Of the active account. */
  login: string;
  children: ReactNode;
}

/** Whoever uses this computer next must find nothing of those before: with a sign-out in any window this page ends, too. */
export function UntilSignOut({ signedIn, login, children }: UntilSignOutProps) {
  const [wasSignedIn, setWasSignedIn] = useState(signedIn);
  if (signedIn && !wasSignedIn) setWasSignedIn(true);
  const isEnded = useSyncExternalStore(watchSignOut, () => signedIn && isSignedOut());
  useEffect(() => {
    if (signedIn) return tellUnsavedWork(loginKey(login));
    outliveSignOut();
    return watchSignOut(outliveSignOut);
  }, [signedIn, login]);
  return isEnded || (wasSignedIn && !signedIn) ? <NextPage /> : children;
}

/** Takes the place of all that was shown, until the page can be loaded anew. */
function NextPage() {
  const [isOutOfReach, setIsOutOfReach] = useState(false);
  const open = useCallback(async () => {
    setIsOutOfReach(false);
    if (await isPageInReach()) reloadPage();
    else setIsOutOfReach(true);
  }, []);
  useEffect(() => {
    giveUpUnsavedWork();
    removeTabFromUrl();
    void open();
  }, [open]);
  useWindowEvent('online', open);

  if (!isOutOfReach) return <Spinner height="full" />;
  return (
    <div className={styles.screen} role="alert">
      <h1>Вы вышли</h1>
      <p className={styles.text}>Нет связи с сервером. Проверьте интернет и обновите страницу.</p>
      <button type="button" className={styles.button} data-primary onClick={open}>
        Обновить страницу
      </button>
    </div>
  );
}
