/*
 * Shows the guest navigation as a side sheet with a list of entries, a mail link and a login
 * button. The parent owns the open state: the sheet reports a wish to close, and that becomes a
 * call of `onClose`. Entries name a handler instead of holding one, and a single function closes
 * the menu and then calls the handler of that name.
 */
import {
  IconBuilding,
  IconBuildingWarehouse,
  IconCalculator,
  IconDeviceMobile,
  IconHelpCircle,
  IconLogin2,
} from '@tabler/icons-react';
import { COMPANY_EMAIL_LABEL, CONTACT_EMAIL } from '@/lib/settings';
import { isNativeAndroid } from '@/lib/version/releaseManifest';
import styles from './GuestMobileMenu.module.css';
import {
  GuestSideSheet,
  GuestSideSheetDescription,
  GuestSideSheetHeader,
  GuestSideSheetOverlay,
  GuestSideSheetPanel,
  GuestSideSheetPortal,
  GuestSideSheetTitle,
} from './GuestSideSheet';
import button from './guestButton.module.css';
import type { GuestFooterNavigation } from './guestTables';

interface GuestMobileMenuProps extends GuestFooterNavigation {
  open: boolean;
  onClose: () => void;
}

/**
 * `as const` keeps each action a literal such as 'onFaq'; widened to string, it could not index
 * the navigation props. An empty hint renders no second line.
 */
const ENTRIES = [
  { icon: IconLogin2, label: 'Войти в кабинет', hint: 'Грузы, документы, калькулятор', action: 'onLogin' },
  { icon: IconCalculator, label: 'Рассчитать перевозку', hint: 'Ориентировочная стоимость', action: 'onCalculator' },
  { icon: IconBuilding, label: 'О компании', hint: '', action: 'onAbout' },
  { icon: IconBuildingWarehouse, label: 'Склады QUARN', hint: 'Адреса, телефоны, карта', action: 'onWarehouses' },
  { icon: IconHelpCircle, label: 'FAQ', hint: 'Часто задаваемые вопросы', action: 'onFaq' },
  { icon: IconDeviceMobile, label: 'Приложение', hint: 'Android и iPhone', action: 'onApp' },
] as const;

/**
 * `open` and `onClose` are taken out first, so what remains in `navigation` is the handlers.
 */
export function GuestMobileMenu({ open, onClose, ...navigation }: GuestMobileMenuProps) {
  const choose = (action: keyof GuestFooterNavigation) => {
    // Closing comes first, so the menu has been told to close even if the handler throws.
    onClose();
    navigation[action]();
  };
  // The native Android app does not list the entry about the app, in line with the quick actions
  // on the home page. Filtering gives a new array and leaves the constant whole.
  const entries = isNativeAndroid() ? ENTRIES.filter(({ action }) => action !== 'onApp') : ENTRIES;
  // The sheet reports both directions through one callback; just false is acted on, since opening
  // is up to the parent.
  return (
    <GuestSideSheet open={open} onOpenChange={(isOpen) => !isOpen && onClose()}>
      <GuestSideSheetPortal>
        <GuestSideSheetOverlay />
        <GuestSideSheetPanel>
          <GuestSideSheetHeader>
            <GuestSideSheetTitle>Меню</GuestSideSheetTitle>
            <GuestSideSheetDescription>Навигация и быстрые действия QUARN</GuestSideSheetDescription>
          </GuestSideSheetHeader>
          <ul className={styles.entries}>
            {entries.map(({ icon: Icon, label, hint, action }) => (
              <li key={action}>
                <button type="button" className={styles.entry} onClick={() => choose(action)}>
                  <Icon size={24} stroke={1.75} aria-hidden="true" />
                  <b>{label}</b>
                  {hint && <small>{hint}</small>}
                </button>
              </li>
            ))}
          </ul>
          <div className={styles.foot}>
            <a href={`mailto:${CONTACT_EMAIL}`}>{COMPANY_EMAIL_LABEL}</a>
            <button
              type="button"
              className={button.button}
              data-look="primary"
              data-size="large"
              onClick={() => choose('onLogin')}
            >
              Войти
            </button>
          </div>
        </GuestSideSheetPanel>
      </GuestSideSheetPortal>
    </GuestSideSheet>
  );
}
