import {
  type Icon,
  IconBell,
  IconBuilding,
  IconCalculator,
  IconCalendarDollar,
  IconCalendarTime,
  IconChartLine,
  IconContract,
  IconFerry,
  IconFileCheck,
  IconFileText,
  IconFlask,
  IconHeartbeat,
  IconHierarchy2,
  IconHistory,
  IconIdBadge2,
  IconLayoutDashboard,
  IconListDetails,
  IconMail,
  IconMapPin,
  IconMessageReport,
  IconReceipt,
  IconRoute,
  IconShieldLock,
  IconTable,
  IconTag,
  IconTruck,
  IconUsers,
  IconWorldSearch,
} from '@tabler/icons-react';
import { type DrawSection, lazySandbox, lazySection, type SectionHost } from './lazySection';

export type AdminTabRow = 'top' | 'directories' | 'journals';

interface AdminTab {
  seenBy: 'everybody' | 'superadmins';
  button?: {
    row: AdminTabRow;
    label: string;
    Icon: Icon;
    /** When it is lit; without one the colour of all. */
    colour?: string;
  };
  section?: DrawSection;
}

/** Everything that a tab is. Its id is what the address says, and the buttons of a row stand in this order. */
const TABS = {
  media: {
    seenBy: 'everybody',
    button: { row: 'top', label: 'SEO / AEO / GEO', Icon: IconWorldSearch },
    section: lazySection(async () => (await import('./sections/media/MediaSection')).MediaSection),
  },
  payment_calendar: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Платёжный календарь', Icon: IconCalendarDollar },
    section: lazySection(
      async () => (await import('./sections/paymentTerms/PaymentCalendarSection')).PaymentCalendarSection,
    ),
  },
  work_schedule: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'График работы', Icon: IconCalendarTime },
    section: lazySection(
      async () => (await import('./sections/workSchedules/WorkScheduleSection')).WorkScheduleSection,
    ),
  },
  timesheet: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Табель учета рабочего времени', Icon: IconTable },
    section: lazySection(
      async () => (await import('./sections/timesheet/TimesheetSection')).TimesheetSection,
      ({ employeeDir }) => ({ employeeDir }),
    ),
  },
  expense_requests: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Заявки на расходы', Icon: IconReceipt },
    section: lazySection(
      async () => (await import('./sections/expenses/ExpenseRequestsView')).StandaloneExpenseRequestsView,
      pickForExpenses,
    ),
  },
  accounting: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Бухгалтерия', Icon: IconCalculator, colour: 'var(--q-tab-accounting)' },
    section: lazySection(
      async () => (await import('./sections/accounting/AccountingSection')).AccountingSection,
      (host) => ({
        ...pickForExpenses(host),
        accountingSubsection: host.accountingSubsection,
        setAccountingSubsection: host.setAccountingSubsection,
      }),
    ),
  },
  // Opens the accounting, where the claims lie.
  claims: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Претензии', Icon: IconMessageReport },
  },
  dashboards: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Дашборды', Icon: IconLayoutDashboard },
    section: lazySection(
      async () => (await import('./sections/dashboards/AdminDashboardsSection')).AdminDashboardsSection,
    ),
  },
  pnl: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'PNL', Icon: IconChartLine, colour: 'var(--q-tab-pnl)' },
    section: lazySection(
      async () => (await import('./sections/pnl/PnlWorkspace')).PnlWorkspace,
      ({ expensePrefill }) => ({
        initialView: expensePrefill ? 'ref-expenses' : 'dashboard',
        expenseCategoryPrefill: expensePrefill,
      }),
    ),
  },
  push_notifications: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Push-уведомления', Icon: IconBell },
    section: lazySection(
      async () => (await import('./sections/push/PushNotificationsSection')).PushNotificationsSection,
    ),
  },
  pickup_dispatch: {
    seenBy: 'superadmins',
    button: { row: 'top', label: 'Диспетчеризация', Icon: IconRoute },
    section: lazySection(
      async () => (await import('./sections/pickupDispatch/PickupDispatchSection')).PickupDispatchSection,
    ),
  },
  quarn_sandbox: {
    seenBy: 'everybody',
    button: { row: 'top', label: 'Песочница', Icon: IconFlask },
    section: lazySandbox(
      'Нет данных сессии для песочницы. Выйдите из CMS и войдите снова.',
      async () => (await import('./sections/sandbox/ProxySandboxSection')).ProxySandboxSection,
    ),
  },
  quarn_summary: {
    seenBy: 'everybody',
    button: { row: 'top', label: 'Отчёт', Icon: IconMail },
    section: lazySandbox(
      'Нет данных сессии для отчёта. Выйдите из CMS и войдите снова.',
      async () => (await import('./sections/summary/SummaryMailingSection')).SummaryMailingSection,
    ),
  },
  users: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник пользователей', Icon: IconUsers },
    section: lazySection(
      async () => (await import('./sections/users/UsersSection')).UsersSection,
      ({ users, presets }) => ({
        ...users,
        permissionPresets: presets.presets,
        presetsError: presets.error,
        fetchPresets: presets.reload,
      }),
    ),
  },
  customers: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник заказчиков', Icon: IconBuilding },
    section: lazySection(
      async () => (await import('./sections/customers/CustomersSection')).CustomersSection,
      ({ users }) => ({ users: users.users, usersKnown: users.usersKnown, onUsersRefresh: users.fetchUsers }),
    ),
  },
  suppliers: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник поставщиков', Icon: IconTruck },
    section: lazySection(async () => (await import('./sections/directories/SuppliersDirectory')).SuppliersDirectory),
  },
  employee_directory: {
    seenBy: 'superadmins',
    button: { row: 'directories', label: 'Справочник сотрудников', Icon: IconIdBadge2 },
    section: lazySection(
      async () => (await import('./sections/staff/EmployeeDirectorySection')).EmployeeDirectorySection,
      ({ employeeDir }) => ({ employeeDir }),
    ),
  },
  subdivisions: {
    seenBy: 'superadmins',
    button: { row: 'directories', label: 'Справочник подразделений', Icon: IconHierarchy2 },
    section: lazySection(
      async () => (await import('./sections/subdivisions/SubdivisionsDirectory')).SubdivisionsDirectory,
    ),
  },
  tariffs: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник Тарифы', Icon: IconTag },
    section: lazySection(async () => (await import('./sections/directories/TariffsDirectory')).TariffsDirectory),
  },
  sverki: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник Акты сверок', Icon: IconFileCheck },
    section: lazySection(
      async () => (await import('./sections/directories/ReconciliationActsDirectory')).ReconciliationActsDirectory,
    ),
  },
  dogovors: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник Договоры', Icon: IconContract },
    section: lazySection(async () => (await import('./sections/directories/ContractsDirectory')).ContractsDirectory),
  },
  ferries: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник паромов', Icon: IconFerry },
    section: lazySection(async () => (await import('./sections/ferries/FerriesDirectory')).FerriesDirectory),
  },
  quarn_calculator: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Калькулятор QUARN', Icon: IconCalculator },
    section: lazySection(
      async () => (await import('./sections/calculatorTariffs/CalculatorTariffsSection')).CalculatorTariffsSection,
    ),
  },
  pvz: {
    seenBy: 'everybody',
    button: { row: 'directories', label: 'Справочник ПВЗ', Icon: IconMapPin },
    section: lazySection(
      async () => (await import('./sections/directories/PickupPointsDirectory')).PickupPointsDirectory,
    ),
  },
  presets: {
    seenBy: 'superadmins',
    button: { row: 'directories', label: 'Пресеты ролей', Icon: IconShieldLock },
    section: lazySection(
      async () => (await import('./sections/presets/PresetsSection')).PresetsSection,
      ({ presets }) => ({
        permissionPresets: presets.presets,
        presetsLoading: presets.loading,
        presetsError: presets.error,
        fetchPresets: presets.reload,
      }),
    ),
  },
  audit: {
    seenBy: 'everybody',
    button: { row: 'journals', label: 'Журнал', Icon: IconHistory },
    section: lazySection(async () => (await import('./sections/journals/AuditLogSection')).AuditLogSection),
  },
  logs: {
    seenBy: 'everybody',
    button: { row: 'journals', label: 'Журнал логов', Icon: IconListDetails },
    section: lazySection(
      async () => (await import('./sections/journals/RequestErrorLogSection')).RequestErrorLogSection,
    ),
  },
  integrations: {
    seenBy: 'everybody',
    button: { row: 'journals', label: 'Здоровье интеграций', Icon: IconHeartbeat },
    section: lazySection(async () => (await import('./sections/integrations/IntegrationsSection')).IntegrationsSection),
  },
  legal: {
    seenBy: 'everybody',
    button: { row: 'journals', label: 'Оферта и согласие', Icon: IconFileText },
    section: lazySection(async () => (await import('./sections/legal/LegalDocumentsSection')).LegalDocumentsSection),
  },
  // An address may name it, though it shows nothing.
  templates: { seenBy: 'everybody' },
} satisfies Record<string, AdminTab>;

export type AdminTabId = keyof typeof TABS;
export const ADMIN_TABS: Readonly<Record<AdminTabId, AdminTab>> = TABS;
export const ADMIN_TAB_IDS = Object.keys(TABS) as AdminTabId[];

export function maySeeTab(tab: AdminTabId, isSuperAdmin: boolean): boolean {
  return isSuperAdmin || ADMIN_TABS[tab].seenBy === 'everybody';
}

/** The expenses stand on a tab of their own and among the accountants' work. */
function pickForExpenses({ employeeDir, setExpensePrefill, setTab }: SectionHost) {
  return { employeeDir, onPnlPrefill: setExpensePrefill, onNavigateToPnl: () => setTab('pnl') };
}
