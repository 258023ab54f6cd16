/*
 * Draws the console's navigation as one or two toolbars: the top row, and below it the directories
 * or the journals while a tab of that row is open. The rows are built once from `ADMIN_TABS` when
 * the module loads and are filtered by the administrator's rank at each drawing. A press goes from
 * `TabRow` to `open`, which asks about leaving the screen before it changes the tab. The claims
 * button is special throughout, as it stands for a subsection of accounting and not for a tab to
 * be opened.
 */
import { type Icon, IconBooks, IconNotebook } from '@tabler/icons-react';
import { type CSSProperties, useEffect, useRef } from 'react';
import { mayLeaveScreen } from '@/lib/forms/unsavedWork';
import { oneTabStop } from '@/ui/filters/oneTabStop';
import { turnWheelSideways } from '@/ui/filters/turnWheelSideways';
import frame from '@/ui/frame.module.css';
import { ADMIN_TAB_IDS, ADMIN_TABS, type AdminTabId, type AdminTabRow, maySeeTab } from './adminTabs';
import styles from './console.module.css';
import type { AccountingSubsection } from './sectionTypes';

interface TabButton {
  /** What it opens. */
  tab: AdminTabId;
  label: string;
  Icon: Icon;
  colour?: string;
  /** Lit on each tab of this row, which stands below while it is. */
  opensRow?: AdminTabRow;
}

/**
 * The first two buttons lead to one tab of a lower row. `buttonsOf` can be called above its own
 * text because function declarations are hoisted.
 */
const TOP_ROW: readonly TabButton[] = [
  { tab: 'users', label: 'Справочники', Icon: IconBooks, opensRow: 'directories' },
  { tab: 'audit', label: 'Журналы', Icon: IconNotebook, opensRow: 'journals' },
  ...buttonsOf('top'),
];
const DIRECTORY_ROW = buttonsOf('directories');
const JOURNAL_ROW = buttonsOf('journals');

function buttonsOf(row: AdminTabRow): readonly TabButton[] {
  // The order of a row is that of `ADMIN_TAB_IDS`. A tab without a button, or with one in another
  // row, adds an empty array and so drops out.
  return ADMIN_TAB_IDS.flatMap((tab) => {
    const { button } = ADMIN_TABS[tab];
    return button?.row === row ? [{ tab, ...button }] : [];
  });
}

interface AdminTabBarProps {
  tab: AdminTabId;
  setTab: (tab: AdminTabId) => void;
  isSuperAdmin: boolean;
  accountingSubsection: AccountingSubsection;
  setAccountingSubsection: (subsection: AccountingSubsection) => void;
}

export function AdminTabBar(props: AdminTabBarProps) {
  const { tab, setTab, isSuperAdmin, accountingSubsection, setAccountingSubsection } = props;

  // Undefined for a tab without a button; then no lower row is drawn.
  const openRow = ADMIN_TABS[tab].button?.row;
  // Several buttons can be lit at once. With accounting open at its claims, both the claims button
  // and a button of accounting itself are lit.
  const isLit = ({ tab: own, opensRow }: TabButton) => {
    if (own === 'claims') return tab === 'accounting' && accountingSubsection === 'claims';
    return opensRow ? opensRow === openRow : own === tab;
  };
  const open = (own: AdminTabId) => {
    const next = own === 'claims' ? 'accounting' : own;
    // The question is asked only when the tab really changes. Pressing claims while accounting is
    // open compares accounting with accounting and goes straight on to the subsection.
    if (next !== tab && !mayLeaveScreen()) return;
    if (own === 'claims') setAccountingSubsection('claims');
    setTab(next);
  };
  const drawRow = (label: string, buttons: readonly TabButton[]) => (
    <TabRow
      label={label}
      buttons={buttons.filter((button) => maySeeTab(button.tab, isSuperAdmin))}
      isLit={isLit}
      onOpen={open}
    />
  );

  return (
    <nav className={styles.tabs} aria-label="Разделы консоли">
      <div className={frame.frame}>
        {drawRow('Разделы', TOP_ROW)}
        {openRow === 'directories' && drawRow('Справочники', DIRECTORY_ROW)}
        {openRow === 'journals' && drawRow('Журналы', JOURNAL_ROW)}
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
  // Where several buttons of a row are lit, scrolling follows the one furthest along.
  const lastLit = lit.at(-1);

  // Both helpers work on the element itself and return the function that undoes them, so both have
  // to be called when the row goes.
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
    // `nearest` avoids needless vertical movement, while `center` shows the neighbours of the lit
    // button too.
    if (lastLit)
      row.current?.querySelector(`[data-tab="${lastLit}"]`)?.scrollIntoView({ block: 'nearest', inline: 'center' });
  }, [lastLit, buttons.length]);

  // `data-tab` is what the scrolling effect searches by. `|| undefined` leaves `aria-current` out
  // of buttons that are not lit.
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
  // Undefined sets no inline style, so an unlit button looks as its class says.
  return active ? { background: colour, color: 'var(--q-on-brand)' } : undefined;
}
