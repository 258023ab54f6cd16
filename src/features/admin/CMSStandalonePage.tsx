import { useEffect } from 'react';
import { mayLoseUnsavedWork } from '@/lib/forms/unsavedWork';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { AdminErrorBoundary } from './AdminErrorBoundary';
import { AdminPage } from './AdminPage';
import { AdminSignInForm } from './AdminSignInForm';
import { ADMIN_FAVICON_DATA_URI } from './adminSession';
import styles from './console.module.css';
import { leaveConsole } from './consoleAddress';
import { SessionExpiryDialog } from './SessionExpiryDialog';
import { useAdminSession } from './useAdminSession';

/** The administration console: its own sign-in, its own session, its own sections. */
export function CMSStandalonePage() {
  const session = useAdminSession();
  useEffect(showConsoleIcon, []);

  const signIn = <AdminSignInForm expired={session.expired} onSignIn={session.signIn} onBack={leaveConsole} />;
  if (!session.token) return signIn;
  return (
    <>
      <AdminErrorBoundary key={session.visit} onBack={leaveConsole}>
        {session.warnedExpiry !== null && (
          <SessionExpiryDialog
            expiresAt={session.warnedExpiry}
            busy={session.extending}
            onExtend={session.extend}
            onSignOut={() => mayLoseUnsavedWork() && session.endSession()}
            onClose={session.closeWarning}
          />
        )}
        <AdminPage
          adminToken={session.token}
          sandboxSession={session.credentials}
          onBack={leaveConsole}
          onLogout={session.endSession}
        />
      </AdminErrorBoundary>
      {session.expired && (
        // A dialog itself: a form that is open in one would make a sign-in on the page dead.
        <ModalDialog title="CMS" onClose={stay} className={styles.signInAgain}>
          {signIn}
        </ModalDialog>
      )}
    </>
  );
}

/** Nothing but a sign-in opens the console again. */
const stay = () => undefined;

/** The page has an icon for each size, of which the browser would choose another one. */
function showConsoleIcon(): void {
  const [icon, ...others] = document.querySelectorAll<HTMLLinkElement>('link[rel="icon"]');
  for (const other of others) other.remove();
  if (!icon) return;
  icon.removeAttribute('sizes');
  icon.type = 'image/svg+xml';
  icon.href = ADMIN_FAVICON_DATA_URI;
}
