import {
  type Icon,
  IconBell,
  IconBooks,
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
  IconNotebook,
  IconReceipt,
  IconRoute,
  IconShieldLock,
  IconTable,
  IconTag,
  IconTruck,
  IconUsers,
  IconWorldSearch,
} from '@tabler/icons-react';
import { type CSSProperties, useEffect, useRef } from 'react';
import { oneTabStop } from '@/ui/filters/oneTabStop';
import { turnWheelSideways } from '@/ui/filters/turnWheelSideways';
import frame from '@/ui/frame.module.css';
import { type AdminTabId, DIRECTORY_TABS, JOURNAL_TABS, SUPERADMIN_TABS } from './adminTabs';
import styles from './console.module.css';
import type { AccountingSubsection } from './sectionTypes';

interface TabButton {
  /** What it opens. */
  tab: AdminTabId;
  label: string;
  Icon: Icon;
  /** Lit on each of these tabs, not on its own alone. */
  group?: ReadonlySet<AdminTabId>;
  colour?: string;
}

const TOP_ROW: readonly TabButton[] = [
  { tab: 'users', label: 'Справочники', Icon: IconBooks, group: DIRECTORY_TABS },
  { tab: 'audit', label: 'Журналы', Icon: IconNotebook, group: JOURNAL_TABS },
  { tab: 'media', label: 'SEO / AEO / GEO', Icon: IconWorldSearch },
  { tab: 'payment_calendar', label: 'Платёжный календарь', Icon: IconCalendarDollar },
  { tab: 'work_schedule', label: 'График работы', Icon: IconCalendarTime },
  { tab: 'timesheet', label: 'Табель учета рабочего времени', Icon: IconTable },
  { tab: 'expense_requests', label: 'Заявки на расходы', Icon: IconReceipt },
  { tab: 'accounting', label: 'Бухгалтерия', Icon: IconCalculator, colour: 'var(--q-tab-accounting)' },
  { tab: 'claims', label: 'Претензии', Icon: IconMessageReport },
  { tab: 'dashboards', label: 'Дашборды', Icon: IconLayoutDashboard },
  { tab: 'pnl', label: 'PNL', Icon: IconChartLine, colour: 'var(--q-tab-pnl)' },
  { tab: 'push_notifications', label: 'Push-уведомления', Icon: IconBell },
  { tab: 'pickup_dispatch', label: 'Диспетчеризация', Icon: IconRoute },
  { tab: 'quarn_sandbox', label: 'Песочница', Icon: IconFlask },
  { tab: 'quarn_summary', label: 'Отчёт', Icon: IconMail },
];

const DIRECTORY_ROW: readonly TabButton[] = [
  { tab: 'users', label: 'Справочник пользователей', Icon: IconUsers },
  { tab: 'customers', label: 'Справочник заказчиков', Icon: IconBuilding },
  { tab: 'suppliers', label: 'Справочник поставщиков', Icon: IconTruck },
  { tab: 'employee_directory', label: 'Справочник сотрудников', Icon: IconIdBadge2 },
  { tab: 'subdivisions', label: 'Справочник подразделений', Icon: IconHierarchy2 },
  { tab: 'tariffs', label: 'Справочник Тарифы', Icon: IconTag },
  { tab: 'sverki', label: 'Справочник Акты сверок', Icon: IconFileCheck },
  { tab: 'dogovors', label: 'Справочник Договоры', Icon: IconContract },
  { tab: 'ferries', label: 'Справочник паромов', Icon: IconFerry },
  { tab: 'quarn_calculator', label: 'Калькулятор QUARN', Icon: IconCalculator },
  { tab: 'pvz', label: 'Справочник ПВЗ', Icon: IconMapPin },
  { tab: 'presets', label: 'Пресеты ролей', Icon: IconShieldLock },
];

const JOURNAL_ROW: readonly TabButton[] = [
  { tab: 'audit', label: 'Журнал', Icon: IconHistory },
  { tab: 'logs', label: 'Журнал логов', Icon: IconListDetails },
  { tab: 'integrations', label: 'Здоровье интеграций', Icon: IconHeartbeat },
  { tab: 'legal', label: 'Оферта и согласие', Icon: IconFileText },
];

interface AdminTabBarProps {
  tab: AdminTabId;
  setTab: (tab: AdminTabId) => void;
  isSuperAdmin: boolean;
  accountingSubsection: AccountingSubsection;
  setAccountingSubsection: (subsection: AccountingSubsection) => void;
}

export function AdminTabBar(props: AdminTabBarProps) {
  const { tab, setTab, isSuperAdmin, accountingSubsection, setAccountingSubsection } = props;

  const isLit = ({ tab: own, group }: TabButton) => {
    if (own === 'claims') return tab === 'accounting' && accountingSubsection === 'claims';
    return group ? group.has(tab) : own === tab;
  };
  const open = (own: AdminTabId) => {
    if (own === 'claims') setAccountingSubsection('claims');
    setTab(own === 'claims' ? 'accounting' : own);
  };
  const drawRow = (label: string, buttons: readonly TabButton[]) => (
    <TabRow
      label={label}
      buttons={buttons.filter((button) => isSuperAdmin || !SUPERADMIN_TABS.has(button.tab))}
      isLit={isLit}
      onOpen={open}
    />
  );

  return (
    <nav className={styles.tabs} aria-label="Разделы консоли">
      <div className={frame.frame}>
        {drawRow('Разделы', TOP_ROW)}
        {DIRECTORY_TABS.has(tab) && drawRow('Справочники', DIRECTORY_ROW)}
        {JOURNAL_TABS.has(tab) && drawRow('Журналы', JOURNAL_ROW)}
      </div>
    </nav>
  );
}

interface TabRowProps {
  label: string;
  buttons: readonly TabButton[];
  isLit: (button: TabButton) => boolean;
  onOpen: (tab: AdminTabId) => void;
}

/** Arrow keys move between the buttons of a row. Where there is little room it scrolls sideways. */
function TabRow({ label, buttons, isLit, onOpen }: TabRowProps) {
  const row = useRef<HTMLDivElement>(null);
  const lit = buttons.filter(isLit).map(({ tab }) => tab);
  const lastLit = lit.at(-1);

  useEffect(() => {
    if (!row.current) return;
    const stopWheel = turnWheelSideways(row.current);
    const stopKeys = oneTabStop(row.current);
    return () => {
      stopWheel();
      stopKeys();
    };
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: more tabs come with the administrator's rank, and move the lit one
  useEffect(() => {
    if (lastLit)
      row.current?.querySelector(`[data-tab="${lastLit}"]`)?.scrollIntoView({ block: 'nearest', inline: 'center' });
  }, [lastLit, buttons.length]);

  return (
    <div ref={row} role="toolbar" aria-label={label} className={styles.row}>
      {buttons.map(({ tab, label: text, Icon, colour }) => (
        <button
          key={tab}
          type="button"
          data-tab={tab}
          aria-current={lit.includes(tab) || undefined}
          className={styles.tab}
          style={adminTabButtonStyle(lit.includes(tab), colour)}
          onClick={() => onOpen(tab)}
        >
          <Icon size={16} stroke={2} aria-hidden="true" />
          {text}
        </button>
      ))}
    </div>
  );
}

/** Some tabs are lit in a colour of their own. */
export function adminTabButtonStyle(active: boolean, colour = 'var(--q-accent)'): CSSProperties | undefined {
  return active ? { background: colour, color: 'var(--q-on-brand)' } : undefined;
}
