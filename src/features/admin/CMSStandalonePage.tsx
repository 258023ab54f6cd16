import { useEffect } from 'react';
import { mayLoseUnsavedWork } from '@/lib/forms/unsavedWork';
import { AdminErrorBoundary } from './AdminErrorBoundary';
import { AdminPage } from './AdminPage';
import { AdminSignInForm } from './AdminSignInForm';
import { ADMIN_FAVICON_DATA_URI } from './adminSession';
import { leaveConsole } from './consoleAddress';
import { SessionExpiryDialog } from './SessionExpiryDialog';
import { useAdminSession } from './useAdminSession';

/** The administration console: its own sign-in, its own session, its own sections. */
export function CMSStandalonePage() {
  const session = useAdminSession();
  useEffect(showConsoleIcon, []);

  if (!session.token) {
    return (
      <AdminSignInForm
        expired={session.expired}
        onSignIn={session.signIn}
        onType={session.forgetExpiry}
        onBack={leaveConsole}
      />
    );
  }
  return (
    <AdminErrorBoundary onBack={leaveConsole}>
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
  );
}

/** The page has an icon for each size, of which the browser would choose another one. */
function showConsoleIcon(): void {
  const [icon, ...others] = document.querySelectorAll<HTMLLinkElement>('link[rel="icon"]');
  for (const other of others) other.remove();
  if (!icon) return;
  icon.removeAttribute('sizes');
  icon.type = 'image/svg+xml';
  icon.href = ADMIN_FAVICON_DATA_URI;
}
