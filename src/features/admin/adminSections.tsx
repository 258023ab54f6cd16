/*
 * Ties each tab to the function that draws its section from the shell. The sections load lazily,
 * so opening the console does not fetch them all, and each function picks from the shell only the
 * props that its section takes. State that several sections use, such as users, presets and the
 * staff directory, comes from the shell and is handed to each of them. The import of the tab ids
 * is for types alone and leaves no dependency on that module at run time.
 */
import type { ReactNode } from 'react';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { AdminTabId } from './adminTabs';
import styles from './console.module.css';
import type { AdminShell } from './useAdminShell';

// Each section is a bundle of its own, and this file alone knows them all.

const UsersSection = lazyWithChunkReload(async () => (await import('./sections/users/UsersSection')).UsersSection);
/**
 * The loader gives the component itself, taken from a named export, where React's own `lazy`
 * expects a module with a default one. The path has to stay a literal in each call, since bundlers
 * split code by the imports they can read; a shared helper with a computed path would lose that.
 */
const CustomersSection = lazyWithChunkReload(
  async () => (await import('./sections/customers/CustomersSection')).CustomersSection,
);
const SuppliersDirectory = lazyWithChunkReload(
  async () => (await import('./sections/directories/SuppliersDirectory')).SuppliersDirectory,
);
const TariffsDirectory = lazyWithChunkReload(
  async () => (await import('./sections/directories/TariffsDirectory')).TariffsDirectory,
);
const ReconciliationActsDirectory = lazyWithChunkReload(
  async () => (await import('./sections/directories/ReconciliationActsDirectory')).ReconciliationActsDirectory,
);
const ContractsDirectory = lazyWithChunkReload(
  async () => (await import('./sections/directories/ContractsDirectory')).ContractsDirectory,
);
const FerriesDirectory = lazyWithChunkReload(
  async () => (await import('./sections/ferries/FerriesDirectory')).FerriesDirectory,
);
const CalculatorTariffsSection = lazyWithChunkReload(
  async () => (await import('./sections/calculatorTariffs/CalculatorTariffsSection')).CalculatorTariffsSection,
);
const PickupPointsDirectory = lazyWithChunkReload(
  async () => (await import('./sections/directories/PickupPointsDirectory')).PickupPointsDirectory,
);
const AuditLogSection = lazyWithChunkReload(
  async () => (await import('./sections/journals/AuditLogSection')).AuditLogSection,
);
const RequestErrorLogSection = lazyWithChunkReload(
  async () => (await import('./sections/journals/RequestErrorLogSection')).RequestErrorLogSection,
);
const IntegrationsSection = lazyWithChunkReload(
  async () => (await import('./sections/integrations/IntegrationsSection')).IntegrationsSection,
);
const LegalDocumentsSection = lazyWithChunkReload(
  async () => (await import('./sections/legal/LegalDocumentsSection')).LegalDocumentsSection,
);
const EmployeeDirectorySection = lazyWithChunkReload(
  async () => (await import('./sections/staff/EmployeeDirectorySection')).EmployeeDirectorySection,
);
const SubdivisionsDirectory = lazyWithChunkReload(
  async () => (await import('./sections/subdivisions/SubdivisionsDirectory')).SubdivisionsDirectory,
);
const PresetsSection = lazyWithChunkReload(
  async () => (await import('./sections/presets/PresetsSection')).PresetsSection,
);
const PaymentCalendarSection = lazyWithChunkReload(
  async () => (await import('./sections/paymentTerms/PaymentCalendarSection')).PaymentCalendarSection,
);
const WorkScheduleSection = lazyWithChunkReload(
  async () => (await import('./sections/workSchedules/WorkScheduleSection')).WorkScheduleSection,
);
const TimesheetSection = lazyWithChunkReload(
  async () => (await import('./sections/timesheet/TimesheetSection')).TimesheetSection,
);
/**
 * This export is the variant for a tab of its own; `AccountingSection` below receives the same
 * expense props.
 */
