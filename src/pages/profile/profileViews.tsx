/*
 * Ties the key of a profile view to its title, its component and the conditions for showing it. An
 * entry with a row can be listed by ViewRows, which takes the icon and the state text from here;
 * the state is either fixed text or a function of the account. Entries without a row, such as
 * addAccount and ais, have to be opened some other way. An entry without isOpenTo is open to
 * everybody. The Record type makes the compiler demand an entry for every key, and the staff
 * entries are spread in from their own table.
 */
import {
  IconApi,
  IconBell,
  IconBriefcase,
  IconBuildingSkyscraper,
  IconCalculator,
  IconClipboardList,
  IconHistory,
  IconInfoCircle,
  IconRefresh,
  IconShieldLock,
} from '@tabler/icons-react';
import { isNativePushEnvironment } from '@/lib/push/nativePush';
import { AddAccountView } from './AddAccountView';
import { AisView } from './AisView';
import { companiesText, twoFactorText } from './accountTexts';
import { CalcRequestsJournal } from './CalcRequestsJournal';
import { CompaniesView } from './CompaniesView';
import { AboutView, ApiView, CalculatorView } from './hostedPages';
import { NotificationsView } from './NotificationsView';
import { PushHistoryView } from './PushHistoryView';
import { isStaffHubOpenTo, StaffHubMenu } from './StaffHubMenu';
import { STAFF_VIEWS } from './staffViews';
import { TwoFactorView } from './TwoFactorView';
import { VersionView } from './VersionView';
import type { ProfileView, ProfileViewKey } from './viewTypes';

/** Every view behind the main one. */
export const PROFILE_VIEWS: Record<ProfileViewKey, ProfileView> = {
  companies: {
    title: 'Компании и роли',
    Screen: CompaniesView,
    row: { group: 'Аккаунт', icon: IconBuildingSkyscraper, state: companiesText },
  },
  addAccount: { title: 'Новый аккаунт', Screen: AddAccountView, parent: 'companies' },
  twoFactor: {
    title: 'Двухфакторная защита',
    Screen: TwoFactorView,
    row: { group: 'Аккаунт', icon: IconShieldLock, state: twoFactorText },
  },
  notifications: {
    title: 'Уведомления',
    Screen: NotificationsView,
    row: { group: 'Аккаунт', icon: IconBell, state: 'Push и e-mail по событиям' },
  },
  push: {
    title: 'История push-уведомлений',
    Screen: PushHistoryView,
    isOpenTo: isNativePushEnvironment,
    row: { group: 'Аккаунт', icon: IconHistory, state: 'Последние 50' },
  },
  calculator: {
    title: 'Расчёт доставки',
    Screen: CalculatorView,
    row: { group: 'Перевозки', icon: IconCalculator, state: 'Цена, срок и заявка на перевозку' },
  },
  calcRequests: {
    title: 'Расчёты и заявки',
    Screen: CalcRequestsJournal,
    row: { group: 'Перевозки', icon: IconClipboardList, state: 'Черновики и заявки из калькулятора' },
  },
  api: {
    title: 'API',
    Screen: ApiView,
    // Closed only by an explicit false. An account that lacks the field gives undefined !== false,
    // which is true, so the row is shown. The staff rights work the other way round and need an
    // explicit true.
    isOpenTo: ({ financialAccess }) => financialAccess !== false,
    row: { group: 'Перевозки', icon: IconApi, state: 'Ключи для ваших программ' },
  },
  quarn: {
    title: 'Для сотрудников',
    Screen: StaffHubMenu,
    isOpenTo: isStaffHubOpenTo,
    row: { group: 'Перевозки', icon: IconBriefcase, state: 'Служебные инструменты' },
  },
  ...STAFF_VIEWS,
  version: {
    title: 'Версия приложения',
    Screen: VersionView,
    row: { group: 'Приложение', icon: IconRefresh, state: 'Проверить обновление' },
  },
  about: {
    title: 'О компании',
    Screen: AboutView,
    row: { group: 'Приложение', icon: IconInfoCircle, state: 'Чем мы занимаемся и где наши склады' },
  },
  ais: { title: 'Прибытие судна', Screen: AisView },
};
