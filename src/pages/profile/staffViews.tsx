/*
 * Describes the staff views: the component, the right that opens it, and its row in the staff
 * group, with the hub as parent. The rights are compared with true, so an account without the
 * right gets false and ViewRows leaves the row out. The closing satisfies checks the entries but
 * keeps their exact keys, which lets the full table spread them in and still count as complete.
 */
import {
  IconChartBar,
  IconFileAlert,
  IconPackageImport,
  IconRoute,
  IconTimeline,
  IconTruckLoading,
} from '@tabler/icons-react';
import { rightsOfUser } from '@/lib/accounts/permissionRules';
import { RETURNS_PAGE_TITLE } from '@/lib/shell/paths';
import {
  CargoTimelineView,
  DeliveredWithoutAppView,
  PickupDispatchView,
  PickupDriverView,
  ReturnsView,
  SendingsAnalysisView,
} from './hostedPages';
import type { ProfileView, ProfileViewKey } from './viewTypes';

/** The views behind the staff hub, each with a right of its own. They stand apart, because the hub draws them and is a view too. */
export const STAFF_VIEWS = {
  pickupDispatch: {
    title: 'Диспетчеризация',
    Screen: PickupDispatchView,
    // Independent of the driver right below: an account with both gets both rows.
    isOpenTo: (account) => rightsOfUser(account).dispatcher === true,
    parent: 'quarn',
    row: { group: 'Для сотрудников', icon: IconTruckLoading, state: 'Заявки на забор груза и водители' },
  },
  pickupDriver: {
    title: 'Маршруты водителей',
    Screen: PickupDriverView,
    isOpenTo: (account) => rightsOfUser(account).driver === true,
    parent: 'quarn',
    row: { group: 'Для сотрудников', icon: IconRoute, state: 'Забор груза по маршруту' },
  },
  quarnReturns: {
    title: RETURNS_PAGE_TITLE,
    Screen: ReturnsView,
    isOpenTo: (account) => rightsOfUser(account).red_returns === true,
    parent: 'quarn',
    row: { group: 'Для сотрудников', icon: IconPackageImport, state: 'Таблица возвратов' },
  },
  quarnSendingsAnalysis: {
    title: 'Анализ отправок',
    Screen: SendingsAnalysisView,
    // The three analyses hang on this same right, so they appear together. Whether they cover all
    // customers is decided later, by the service_mode right in hostAnalysis.
    isOpenTo: (account) => rightsOfUser(account).quarn === true,
    parent: 'quarn',
    row: { group: 'Для сотрудников', icon: IconChartBar, state: 'Сколько отправки в пути' },
  },
  quarnCargoTimeline: {
    title: 'Таймлайн перевозок',
    Screen: CargoTimelineView,
    isOpenTo: (account) => rightsOfUser(account).quarn === true,
    parent: 'quarn',
    row: { group: 'Для сотрудников', icon: IconTimeline, state: 'Время между этапами' },
  },
  quarnDeliveredWithoutApp: {
    title: 'Без АПП',
    Screen: DeliveredWithoutAppView,
    isOpenTo: (account) => rightsOfUser(account).quarn === true,
    parent: 'quarn',
    row: { group: 'Для сотрудников', icon: IconFileAlert, state: 'Доставлено без акта приёмки' },
  },
} satisfies Partial<Record<ProfileViewKey, ProfileView>>;
