/*
 * Puts the whole frame together and feeds it from three sources: its props, the active account and
 * the shell's tab and width. What the lists need is gathered into one context value around the
 * section router. The scrolling `main` element is held in state, and the scrollbar measure, the
 * two scroll resets and the pull indicator all work on that one element.
 */
import { IconRefresh } from '@tabler/icons-react';
import { useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { activeCompanyInn } from '@/lib/accounts/accountRules';
import { useAuth } from '@/lib/accounts/useAuth';
import { useEnsureActiveCompany } from '@/lib/accounts/useEnsureActiveCompany';
import { DateFilterProvider } from '@/lib/filters/dateFilter';
import { firePullRefresh } from '@/lib/filters/events';
import { stripCompanyForm } from '@/lib/format/names';
import { isNativeShell } from '@/lib/http/origins';
import type { LegalCompliance } from '@/lib/legal/useLegalCompliance';
import { usePushSelectedInnSync } from '@/lib/push/usePushSelectedInnSync';
import { ListContextProvider } from '@/lib/shell/listContext';
import { isMarketplaceTab } from '@/lib/shell/tabs';
import { useAppShell } from '@/lib/shell/useAppShell';
import { useScrollbarWidth } from '@/ui/useScrollbarWidth';
import { SectionRouter } from '../SectionRouter';
import { AppHeader, type AppHeaderProps } from './AppHeader';
import { AppModals, type LegalViewers } from './AppModals';
import styles from './layout.module.css';
import { AppTabBar } from './TabBar';
import type { HiddenDashboardPin } from './useHiddenDashboardPin';
import { PULL_REFRESH_THRESHOLD_PX, usePullToRefresh } from './usePullToRefresh';
import { usePushLink } from './usePushLink';

/**
 * The header's props and the viewers' flags pass through this component one by one, since `rest`
 * is never spread. A new optional prop of the header has to be handed on below, or it is lost
 * without a type error.
 */
interface AuthenticatedLayoutProps extends AppHeaderProps, LegalViewers {
  showCustomerColumn: boolean;
  profileSaasShellActive: boolean;
  legalCompliance: LegalCompliance;
  pin: HiddenDashboardPin;
}

/**
 * How long a refresh lasts for the indicator. It is a fixed time that says nothing of whether the
 * lists have finished loading.
 */
const MINIMUM_SPIN_MS = 400;

/** The full frame: header, the section of the active tab, tab bar and the frame's dialogs. */
export function AuthenticatedLayout(props: AuthenticatedLayoutProps) {
  const { searchText, useServiceRequest, showCustomerColumn, legalCompliance, pin, ...rest } = props;
  const { auth, activeAccount } = useAuth();
  const { activeTab, desktopExpanded } = useAppShell();
  // State and not a ref: in the first render there is no element yet, and setting it renders
  // again, which brings it to the hooks and effects that wait for it.
  const [main, setMain] = useState<HTMLElement | null>(null);
  const scrollbar = useScrollbarWidth(main);
  const native = isNativeShell();
  const activeInn = activeCompanyInn(activeAccount, auth);
  const activeCustomerName = stripCompanyForm(activeAccount?.customer ?? '');
  // A context renders its readers again for each new value object. Without the memo, opening a
  // dialog or changing the tab would do so even with all five values unchanged.
  const listContext = useMemo(
    () => ({ useServiceRequest, searchText, activeInn, activeCustomerName, showCustomerColumn }),
    [useServiceRequest, searchText, activeInn, activeCustomerName, showCustomerColumn],
  );
  useEnsureActiveCompany();
  usePushSelectedInnSync(useServiceRequest);
  usePushLink();

  // All sections scroll in the same element. Each opens at its top, however far down the last one was left.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useLayoutEffect(() => {
    // A layout effect runs before the browser paints, so the new section isn't seen at the old
    // position first. With `main` among the dependencies it also runs once the element is there.
    main?.scrollTo(0, 0);
  }, [main, activeTab]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the native page may be left scrolled sideways by either change
  useEffect(() => {
    // Only the sideways position goes back; how far down the reader was stays as it is.
    if (native && main) main.scrollLeft = 0;
  }, [native, main, pin.showDashboard, useServiceRequest]);

  return (
    <div
      className={styles.shell}
      style={scrollbar}
      // The marketplace's tables are always wide, and their tab has no button for it.
      data-expanded={desktopExpanded || isMarketplaceTab(activeTab)}
      data-service={useServiceRequest}
      data-hide-customer={!showCustomerColumn}
    >
      <AppHeader
        searchText={searchText}
        setSearchText={rest.setSearchText}
        useServiceRequest={useServiceRequest}
        setUseServiceRequest={rest.setUseServiceRequest}
        serviceModeUnlocked={rest.serviceModeUnlocked}
        onLogout={rest.onLogout}
      />
      <main ref={setMain} className={styles.main}>
        {native && <PullIndicator scroller={main} />}
        <DateFilterProvider>
          <ListContextProvider value={listContext}>
            <SectionRouter
              showDashboard={pin.showDashboard}
              useServiceRequest={useServiceRequest}
              setIsOfferOpen={rest.setIsOfferOpen}
              setIsPersonalConsentOpen={rest.setIsPersonalConsentOpen}
              openSecretPinModal={pin.openSecretPinModal}
              profileSaasShellActive={rest.profileSaasShellActive}
            />
          </ListContextProvider>
        </DateFilterProvider>
      </main>
      <AppTabBar />
      <AppModals
        legalCompliance={legalCompliance}
        pin={pin}
        isOfferOpen={rest.isOfferOpen}
        setIsOfferOpen={rest.setIsOfferOpen}
        isPersonalConsentOpen={rest.isPersonalConsentOpen}
        setIsPersonalConsentOpen={rest.setIsPersonalConsentOpen}
      />
    </div>
  );
}

/**
 * Keeps the state of the pull to itself, so that a moving finger renders this small part again and
 * not the whole frame.
 */
function PullIndicator({ scroller }: { scroller: HTMLElement | null }) {
  const refresh = () => {
    firePullRefresh();
    // The hook takes the end of this promise for the end of the refresh. Firing the event gives
    // nothing to wait for, and without the delay the icon would hardly be seen turning.
    return new Promise((resolve) => setTimeout(resolve, MINIMUM_SPIN_MS));
  };
  const { pullDistance, refreshing } = usePullToRefresh(scroller, refresh, true);
  // The larger value wins. A pull of 30 gives 30 pixels; during a refresh the height doesn't fall
  // below the threshold, even with a distance of 0. With neither it is 0, and the indicator is
  // hidden from screen readers.
  const height = Math.max(pullDistance, refreshing ? PULL_REFRESH_THRESHOLD_PX : 0);
  return (
    <div className={styles.pull} style={{ height }} aria-hidden={height === 0}>
      <IconRefresh size={20} stroke={1.75} data-turning={refreshing} />
    </div>
  );
}
