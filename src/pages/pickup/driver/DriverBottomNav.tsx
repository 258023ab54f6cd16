/*
 * Draws the driver's tab bar from one constant list and reports the pressed tab to the parent. It
 * keeps no state: the parent passes the active tab back in, and that one is marked as the current
 * page for assistive technology.
 */
import { IconHome, IconRoute, IconUserCircle } from '@tabler/icons-react';
import frame from '@/ui/frame.module.css';
import type { DriverTab } from '../pickupContext';
import styles from './DriverBottomNav.module.css';

export const DRIVER_MENU = 'Меню водителя';
/**
 * The order here is the order of the buttons on the screen.
 */
export const DRIVER_NAV_TABS: readonly { key: DriverTab; text: string; Icon: typeof IconHome }[] = [
  { key: 'home', text: 'Главная', Icon: IconHome },
  { key: 'route', text: 'Маршрут', Icon: IconRoute },
  { key: 'profile', text: 'Профиль', Icon: IconUserCircle },
];

interface DriverBottomNavProps {
  active: DriverTab;
  /**
   * Called for the tab that is already active as well.
   */
  onChange: (tab: DriverTab) => void;
}

/** Comes first for the keyboard and for screen readers, and lies under the thumb on the screen. */
export function DriverBottomNav({ active, onChange }: DriverBottomNavProps) {
  return (
    <nav className={styles.bar} aria-label={DRIVER_MENU}>
      <div className={`${frame.frame} ${styles.tabs}`}>
        {DRIVER_NAV_TABS.map(({ key, text, Icon }) => (
          <button
            key={key}
            type="button"
            className={styles.tab}
            aria-current={key === active ? 'page' : undefined}
            onClick={() => onChange(key)}
          >
            <Icon size={24} stroke={1.75} aria-hidden="true" />
            {text}
          </button>
        ))}
      </div>
    </nav>
  );
}