const StandaloneExpenseRequestsView = lazyWithChunkReload(
  async () => (await import('./sections/expenses/ExpenseRequestsView')).StandaloneExpenseRequestsView,
);
const AccountingSection = lazyWithChunkReload(
  async () => (await import('./sections/accounting/AccountingSection')).AccountingSection,
);
const AdminDashboardsSection = lazyWithChunkReload(
  async () => (await import('./sections/dashboards/AdminDashboardsSection')).AdminDashboardsSection,
);
const PnlWorkspace = lazyWithChunkReload(async () => (await import('./sections/pnl/PnlWorkspace')).PnlWorkspace);
const ProxySandboxSection = lazyWithChunkReload(
  async () => (await import('./sections/sandbox/ProxySandboxSection')).ProxySandboxSection,
);
const SummaryMailingSection = lazyWithChunkReload(
  async () => (await import('./sections/summary/SummaryMailingSection')).SummaryMailingSection,
);
const PushNotificationsSection = lazyWithChunkReload(
  async () => (await import('./sections/push/PushNotificationsSection')).PushNotificationsSection,
);
const MediaSection = lazyWithChunkReload(async () => (await import('./sections/media/MediaSection')).MediaSection);
const PickupDispatchSection = lazyWithChunkReload(
  async () => (await import('./sections/pickupDispatch/PickupDispatchSection')).PickupDispatchSection,
);

