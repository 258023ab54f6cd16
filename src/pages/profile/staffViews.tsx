import { IconPackageImport, IconRoute, IconTruckLoading } from '@tabler/icons-react';
import { rightsOfUser } from '@/lib/accounts/permissionRules';
import { RETURNS_PAGE_TITLE } from '@/lib/shell/paths';
import { PickupDispatchView, PickupDriverView, ReturnsView } from './hostedPages';
import type { ProfileView, ProfileViewKey } from './viewTypes';

/** The views behind the staff hub, each with a right of its own. They stand apart, because the hub draws them and is a view too. */
export const STAFF_VIEWS = {
  pickupDispatch: {
    title: 'Диспетчеризация',
    Screen: PickupDispatchView,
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
} satisfies Partial<Record<ProfileViewKey, ProfileView>>;
