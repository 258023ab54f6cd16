/*
 * Draws the navigation between the sections. `TabBar` and `TabButton` know only what they are
 * given and report presses, while `AppTabBar` supplies the account's rights and the shell's tab
 * and turns a press into a change of section.
 */
import { IconFileText, IconHome, IconPackage, IconUserCircle } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { hasDocumentPermission } from '@/lib/accounts/permissionRules';
import type { Permissions } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import type { ShellTab } from '@/lib/shell/tabs';
import { useAppShell } from '@/lib/shell/useAppShell';
import frame from '@/ui/frame.module.css';
import styles from './layout.module.css';

interface TabBarProps {
  /**
   * Both "home" and "dashboard" mark the first button. A tab without a button here marks none.
   */
  active: ShellTab;
  onChange: (tab: ShellTab) => void;
  /** Rights of a registered user; without them every tab shows. */
  permissions?: Permissions;
}

/**
 * Only the documents depend on rights. Whoever has none for them sees three buttons in place of
 * four.
 */
export function TabBar({ active, onChange, permissions }: TabBarProps) {
  return (
    <nav className={styles.tabbar} aria-label="Разделы">
      <div className={`${frame.frame} ${styles.tabs}`}>
        <TabButton
          label="Главная"
          icon={<IconHome size={22} stroke={1.75} />}
          active={active === 'home' || active === 'dashboard'}
          onPress={() => onChange('home')}
        />
        <TabButton
          label="Грузы"
          icon={<IconPackage size={22} stroke={1.75} />}
          active={active === 'cargo'}
          onPress={() => onChange('cargo')}
        />
        {hasDocumentPermission(permissions) && (
          <TabButton
            label="Документы"
            icon={<IconFileText size={22} stroke={1.75} />}
            active={active === 'docs'}
            onPress={() => onChange('docs')}
          />
        )}
        <TabButton
          label="Профиль"
          icon={<IconUserCircle size={22} stroke={1.75} />}
          active={active === 'profile'}
          onPress={() => onChange('profile')}
        />
      </div>
    </nav>
  );
}

interface TabButtonProps {
  label: string;
  icon: ReactNode;
  active: boolean;
  onPress: () => void;
}

function TabButton({ label, icon, active, onPress }: TabButtonProps) {
  return (
    <button
      type="button"
      className={styles.tab}
      title={label}
      aria-current={active ? 'page' : undefined}
      onClick={onPress}
    >
      {icon}
      <span>{label}</span>
    </button>
  );
}

export function AppTabBar() {
  const { activeAccount } = useAuth();
  const { activeTab, setActiveTab, requestProfileRoot } = useAppShell();
  const openTab = (tab: ShellTab) => {
    // In the profile a press on its own tab changes no tab, so it asks for the top of the profile.
    // Coming from another section makes no such request: the first press leaves the counter at 0,
    // the second makes it 1.
    if (tab === 'profile' && activeTab === 'profile') requestProfileRoot();
    // The first button reports "home", but the section it opens is "dashboard". This is why both
    // names count as active above.
    setActiveTab(tab === 'home' ? 'dashboard' : tab);
  };
  return (
    <TabBar
      active={activeTab}
      onChange={openTab}
      permissions={activeAccount?.isRegisteredUser ? activeAccount.permissions : undefined}
    />
  );
}