/** What each tab shows; null where it has nothing of its own. */
export const ADMIN_SECTIONS: Record<AdminTabId, ((shell: AdminShell) => ReactNode) | null> = {
  // The record's type demands an entry for each tab id, so a new tab does not compile without a
  // section or null. `users` is spread first, so the props named after it win over any of the same
  // name.
  users: ({ adminToken, isSuperAdmin, onError, presets, users }) => (
    <UsersSection
      {...users}
      adminToken={adminToken}
      isSuperAdmin={isSuperAdmin}
      onError={onError}
      permissionPresets={presets.presets}
      presetsError={presets.error}
      fetchPresets={presets.reload}
    />
  ),
  templates: null,
  // Works on the same user list as the users tab, and its refresh is the shell's own `fetchUsers`,
  // so both tabs see the result.
  customers: ({ adminToken, isSuperAdmin, onError, users }) => (
    <CustomersSection
      adminToken={adminToken}
      isSuperAdmin={isSuperAdmin}
      users={users.users}
      usersKnown={users.usersKnown}
      onUsersRefresh={users.fetchUsers}
      onError={onError}
    />
  ),
  suppliers: ({ adminToken, isSuperAdmin }) => (
    <SuppliersDirectory adminToken={adminToken} isSuperAdmin={isSuperAdmin} />
  ),
  // Sections that get no `onError` are handed no way to the error strip of the page.
  tariffs: ({ adminToken }) => <TariffsDirectory adminToken={adminToken} />,
  sverki: ({ adminToken }) => <ReconciliationActsDirectory adminToken={adminToken} />,
  dogovors: ({ adminToken }) => <ContractsDirectory adminToken={adminToken} />,
  // What is passed to `onError` appears in the strip above the section, and null removes it.
  ferries: ({ adminToken, onError }) => <FerriesDirectory adminToken={adminToken} onError={onError} />,
  quarn_calculator: ({ adminToken }) => <CalculatorTariffsSection adminToken={adminToken} />,
  pvz: ({ adminToken }) => <PickupPointsDirectory adminToken={adminToken} />,
  audit: ({ adminToken }) => <AuditLogSection adminToken={adminToken} />,
  logs: ({ adminToken }) => <RequestErrorLogSection adminToken={adminToken} />,
  integrations: ({ adminToken }) => <IntegrationsSection adminToken={adminToken} />,
  legal: ({ adminToken }) => <LegalDocumentsSection adminToken={adminToken} />,
  // The shell's `employeeDir` also goes to the timesheet and to the expenses. Sections are mounted
  // anew on each change of tab, so what they share has to live above them.
  employee_directory: ({ adminToken, onError, employeeDir }) => (
    <EmployeeDirectorySection adminToken={adminToken} onError={onError} employeeDir={employeeDir} />
  ),
  // The wrapper only adds the console's inner layout, which the other sections are not given here.
  subdivisions: ({ adminToken }) => (
    <div className={styles.inner}>
      <SubdivisionsDirectory adminToken={adminToken} />
    </div>
  ),
  // The same presets that the users section receives: a `reload` from either tab goes through the
  // one shell object, so the two cannot hold different lists from it.
  presets: ({ adminToken, isSuperAdmin, onError, presets }) => (
    <PresetsSection
      adminToken={adminToken}
      isSuperAdmin={isSuperAdmin}
      permissionPresets={presets.presets}
      presetsLoading={presets.loading}
      presetsError={presets.error}
      fetchPresets={presets.reload}
      onError={onError}
    />
  ),
  payment_calendar: ({ adminToken, onError }) => <PaymentCalendarSection adminToken={adminToken} onError={onError} />,
  work_schedule: ({ adminToken, onError }) => <WorkScheduleSection adminToken={adminToken} onError={onError} />,
  // Besides errors, the timesheet can end the session itself through `onLogout`.
  timesheet: ({ adminToken, isSuperAdmin, onLogout, onError, employeeDir }) => (
    <TimesheetSection
      adminToken={adminToken}
      isSuperAdmin={isSuperAdmin}
      onLogout={onLogout}
      onError={onError}
      employeeDir={employeeDir}
    />
  ),
  expense_requests: (shell) => <StandaloneExpenseRequestsView {...expenseProps(shell)} />,
  // The subsection is kept in the shell because the tab bar sets it as well: its claims button
  // opens this tab at the claims. That is why the claims tab has null for a section of its own.
  accounting: (shell) => (
    <AccountingSection
      {...expenseProps(shell)}
      accountingSubsection={shell.accountingSubsection}
      setAccountingSubsection={shell.setAccountingSubsection}
    />
  ),
  claims: null,
  dashboards: ({ adminToken }) => <AdminDashboardsSection adminToken={adminToken} />,
  // A prefill left by the expenses makes the workspace start at `ref-expenses` with that category;
  // without one it starts at the dashboard. As the section mounts anew when its tab opens, the
  // choice is made again on each visit.
  pnl: ({ adminToken, expensePrefill }) => (
    <PnlWorkspace
      adminToken={adminToken}
      initialView={expensePrefill ? 'ref-expenses' : 'dashboard'}
      expenseCategoryPrefill={expensePrefill}
    />
  ),
  // The sandbox works with an account and not with the token, so a console without one shows the
  // hint in its place. Going back means opening the users tab.
  quarn_sandbox: ({ sandboxAccount, setTab }) =>
    sandboxAccount ? (
      <ProxySandboxSection activeAccount={sandboxAccount} onBack={() => setTab('users')} />
    ) : (
      <p className={styles.hint}>Нет данных сессии для песочницы. Выйдите из CMS и войдите снова.</p>
    ),
  // Depends on the account in the same way as the sandbox, so a change to that condition probably
  // concerns both.
  quarn_summary: ({ sandboxAccount, setTab }) =>
    sandboxAccount ? (
      <SummaryMailingSection activeAccount={sandboxAccount} onBack={() => setTab('users')} />
    ) : (
      <p className={styles.hint}>Нет данных сессии для отчёта. Выйдите из CMS и войдите снова.</p>
    ),
  push_notifications: ({ adminToken, onError }) => (
    <PushNotificationsSection adminToken={adminToken} onError={onError} />
  ),
  media: ({ adminToken }) => <MediaSection adminToken={adminToken} />,
  pickup_dispatch: ({ adminToken }) => <PickupDispatchSection adminToken={adminToken} />,
};

/** The expenses stand on a tab of their own and among the accountants' work. */
function expenseProps({ adminToken, isSuperAdmin, onError, employeeDir, setExpensePrefill, setTab }: AdminShell) {
  // Both callers spread this object, so a prop added here reaches the two views together.
  return {
    adminToken,
    isSuperAdmin,
    onError,
    employeeDir,
    onPnlPrefill: setExpensePrefill,
    // Only changes the tab. The category travels separately through `onPnlPrefill`, and has to be
    // set by the time the workspace mounts for its first view to follow it.
    onNavigateToPnl: () => setTab('pnl'),
  };
}
