/*
 * Draws the signed-in console as one column: head, tab bar, an error strip while there is an
 * error, and the section of the current tab. The state comes from the shell that `useAdminShell`
 * builds out of the session props, and the same shell goes whole to the section, so a section can
 * change the tab or raise an error here. The page itself holds only its scrolling element.
 */
import { IconAlertCircle, IconArrowLeft, IconLogout, IconX } from '@tabler/icons-react';
import { useEffect, useLayoutEffect, useState } from 'react';
import { writeStored } from '@/lib/browser/storage';
import { mayLoseUnsavedWork } from '@/lib/forms/unsavedWork';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { LazyPart } from '@/ui/LazyPart';
import { Spinner } from '@/ui/Spinner';
import { useScrollbarWidth } from '@/ui/useScrollbarWidth';
import { AdminTabBar } from './AdminTabBar';
import { ADMIN_TABS, maySeeTab } from './adminTabs';
import styles from './console.module.css';
import { type AdminShell, type AdminShellProps, useAdminShell } from './useAdminShell';

/** Where the theme of the console is kept. It is always the light one. */
const ADMIN_THEME_STORAGE_KEY = 'admin-theme';

interface AdminPageProps extends AdminShellProps {
  onBack: () => void;
}

/** The console of a signed-in administrator: its head, its tabs and the section of the chosen one. */
export function AdminPage({ onBack, ...session }: AdminPageProps) {
  // `onBack` is split off for the head; the remaining props reach the hook as they are.
  const shell = useAdminShell(session);
  const { tab, error, onError, onLogout } = shell;
  // State and not a ref: it is null on the first drawing, and setting it draws again, so that the
  // scrollbar hook and the scroll effect below receive the element.
  const [main, setMain] = useState<HTMLElement | null>(null);
  const scrollbar = useScrollbarWidth(main);

  useEffect(() => writeStored(ADMIN_THEME_STORAGE_KEY, 'light'), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each section opens at its top
  useLayoutEffect(() => {
    // A layout effect runs before the browser paints, so a new section is not seen at the old
    // section's offset.
    main?.scrollTo(0, 0);
  }, [main, tab]);

  // Signing out asks about unsaved work first. `key={tab}` makes a section start anew on a change
  // of tab, so what has to outlast that belongs in the shell.
  return (
    <div className={`light-mode ${styles.shell}`} style={scrollbar}>
      <header className={`app-header ${styles.header} ${frame.side}`}>
        <div className={`${frame.frame} ${styles.headerRow}`}>
          <IconButton title="Назад в приложение" onClick={onBack}>
            <IconArrowLeft size={20} stroke={1.75} />
          </IconButton>
          <h1>CMS</h1>
          <button
            type="button"
            className={styles.headerButton}
            aria-label="Выйти из админки"
            onClick={() => mayLoseUnsavedWork() && onLogout()}
          >
            <IconLogout size={16} stroke={2} aria-hidden="true" />
            Выход
          </button>
        </div>
      </header>
      <AdminTabBar
        tab={tab}
        setTab={shell.setTab}
        isSuperAdmin={shell.isSuperAdmin}
        accountingSubsection={shell.accountingSubsection}
        setAccountingSubsection={shell.setAccountingSubsection}
      />
      {error && (
        <div className={styles.error}>
          <div className={`${frame.frame} ${styles.errorRow}`}>
            <IconAlertCircle size={20} stroke={1.75} aria-hidden="true" />
            <p role="alert">{error}</p>
            <IconButton title="Скрыть сообщение" onClick={() => onError(null)}>
              <IconX size={16} stroke={2} />
            </IconButton>
          </div>
        </div>
      )}
      <main ref={setMain} className={styles.main}>
        <div className={`${frame.frame} ${styles.page}`}>
          <LazyPart key={tab} placeholder={<Spinner label="Загрузка..." />}>
            {drawSection(shell)}
          </LazyPart>
        </div>
      </main>
    </div>
  );
}

function drawSection(shell: AdminShell) {
  const { tab, isSuperAdmin, isRankKnown } = shell;
  // Until the rank is known, a tab that looks forbidden may still turn out to be allowed, hence
  // the spinner. Once it is known, a forbidden tab stays empty.
  if (!maySeeTab(tab, isSuperAdmin)) return isRankKnown ? null : <Spinner label="Загрузка..." />;
  // A tab whose section is null draws nothing, because the optional call then gives undefined.
  return ADMIN_TABS[tab].section?.(shell);
}
