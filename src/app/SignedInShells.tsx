/*
 * Chooses the frame around the signed-in app from what the account may do. All hooks run first,
 * whichever frame follows; then the returns, pickup and marketplace cases are tried in that order,
 * and what is left gets the full layout. The three narrow frames share singleSection, and two of
 * them supply the list context that their pages read. Service mode, the search text and the
 * customer column flow from here into navigation, list context and layout.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { activeCompanyInn } from '@/lib/accounts/accountRules';
import {
  isMarketplaceOnlyUser,
  isPickupOnlyAccount,
  isReturnsOnlyAccount,
  pickupModeOfAccount,
} from '@/lib/accounts/permissionRules';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { useHasSeveralCompanies } from '@/lib/accounts/useHasSeveralCompanies';
import { useServiceMode } from '@/lib/accounts/useServiceMode';
import { useIsMobile } from '@/lib/browser/media';
import { stripCompanyForm } from '@/lib/format/names';
import { useLegalCompliance } from '@/lib/legal/useLegalCompliance';
import { ListContextProvider } from '@/lib/shell/listContext';
import { moveToReturnsPath, RETURNS_PAGE_TITLE } from '@/lib/shell/paths';
import { useAppShell } from '@/lib/shell/useAppShell';
import { useAndroidUpdateManifest } from '@/lib/version/useAndroidUpdateManifest';
import { LazyPart } from '@/ui/LazyPart';
import { Spinner } from '@/ui/Spinner';
import { AndroidUpdateBanner } from './AndroidUpdateBanner';
import { AppNavigationProvider } from './AppNavigationProvider';
import { AuthenticatedLayout } from './layout/AuthenticatedLayout';
import { MinimalShell } from './layout/MinimalShell';
import { useHiddenDashboardPin } from './layout/useHiddenDashboardPin';
import { PickupPage, QuarnReturnsPage } from './lazyScreens';
import { SectionRouter } from './SectionRouter';
import { usePermissionTabGuard } from './upkeep/usePermissionTabGuard';
import { useLogout } from './useLogout';
import { useNativePushUpkeep } from './useNativePushUpkeep';

interface SignedInShellsProps {
  auth: AuthRecord;
  account: Account;
  searchText: string;
  setSearchText: (text: string) => void;
}

/** One of four frames: a single section for people who work in one place only, else the whole portal. */
export function SignedInShells({ auth, account, searchText, setSearchText }: SignedInShellsProps) {
  const { activeTab, desktopExpanded } = useAppShell();
  const [isOfferOpen, setIsOfferOpen] = useState(false);
  const [isPersonalConsentOpen, setIsPersonalConsentOpen] = useState(false);
  // Held in memory only, so a dismissed banner is back once this component is mounted again.
  const [bannerDismissed, setBannerDismissed] = useState(false);
  const pin = useHiddenDashboardPin();
  const { serviceMode, setServiceMode, serviceModeUnlocked } = useServiceMode(account);
  const severalCompanies = useHasSeveralCompanies(account, serviceMode);
  const narrow = useIsMobile();
  // On a narrow screen the column takes service mode as well: several companies on a phone outside
  // service mode give false, on a wide screen true.
  const showCustomerColumn = severalCompanies && (!narrow || serviceMode);
  const legalCompliance = useLegalCompliance(account);
  const updateManifest = useAndroidUpdateManifest(true);
  const onLogout = useLogout();
  useNativePushUpkeep(auth, account, serviceMode);

  // Everything above and the guard below serve all four frames, so they must stay ahead of the
  // first return; a hook placed after it would be skipped for some accounts and break React's hook
  // order.
  const returnsOnly = isReturnsOnlyAccount(account);
  const pickupOnly = isPickupOnlyAccount(account);
  const marketplaceOnly = isMarketplaceOnlyUser(account);
  usePermissionTabGuard(marketplaceOnly, returnsOnly, pickupOnly);

  // Runs after the shell has written the tab into the address, so this address has the last word.
  // biome-ignore lint/correctness/useExhaustiveDependencies: every tab change writes the address anew
  useEffect(() => {
    // activeTab isn't read here, yet it has to stay in the list: without it the effect would not
    // run again after a tab change, and the tab's address would remain.
    if (returnsOnly) moveToReturnsPath();
  }, [returnsOnly, activeTab]);

  const pickupMode = pickupModeOfAccount(account);
  // A plain function and not a component: a component defined in here would be a new type on each
  // render, and React would remount the page inside and lose its state.
  const singleSection = (children: ReactNode) => (
    <MinimalShell
      // Nothing in this frame widens it, and all but the driver work in wide tables.
      desktopExpanded={desktopExpanded || pickupMode !== 'driver'}
      onLogout={onLogout}
      className="profile-saas-shell"
    >
      {children}
    </MinimalShell>
  );

  // Comes first, so an account that also meets a later condition still lands here. This frame has
  // neither the navigation provider nor the list context around its page.
  if (returnsOnly) {
    return singleSection(
      <LazyPart placeholder={<Spinner label="Загрузка возвратов…" />}>
        <QuarnReturnsPage auth={auth} pageTitle={RETURNS_PAGE_TITLE} />
      </LazyPart>,
    );
  }

  // Both are needed: a pickup-only account for which no mode is found goes on to the checks below.
  // The customer column is always on here, whatever was worked out above. The page's key joins
  // account, mode and service mode, so going from "7:driver:std" to "7:driver:svc" mounts a fresh
  // page instead of carrying over the old one's state.
  if (pickupOnly && pickupMode) {
    return (
      <AppNavigationProvider setSearchText={setSearchText} useServiceRequest={serviceMode}>
        {singleSection(
          <SectionListContext serviceMode={serviceMode} searchText={searchText} showCustomerColumn>
            <LazyPart placeholder={<Spinner />}>
              <PickupPage
                key={`${account.id}:${pickupMode}:${serviceMode ? 'svc' : 'std'}`}
                account={account}
                mode={pickupMode}
                onBack={() => undefined}
                hideBackNav
              />
            </LazyPart>
          </SectionListContext>,
        )}
      </AppNavigationProvider>
    );
  }

  // Service mode is passed as false to navigation, list and router alike, even if it is switched
  // on for the account; the three have to agree. Only this frame fills in the active company for
  // the list context.
  if (marketplaceOnly) {
    return (
      <AppNavigationProvider setSearchText={setSearchText} useServiceRequest={false}>
        {singleSection(
          <SectionListContext
            serviceMode={false}
            searchText={searchText}
            showCustomerColumn={showCustomerColumn}
            activeInn={activeCompanyInn(account, auth)}
            activeCustomerName={stripCompanyForm(account.customer ?? '')}
          >
            <SectionRouter
              showDashboard={false}
              useServiceRequest={false}
              setIsOfferOpen={setIsOfferOpen}
              setIsPersonalConsentOpen={setIsPersonalConsentOpen}
              openSecretPinModal={pin.openSecretPinModal}
              profileSaasShellActive
            />
          </SectionListContext>,
        )}
      </AppNavigationProvider>
    );
  }

  // The dialogs' open states live in this component and go down with their setters, so the layout
  // can both show and close them.
  return (
    <AppNavigationProvider setSearchText={setSearchText} useServiceRequest={serviceMode}>
      {updateManifest && !bannerDismissed && (
        <AndroidUpdateBanner manifest={updateManifest} onDismiss={() => setBannerDismissed(true)} />
      )}
      <AuthenticatedLayout
        searchText={searchText}
        setSearchText={setSearchText}
        useServiceRequest={serviceMode}
        setUseServiceRequest={setServiceMode}
        serviceModeUnlocked={serviceModeUnlocked}
        showCustomerColumn={showCustomerColumn}
        profileSaasShellActive
        legalCompliance={legalCompliance}
        isOfferOpen={isOfferOpen}
        setIsOfferOpen={setIsOfferOpen}
        isPersonalConsentOpen={isPersonalConsentOpen}
        setIsPersonalConsentOpen={setIsPersonalConsentOpen}
        pin={pin}
        onLogout={onLogout}
      />
    </AppNavigationProvider>
  );
}

interface SectionListContextProps {
  serviceMode: boolean;
  searchText: string;
  showCustomerColumn: boolean;
  /**
   * Left out by the pickup frame, in which case the context carries an empty string, never
   * undefined.
   */
  activeInn?: string;
  activeCustomerName?: string;
  children: ReactNode;
}

function SectionListContext(props: SectionListContextProps) {
  const { serviceMode, searchText, showCustomerColumn, activeInn = '', activeCustomerName = '', children } = props;
  // Keeps the same object until one of the five values changes. A new object on each render would
  // make all readers of the context render again, even when the parent changed for another reason.
  const value = useMemo(
    () => ({ useServiceRequest: serviceMode, searchText, activeInn, activeCustomerName, showCustomerColumn }),
    [serviceMode, searchText, activeInn, activeCustomerName, showCustomerColumn],
  );
  return <ListContextProvider value={value}>{children}</ListContextProvider>;
}
