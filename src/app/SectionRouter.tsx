/*
 * Maps the active tab to its page and feeds that page from the account, shell and navigation
 * hooks. SectionRouter picks a section component, which reads the hooks it needs and wraps its
 * lazy page in Section for loading and failure. The profile and cargo sections are drawn even
 * without credentials, because that is where an account gets added or chosen; the others need
 * auth. Flags the hooks don't hold come down as props from the surrounding frame.
 */
import { type ReactNode, Suspense } from 'react';
import { useAccountActions } from '@/lib/accounts/useAccountActions';
import { useAuth } from '@/lib/accounts/useAuth';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import { useBotLinks } from '@/lib/platform/useBotLinks';
import { MARKETPLACE_TAB } from '@/lib/shell/tabs';
import { useAppNavigation } from '@/lib/shell/useAppNavigation';
import { useAppShell } from '@/lib/shell/useAppShell';
import { Spinner } from '@/ui/Spinner';
import { EmptyCargoState } from './EmptyCargoState';
import {
  CargoDetailsModal,
  CargoPage,
  DashboardPage,
  DocumentsPage,
  ExpenseRequestsPage,
  ProfilePage,
  WildberriesPage,
} from './lazyScreens';
import { SectionErrorBoundary } from './SectionErrorBoundary';

interface SectionRouterProps {
  /** The hidden dashboard layout is on. */
  showDashboard: boolean;
  /**
   * In the cargo section it also lets the active credentials stand in for an empty selection.
   */
  useServiceRequest: boolean;
  setIsOfferOpen: (open: boolean) => void;
  setIsPersonalConsentOpen: (open: boolean) => void;
  /**
   * The profile page calls it through onOpenNotifications.
   */
  openSecretPinModal: () => void;
  /**
   * Reaches the pages under other names: saasDashboardMotion on the dashboard, saasAnalyticsShell
   * on expenses and marketplace.
   */
  profileSaasShellActive: boolean;
}

/** The section of the active tab. */
export function SectionRouter(props: SectionRouterProps) {
  const { activeTab } = useAppShell();
  const { auth } = useAuth();
  switch (activeTab) {
    case 'profile':
      return <ProfileSection {...props} />;
    case 'cargo':
      return <CargoSection {...props} />;
    case 'docs':
      return auth && <DocumentsSection />;
    case 'dashboard':
      return auth && <DashboardSection {...props} />;
    case 'home':
      // Draws the same section as the tab above, but nothing while showDashboard is on; the tab
      // 'dashboard' ignores that flag.
      return auth && !props.showDashboard && <DashboardSection {...props} />;
    case 'expense_requests':
      return auth && <ExpensesSection {...props} />;
    case MARKETPLACE_TAB:
      return auth && <MarketplaceSection {...props} />;
  }
}

/**
 * The boundary stands outside Suspense so that it also catches a lazy page whose bundle fails to
 * load. The label is more than a caption: it is the boundary's key, it appears in the failure
 * text, and SectionErrorBoundary compares it with 'Документы' to decide on debug details, so a
 * renamed label must be changed there as well.
 */
function Section({ label, children }: { label: string; children: ReactNode }) {
  return (
    <SectionErrorBoundary section={label}>
      <Suspense fallback={<Spinner height="small" />}>{children}</Suspense>
    </SectionErrorBoundary>
  );
}

/**
 * Has no check for auth, unlike the sections below: EmptyCargoState sends people here when there
 * are no accounts at all.
 */
function ProfileSection(props: SectionRouterProps) {
  const { accounts, activeAccountId } = useAuth();
  const { setActiveTab } = useAppShell();
  const navigation = useAppNavigation();
  const { handleSwitchAccount, handleAddAccount, handleRemoveAccount, handleUpdateAccount } = useAccountActions();
  const { openTelegramBotWithAccount } = useBotLinks();
  return (
    <Section label="Профиль">
      <ProfilePage
        accounts={accounts}
        activeAccountId={activeAccountId}
        onSwitchAccount={handleSwitchAccount}
        onAddAccount={handleAddAccount}
        onRemoveAccount={handleRemoveAccount}
        onUpdateAccount={handleUpdateAccount}
        onOpenOffer={() => props.setIsOfferOpen(true)}
        onOpenPersonalConsent={() => props.setIsPersonalConsentOpen(true)}
        onOpenNotifications={props.openSecretPinModal}
        onOpenCargo={navigation.openCargoFromChat}
        onOpenDocumentsWithSection={navigation.openDocumentsWithSection}
        aisOpenWithMmsi={navigation.aisOpenWithMmsi}
        setAisOpenWithMmsi={navigation.setAisOpenWithMmsi}
        onOpenTelegramBot={openTelegramBotWithAccount}
        onOpenWildberries={() => setActiveTab(MARKETPLACE_TAB)}
        profileSaasShellActive={props.profileSaasShellActive}
      />
    </Section>
  );
}

