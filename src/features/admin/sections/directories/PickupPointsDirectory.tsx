/*
 * Describes the list of pickup points for the shared accounting directory, which does the loading,
 * refreshing and drawing. There are no files to download here, so the columns are constant and go
 * in as they are.
 */
import type { PickupPoint } from '@/lib/orders/pickupPoints';
import type { Column } from '@/ui/tables/columns';
import { AccountingDirectory, type AccountingList } from './AccountingDirectory';
import { fetchPickupPoints } from './directoriesApi';

const LIST: AccountingList<PickupPoint> = {
  title: 'Справочник ПВЗ',
  note: 'Данные загружаются из GETAPI?metod=GETPVZ и обновляются кроном раз в 24 часа.',
  load: fetchPickupPoints,
  refreshPath: '/api/admin-refresh-pvz-cache',
  countField: 'pvz_count',
  refreshFailure: 'Не удалось обновить справочник ПВЗ',
  // The source of the row keys; the directory passes it through `uniqueKeys`.
  idOf: (point) => point.Ссылка,
};

/**
 * The cells use `||`, so an empty string shows a dash just as a missing value does. `ownerText`
 * can be named here before its declaration because function declarations are hoisted.
 */
const COLUMNS: readonly Column<PickupPoint>[] = [
  { key: 'name', title: 'Наименование', width: 18, cell: (point) => point.Наименование || '—' },
  { key: 'code', title: 'Код', width: 6, cell: (point) => point.КодДляПечати || '—' },
  { key: 'city', title: 'Город', width: 8, cell: (point) => point.ГородНаименование || '—' },
  { key: 'region', title: 'Регион', width: 11, cell: (point) => point.РегионНаименование || '—' },
  { key: 'owner', title: 'Владелец (ИНН)', width: 14, cell: ownerText },
  {
    key: 'party',
    title: 'Отправитель/Получатель',
    width: 12,
    cell: (point) => point.ОтправительПолучательНаименование || '—',
  },
];

/** "ООО «Дом» (3906204178)", or what is known of it. */
function ownerText({ ВладелецНаименование: name, ВладелецИНН: inn }: PickupPoint): string {
  // Brackets appear only when both are known; otherwise the name alone, the number alone, or a
  // dash.
  return name && inn ? `${name} (${inn})` : name || inn || '—';
}

interface PickupPointsDirectoryProps {
  adminToken: string;
}

export function PickupPointsDirectory({ adminToken }: PickupPointsDirectoryProps) {
  return <AccountingDirectory adminToken={adminToken} list={LIST} columns={COLUMNS} />;
}
