/*
 * Draws the menu of P&L views and reports the pressed one to its parent, which owns the open view
 * and passes it back as value. The entry whose id equals value is marked with aria-current, and
 * the effect finds it by that mark to centre it in the row. The groups are fixed lists, drawn in
 * the order given here.
 */
import {
  type Icon,
  IconAlertTriangle,
  IconBuildingBank,
  IconCash,
  IconChartPie,
  IconCreditCard,
  IconFileAnalytics,
  IconFileUpload,
  IconLayoutDashboard,
  IconListDetails,
  IconNotebook,
  IconReceipt2,
  IconSettings,
  IconWeight,
} from '@tabler/icons-react';
import { useEffect, useRef } from 'react';
import { scrollBoxOf } from '@/ui/layers/layers';
import styles from './PnlNav.module.css';

interface PnlNavEntry {
  /**
   * Compared with value for the mark and handed to onChoose. PnlWorkspace picks the view by the
   * same string, and an id without a case there opens the dashboard, which is how 'dashboard'
   * itself works.
   */
  id: string;
  label: string;
  Icon: Icon;
}

const PNL_NAV_ANALYTICS: readonly PnlNavEntry[] = [
  { id: 'dashboard', label: 'Dashboard', Icon: IconLayoutDashboard },
  { id: 'pl', label: 'P&L отчёт', Icon: IconFileAnalytics },
  { id: 'unit-economics', label: 'Юнит-экономика', Icon: IconChartPie },
  { id: 'per-kg', label: '1 кг логистики', Icon: IconWeight },
  { id: 'alerts', label: 'Алерты', Icon: IconAlertTriangle },
];
const PNL_NAV_INCOME: readonly PnlNavEntry[] = [{ id: 'upload-sales', label: 'Доходы', Icon: IconCash }];
const PNL_NAV_EXPENSES: readonly PnlNavEntry[] = [
  { id: 'ref-expenses', label: 'Справочник расходов', Icon: IconNotebook },
  { id: 'upload-statement', label: 'Загрузка выписки', Icon: IconFileUpload },
  { id: 'upload-expenses', label: 'Расходы', Icon: IconReceipt2 },
];
const PNL_NAV_OTHER: readonly PnlNavEntry[] = [
  { id: 'credits', label: 'Кредиты', Icon: IconCreditCard },
  { id: 'operations', label: 'Операции', Icon: IconListDetails },
  { id: 'upload-bank', label: 'Загрузка выписки (банк)', Icon: IconBuildingBank },
  { id: 'settings', label: 'Настройки', Icon: IconSettings },
];

/**
 * The caption doubles as the React key, so no two groups may share one. The group with an empty
 * caption shows no heading, and screen readers get 'Аналитика' as its name instead.
 */
const GROUPS = [
  { caption: '', entries: PNL_NAV_ANALYTICS },
  { caption: 'Доходы', entries: PNL_NAV_INCOME },
  { caption: 'Расходы', entries: PNL_NAV_EXPENSES },
  { caption: 'Прочее', entries: PNL_NAV_OTHER },
];

interface PnlNavProps {
  /** The id of the open view. */
  value: string;
  onChoose: (view: string) => void;
}

/** The views by groups: beside the view, and on phones in a row above it. */
export function PnlNav({ value, onChoose }: PnlNavProps) {
  const nav = useRef<HTMLElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another view lies elsewhere in the row
  useEffect(() => {
    // A view may have no entry here, as 'ref-income' has none: then nothing is found and the row
    // stays where it was. Otherwise the middle of the entry goes to the middle of the row: with
    // offsetLeft 500, a row 300 wide and an entry 100 wide, scrollLeft becomes 500 - (300 - 100) /
    // 2 = 400. For the first entries the result may be negative, which the browser takes as 0.
    const entry = nav.current?.querySelector<HTMLElement>('[aria-current]');
    // Not `scrollIntoView`, which would move the page too.
    if (nav.current && entry)
      nav.current.scrollLeft = entry.offsetLeft - (nav.current.clientWidth - entry.offsetWidth) / 2;
  }, [value]);

  const choose = (view: string) => {
    // The scroll position belongs to the box around the views and would outlast the change, so a
    // long view left halfway down would have the next one begin there.
    scrollBoxOf(nav.current)?.scrollTo(0, 0);
    onChoose(view);
  };
  return (
    <nav ref={nav} className={styles.nav} aria-label="P&L + Unit Economics">
      <h2 className={styles.title}>P&L + Unit Economics</h2>
      {GROUPS.map(({ caption, entries }) => (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset has layout rules of its own
        <div key={caption} role="group" aria-label={caption || 'Аналитика'} className={styles.group}>
          {caption && <p className={styles.caption}>{caption}</p>}
          {entries.map(({ id, label, Icon }) => (
            <button
              key={id}
              type="button"
              className={styles.entry}
              aria-current={id === value ? 'page' : undefined}
              onClick={() => choose(id)}
            >
              <Icon size={18} stroke={1.75} aria-hidden="true" />
              {label}
            </button>
          ))}
        </div>
      ))}
    </nav>
  );
}