function CargoSection({ showDashboard, useServiceRequest }: SectionRouterProps) {
  const { auth, selectedAuths, accounts, activeAccountId, activeAccount, ...store } = useAuth();
  const { setActiveTab } = useAppShell();
  const navigation = useAppNavigation();
  // Selected accounts win. With none selected, service mode falls back to the active credentials
  // alone, giving [auth]; outside service mode the list is empty and EmptyCargoState is shown.
  const auths = selectedAuths.length > 0 ? selectedAuths : useServiceRequest && auth ? [auth] : [];
  // Roles and sums are on unless the account says exactly false, so an unset flag or a missing
  // account counts as yes. A registered user with showDashboard on has the customer role even
  // where roleCustomer is false.
  return (
    <Section label="Грузы">
      {auths.length > 0 ? (
        <CargoPage
          auths={auths}
          cargoServiceSaasUi
          onOpenClaim={navigation.openClaimFromCargo}
          onCustomerDetected={store.updateActiveAccountCustomer}
          contextCargoNumber={navigation.contextCargoNumber}
          onClearContextCargo={() => navigation.setContextCargoNumber(null)}
          roleCustomer={(showDashboard && activeAccount?.isRegisteredUser) || activeAccount?.roleCustomer !== false}
          roleSender={activeAccount?.roleSender !== false}
          roleReceiver={activeAccount?.roleReceiver !== false}
          useServiceRequest={useServiceRequest}
          showSums={activeAccount?.financialAccess !== false}
          onOpenInvoice={navigation.openInvoiceInPlace}
          onOpenAct={navigation.openActInPlace}
          CargoDetailsModal={CargoDetailsModal}
        />
      ) : (
        <EmptyCargoState
          accounts={accounts}
          activeAccountId={activeAccountId}
          setSelectedAccountIds={store.setSelectedAccountIds}
          setActiveAccountId={store.setActiveAccountId}
          setActiveTab={setActiveTab}
        />
      )}
    </Section>
  );
}

function DocumentsSection() {
  const { auth, activeAccount } = useAuth();
  const { openCargoInPlace, openAisWithMmsi } = useAppNavigation();
  const { setHasSearchableList } = useAppShell();
  // The router has already checked auth, but the hook's value may be null by its type, so it is
  // narrowed here. The check has to stay below the hooks, which must run in the same order on each
  // render.
  if (!auth) return null;
  // Defaults differ on purpose of the comparison: without an account, sums are shown (not false)
  // while analytics and super admin are off (not true). Permissions are handed over for registered
  // users only; for others the page gets undefined.
  return (
    <Section label="Документы">
      <DocumentsPage
        auth={auth}
        onSearchable={setHasSearchableList}
        onOpenCargo={openCargoInPlace}
        onOpenAisWithMmsi={openAisWithMmsi}
        permissions={activeAccount?.isRegisteredUser ? activeAccount.permissions : undefined}
        showSums={activeAccount?.financialAccess !== false}
        hasAnalytics={activeAccount?.permissions?.analytics === true}
        isSuperAdmin={activeAccount?.isSuperAdmin === true}
      />
    </Section>
  );
}

function DashboardSection({ useServiceRequest, profileSaasShellActive }: SectionRouterProps) {
  const { auth, activeAccount } = useAuth();
  const navigation = useAppNavigation();
  // The right is asked during rendering, not on the click: a section that may not be opened yields
  // undefined, so the page receives no handler at all.
  const documentsOpener = (section: DocumentSectionKey) =>
    navigation.mayOpenDocuments(section) ? () => navigation.openDocumentsWithSection(section) : undefined;
  if (!auth) return null;
  return (
    <Section label="Дашборд">
      <DashboardPage
        auth={auth}
        showSums={activeAccount?.financialAccess !== false}
        useServiceRequest={useServiceRequest}
        roleCustomer={activeAccount?.isRegisteredUser || activeAccount?.roleCustomer !== false}
        roleSender={activeAccount?.roleSender !== false}
        roleReceiver={activeAccount?.roleReceiver !== false}
        saasDashboardMotion={profileSaasShellActive}
        onOpenCargo={navigation.openCargoInPlace}
        onOpenInvoice={navigation.openInvoiceInPlace}
        onOpenDocumentsEdo={documentsOpener('ЭДО')}
        onOpenDocumentsInvoices={documentsOpener('Счета')}
      />
    </Section>
  );
}

function ExpensesSection({ profileSaasShellActive }: SectionRouterProps) {
  const { auth, activeAccount } = useAuth();
  const { setActiveTab } = useAppShell();
  if (!auth) return null;
  // The name is empty with accessAllInns, else the account's customer; an empty or missing
  // customer ends in the general wording.
  return (
    <Section label="Заявки на расходы">
      <ExpenseRequestsPage
        auth={auth}
        // A customer whose shipments somebody looks at is no department.
        departmentName={activeAccount?.accessAllInns ? '' : activeAccount?.customer || 'Моё подразделение'}
        saasAnalyticsShell={profileSaasShellActive}
        onBack={() => setActiveTab('profile')}
      />
    </Section>
  );
}

function MarketplaceSection({ profileSaasShellActive }: SectionRouterProps) {
  const { auth, activeAccount } = useAuth();
  // Either right is enough for uploading, but it must be exactly true; an account without
  // permissions can only look.
  const rights = activeAccount?.permissions;
  if (!auth) return null;
  return (
    <Section label="Wildberries">
      <WildberriesPage
        auth={auth}
        canUpload={rights?.cms_access === true || rights?.wb_admin === true}
        saasAnalyticsShell={profileSaasShellActive}
      />
    </Section>
  );
}
