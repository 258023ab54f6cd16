import { IconArrowsDiagonal, IconArrowsDiagonalMinimize2, IconBell, IconSearch, IconX } from '@tabler/icons-react';
import { type KeyboardEvent, useRef, useState } from 'react';
import { useAccountActions } from '@/lib/accounts/useAccountActions';
import { useAuth } from '@/lib/accounts/useAuth';
import { readQuery } from '@/lib/browser/address';
import { isNativePushEnvironment } from '@/lib/push/nativePush';
import { isMarketplaceTab, tabHasHeaderSearch } from '@/lib/shell/tabs';
import { useAppShell } from '@/lib/shell/useAppShell';
import { useResetSearchOnTab } from '@/lib/shell/useResetSearchOnTab';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { TapSwitch } from '@/ui/TapSwitch';
import { CustomerSwitcher } from './CustomerSwitcher';
import { DebugMenu } from './DebugMenu';
import { LogoutButton } from './LogoutButton';
import styles from './layout.module.css';
import { ThemeToggle } from './ThemeToggle';

export interface AppHeaderProps {
  searchText: string;
  setSearchText: (text: string) => void;
  useServiceRequest: boolean;
  setUseServiceRequest: (on: boolean) => void;
  serviceModeUnlocked: boolean;
  onLogout: () => void;
}

export function AppHeader(props: AppHeaderProps) {
  const { searchText, setSearchText, useServiceRequest, setUseServiceRequest, serviceModeUnlocked, onLogout } = props;
  const { accounts, activeAccountId, activeAccount } = useAuth();
  const { activeTab, desktopExpanded, setDesktopExpanded, requestProfileView } = useAppShell();
  const { handleSwitchAccount, handleUpdateAccount } = useAccountActions();
  const [searchOpen, setSearchOpen] = useState(false);
  const searchField = useRef<HTMLInputElement>(null);
  useResetSearchOnTab(activeTab, setSearchOpen, setSearchText);

  const inMarketplace = isMarketplaceTab(activeTab);
  const hasSearch = tabHasHeaderSearch(activeTab);
  const toggleSearch = () => {
    if (searchOpen) setSearchText('');
    else requestAnimationFrame(() => searchField.current?.focus());
    setSearchOpen(!searchOpen);
  };
  const closeSearchOnEscape = (event: KeyboardEvent) => {
    if (event.key === 'Escape') toggleSearch();
  };

  return (
    <header className={`app-header ${styles.header} ${frame.side}`}>
      <div className={frame.frame}>
        <div className={styles.headerRow}>
          {!inMarketplace && !useServiceRequest && activeAccount && (
            <CustomerSwitcher
              accounts={accounts}
              activeAccountId={activeAccountId}
              onSwitchAccount={handleSwitchAccount}
              onUpdateAccount={handleUpdateAccount}
            />
          )}
          {!inMarketplace && serviceModeUnlocked && (
            <div className={styles.service}>
              <span>Служ.</span>
              <TapSwitch
                label="Служебный режим"
                checked={useServiceRequest}
                onToggle={() => setUseServiceRequest(!useServiceRequest)}
              />
            </div>
          )}
          {!inMarketplace && (
            <IconButton
              title={desktopExpanded ? 'Обычная ширина' : 'Расширить окно'}
              className={styles.onlyWide}
              onClick={() => setDesktopExpanded(!desktopExpanded)}
            >
              {desktopExpanded ? (
                <IconArrowsDiagonalMinimize2 size={20} stroke={1.75} />
              ) : (
                <IconArrowsDiagonal size={20} stroke={1.75} />
              )}
            </IconButton>
          )}
          <span className={styles.grow} />
          {readQuery('debug') !== null && <DebugMenu />}
          {hasSearch && (
            <IconButton
              title={searchOpen ? 'Закрыть поиск' : 'Поиск'}
              aria-expanded={searchOpen}
              onClick={toggleSearch}
            >
              {searchOpen ? <IconX size={20} stroke={1.75} /> : <IconSearch size={20} stroke={1.75} />}
            </IconButton>
          )}
          {isNativePushEnvironment() && (
            <IconButton title="История push-уведомлений" onClick={() => requestProfileView('push')}>
              <IconBell size={20} stroke={1.75} />
            </IconButton>
          )}
          <ThemeToggle />
          <LogoutButton onLogout={onLogout} />
        </div>
        {hasSearch && (
          <div className={styles.search} data-open={searchOpen} inert={!searchOpen}>
            <div>
              <div className={styles.searchField}>
                <IconSearch size={20} stroke={1.75} aria-hidden="true" />
                <input
                  ref={searchField}
                  type="search"
                  aria-label="Поиск"
                  placeholder={activeTab === 'cargo' ? 'Номер, штрихкод, номенклатура…' : 'Поиск...'}
                  value={searchText}
                  onChange={(event) => setSearchText(event.currentTarget.value.toLowerCase())}
                  onKeyDown={closeSearchOnEscape}
                />
              </div>
            </div>
          </div>
        )}
      </div>
    </header>
  );
}
