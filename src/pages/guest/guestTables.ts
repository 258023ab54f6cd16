/*
 * Keeps the fixed content of the guest pages as data: picture addresses, quick action tiles,
 * benefits, footer links and install steps. The tiles take their pictures from the image table, so
 * that table has to be defined before them. Tiles and footer links name their target by a key
 * instead of holding a function, which lets them live outside any component. A small helper turns
 * a written phone number into one for a dial link.
 */
import { type Icon, IconFileText, IconRoute, IconShieldCheck } from '@tabler/icons-react';

/**
 * The leading slash keeps the address independent of the page it is used on: 'hero.svg' becomes
 * '/guest/generated/hero.svg' on nested paths too.
 */
const picture = (file: string) => `/guest/generated/${file}`;

/** Drawn by the scripts in build/art. The rendered scenes measure `SCENE_SIZE`. */
export const GUEST_IMAGES = {
  hero: picture('hero.svg'),
  atmosphere: picture('atmosphere.webp'),
  aboutVisual: picture('about.webp'),
  warehousesVisual: picture('warehouses.webp'),
  appVisual: picture('app.webp'),
  faqVisual: picture('faq.webp'),
  iconCalculator: picture('icon-calculator.svg'),
  iconFaq: picture('icon-faq.svg'),
  iconApp: picture('icon-app.svg'),
  iconWarehouse: picture('icon-warehouse.svg'),
  iconAbout: picture('icon-about.svg'),
} as const;

export const SCENE_SIZE = { width: 1440, height: 900 } as const;

export type QuickActionKey = 'calculator' | 'blog' | 'faq' | 'about' | 'warehouses' | 'app';

export interface QuickAction {
  /**
   * Separate from `action`: the calculator tile has the id 'calc' and the action 'calculator'.
   */
  id: string;
  label: string;
  hint: string;
  image: string;
  action: QuickActionKey;
}

export const GUEST_QUICK_ACTIONS: readonly QuickAction[] = [
  {
    id: 'calc',
    label: 'Калькулятор',
    hint: 'Предварительный расчёт',
    image: GUEST_IMAGES.iconCalculator,
    action: 'calculator',
  },
  { id: 'blog', label: 'Блог', hint: 'Статьи о перевозках', image: GUEST_IMAGES.iconAbout, action: 'blog' },
  { id: 'faq', label: 'FAQ', hint: 'Короткие ответы', image: GUEST_IMAGES.iconFaq, action: 'faq' },
  { id: 'about', label: 'О компании', hint: 'Кто такой QUARN', image: GUEST_IMAGES.iconAbout, action: 'about' },
  {
    id: 'warehouses',
    label: 'Склады',
    hint: 'Москва и Калининград',
    image: GUEST_IMAGES.iconWarehouse,
    action: 'warehouses',
  },
];

/**
 * `icon` holds the component itself, not a rendered element, so size and stroke are left to
 * whoever renders it.
 */
export const GUEST_BENEFITS: readonly { icon: Icon; title: string; text: string }[] = [
  { icon: IconShieldCheck, title: 'ЭДО и документы', text: 'Счета, УПД и закрывающие — в личном кабинете' },
  { icon: IconRoute, title: '9 этапов отслеживания', text: 'Статусы перевозки совпадают с карточкой груза' },
  { icon: IconFileText, title: 'API и интеграции', text: 'Подключение к учётным системам клиента' },
];

/** The ways on that every page with a footer is given. */
export interface GuestFooterNavigation {
  onAbout: () => void;
  onWarehouses: () => void;
  onFaq: () => void;
  onApp: () => void;
  onCalculator: () => void;
  onLogin: () => void;
}

/**
 * `onClick` is the name of a handler in GuestFooterNavigation. Renaming a handler there without
 * changing this table fails to compile.
 */
export const GUEST_FOOTER_LINKS: readonly { label: string; onClick: keyof GuestFooterNavigation }[] = [
  { label: 'О компании', onClick: 'onAbout' },
  { label: 'Склады QUARN', onClick: 'onWarehouses' },
  { label: 'FAQ', onClick: 'onFaq' },
  { label: 'Калькулятор', onClick: 'onCalculator' },
  { label: 'Приложение', onClick: 'onApp' },
  { label: 'Войти в кабинет', onClick: 'onLogin' },
];

export const IOS_INSTALL_STEPS: readonly string[] = [
  'Откройте сайт QUARN в браузере Safari (не во встроенном браузере мессенджеров).',
  'Нажмите кнопку «Поделиться» — квадрат со стрелкой вверх внизу экрана.',
  'Выберите пункт «На экран «Домой»».',
  'Подтвердите добавление — иконка QUARN появится на рабочем столе iPhone или iPad.',
];

/**
 * Drops everything but digits and plus signs, then makes sure a plus comes first: '7 (12) 34-56'
 * becomes '+7123456'. The digits themselves are not changed, so the number has to be written with
 * its country code.
 */
export function normalizePhoneForTel(phone: string): string {
  const dialled = phone.replace(/[^\d+]/g, '');
  return dialled.startsWith('+') ? dialled : `+${dialled}`;
}
