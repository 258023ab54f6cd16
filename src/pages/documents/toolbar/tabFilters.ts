import type { DocumentSectionKey } from '@/lib/documents/documentSections';

type ToolbarFilter = 'period' | 'dateOrder' | 'customer' | 'edoStatus' | 'vehicle';

/** Where the toolbar's own filters stand; the others belong to their tabs. */
const TABS: Record<ToolbarFilter, readonly DocumentSectionKey[]> = {
  period: ['ЭДО', 'Счета', 'УПД', 'Заявки', 'Отправки', 'Претензии', 'Акты сверок', 'Тарифы'],
  dateOrder: ['ЭДО', 'Счета', 'УПД', 'Заявки', 'Отправки', 'Претензии'],
  customer: ['ЭДО', 'Счета', 'Заявки'],
  edoStatus: ['ЭДО', 'Счета', 'УПД', 'Договоры', 'Акты сверок'],
  vehicle: ['ЭДО', 'Счета', 'УПД'],
};

export function tabHasFilter(tab: DocumentSectionKey, filter: ToolbarFilter): boolean {
  return TABS[filter].includes(tab);
}

/** Grouped by customer, these papers have no order of dates that it could turn; an open customer has one of its own. */
export function showsDateOrder(tab: DocumentSectionKey, isGrouped: boolean): boolean {
  return tabHasFilter(tab, 'dateOrder') && !(isGrouped && (tab === 'Счета' || tab === 'УПД'));
}

/** "Отправки" has a vehicle filter of its own. */
export function showsVehicleFilter(tab: DocumentSectionKey, serviceMode: boolean): boolean {
  return serviceMode && tabHasFilter(tab, 'vehicle');
}
