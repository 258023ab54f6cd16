/*
 * Draws the header and decides which controls the current tab gets. The company switcher, the
 * service switch and the width button go away in the marketplace, and the search needs both a tab
 * and a list that allow it. The search text belongs to the parent, while only the open state of
 * the field is kept here. Opening and closing change that state and move the focus between button
 * and field through two refs.
 */
import { IconArrowsDiagonal, IconArrowsDiagonalMinimize2, IconBell, IconSearch, IconX } from '@tabler/icons-react';
import { type SyntheticEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useAccountActions } from '@/lib/accounts/useAccountActions';
import { useAuth } from '@/lib/accounts/useAuth';
import { isNativeShell } from '@/lib/http/origins';
import { isMarketplaceTab, tabHasHeaderSearch } from '@/lib/shell/tabs';
import { useAppShell } from '@/lib/shell/useAppShell';
import { useResetSearchOnTab } from '@/lib/shell/useResetSearchOnTab';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { isDebugEnabled } from '../startup/debugOverlay';
import { CustomerSwitcher } from './CustomerSwitcher';
import { DebugMenu } from './DebugMenu';
import { LogoutButton } from './LogoutButton';
import styles from './layout.module.css';
import { SearchField } from './SearchField';
import { ThemeToggle } from './ThemeToggle';

export interface AppHeaderProps {
  /**
   * The parent owns the text because the lists need it too: AuthenticatedLayout puts the same
   * value into their context.
   */
  searchText: string;
  setSearchText: (text: string) => void;
  useServiceRequest: boolean;
  setUseServiceRequest: (on: boolean) => void;
  /**
   * Decides only whether the switch is drawn. The mode itself is `useServiceRequest`, which stays
   * as it is when this is false.
   */
  serviceModeUnlocked: boolean;
  onLogout: () => void;
}

export function AppHeader(props: AppHeaderProps) {
  const { searchText, setSearchText, useServiceRequest, setUseServiceRequest, serviceModeUnlocked, onLogout } = props;
  const { accounts, activeAccountId, activeAccount } = useAuth();
  const { activeTab, hasSearchableList, desktopExpanded, setDesktopExpanded, requestProfileView } = useAppShell();
  const { handleSwitchAccount, handleUpdateAccount } = useAccountActions();
  const [searchOpen, setSearchOpen] = useState(false);
  const searchField = useRef<HTMLInputElement>(null);
  const searchButton = useRef<HTMLButtonElement>(null);
  // Gets both setters, so that a change of tab can fold the field and empty the text together. Not
  // every change does: from cargo to documents the text stays, on the way to the home tab it goes.
  useResetSearchOnTab(activeTab, setSearchOpen, setSearchText);

  const inMarketplace = isMarketplaceTab(activeTab);
  // A tab with a header search may for the moment show a list that can't be searched. Button and
  // field then go, but `searchText` and `searchOpen` stay untouched, so both come back as they
  // were once the list allows it.
  const hasSearch = tabHasHeaderSearch(activeTab) && hasSearchableList;
  const openSearch = () => {
    // Phones bring up their keyboard only for a focus that comes from the press itself.
    flushSync(() => setSearchOpen(true));
    // A closed field is inert and takes no focus. The open state must therefore be in the page
    // before this line, and an ordinary state update would get there only after the handler has
    // ended.
    searchField.current?.focus();
  };
  const closeSearch = () => {
    // Closing ends the search. With the text left in place, the list would stay narrowed by a
    // field that is folded away.
    setSearchText('');
    setSearchOpen(false);
    // The field turns inert and can't keep the focus. The button is drawn in both states, so it
    // can take over, and whoever works by key goes on from the same place.
    searchButton.current?.focus();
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
          {!inMarketplace && (
            // biome-ignore lint/a11y/noStaticElementInteractions: nothing is pressed here but the two controls inside
            <div className={styles.modes} onMouseDown={keepMenusOpen} onTouchStart={keepMenusOpen}>
              {serviceModeUnlocked && (
                <div className={styles.service}>
                  <span>Служ.</span>
                  <TapSwitch
                    label="Служебный режим"
                    checked={useServiceRequest}
                    onToggle={() => setUseServiceRequest(!useServiceRequest)}
                  />
                </div>
              )}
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
            </div>
          )}
          <span className={styles.grow} />
          {isDebugEnabled() && <DebugMenu />}
          {hasSearch && (
            <IconButton
              ref={searchButton}
              title={searchOpen ? 'Закрыть поиск' : 'Поиск'}
              aria-expanded={searchOpen}
              // A link or another section may have set the text; nothing else would tell why rows are missing.
              aria-description={!searchOpen && searchText ? `Список сужен поиском «${searchText}»` : undefined}
              onClick={searchOpen ? closeSearch : openSearch}
            >
              {searchOpen ? <IconX size={20} stroke={1.75} /> : <IconSearch size={20} stroke={1.75} />}
            </IconButton>
          )}
          {isNativeShell() && (
            <IconButton title="История push-уведомлений" onClick={() => requestProfileView('push')}>
              <IconBell size={20} stroke={1.75} />
            </IconButton>
          )}
          <ThemeToggle />
          <LogoutButton onLogout={onLogout} />
        </div>
        {hasSearch && (
          <SearchField
            ref={searchField}
            open={searchOpen}
            placeholder={activeTab === 'cargo' ? 'Номер, штрихкод, номенклатура…' : 'Поиск...'}
            value={searchText}
            onChange={setSearchText}
            onEscape={closeSearch}
          />
        )}
      </div>
    </header>
  );
}

/** Switching how the portal is shown closes no open menu. */
function keepMenusOpen(event: SyntheticEvent): void {
  // React passes this on to the native event, so bubbling listeners on the document or window
  // don't hear of the press. Mouse and touch each need their handler, as either may announce a
  // press. The click that follows is another event and still works the control.
  event.stopPropagation();
}
