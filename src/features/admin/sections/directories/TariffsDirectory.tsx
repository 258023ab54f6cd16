/*
 * Shows the tariffs of the accounting system as a table in the admin console. The component itself
 * holds no state: it hands the admin's token to `AccountingDirectory` with two module constants,
 * one telling how the list is loaded, refreshed and keyed, the other what its columns show. Both
 * are made once, when the module loads, so they stay the same objects from render to render.
 */
import type { Tariff } from '@/lib/documents/papers';
import { ruNumber } from '@/lib/format/numbers';
import { readPlainNumber } from '@/lib/wire/numbers';
import type { Column } from '@/ui/tables/columns';
import { AccountingDirectory, type AccountingList } from './AccountingDirectory';
import styles from './directories.module.css';
import { exampleRequest, fetchTariffsDirectory } from './directoriesApi';
import { CUSTOMER, DATE, NUMBER, paperId, TAX_NUMBER } from './paperColumns';

const LIST: AccountingList<Tariff> = {
  title: 'Справочник Тарифы',
  note: 'Данные загружаются из GETAPI?metod=GETTarifs и обновляются кроном каждые 6 часов.',
  load: fetchTariffsDirectory,
  refreshPath: '/api/admin-refresh-tariffs-cache',
  countField: 'tariffs_count',
  refreshFailure: 'Не удалось обновить справочник тарифов',
  exampleRequest: exampleRequest('GETTarifs'),
  idOf: paperId,
};

/**
 * `flagColumn` is called here before its place in the file, which works because function
 * declarations are hoisted. An arrow function in a `const` further down would throw while the
 * module loads.
 */
const COLUMNS: readonly Column<Tariff>[] = [
  DATE,
  NUMBER,
  { ...CUSTOMER, title: 'Заказчик' },
  TAX_NUMBER,
  { key: 'cityFrom', title: 'Город отправления', width: 8, cell: ({ cityFrom }) => cityFrom || '—' },
  { key: 'cityTo', title: 'Город назначения', width: 8, cell: ({ cityTo }) => cityTo || '—' },
  { key: 'transportType', title: 'Вид перевозки', width: 7.25, cell: ({ transportType }) => transportType || '—' },
  flagColumn('isDangerous', 'ОГ'),
  flagColumn('isVet', 'ВС'),
  { key: 'tariff', title: 'Тариф', width: 6, figures: true, cell: ({ tariff }) => amountText(tariff) },
];

function flagColumn(key: 'isDangerous' | 'isVet', title: string): Column<Tariff> {
  return {
    key,
    title,
    width: 3.5,
    grow: 0,
    head: <span className={styles.centred}>{title}</span>,
    // A flag that is missing reads as "Нет", the same as `false`.
    cell: (tariff) => <span className={styles.centred}>{tariff[key] ? 'Да' : 'Нет'}</span>,
  };
}

/** Some prices are no numbers but words. */
function amountText(tariff: Tariff['tariff']): string {
  const amount = readPlainNumber(tariff);
  // `null` means that no plain number could be read: a price in words is then shown as it came,
  // and a missing one as a dash.
  return amount === null ? String(tariff ?? '—') : ruNumber(amount, 3);
}

interface TariffsDirectoryProps {
  adminToken: string;
}

export function TariffsDirectory({ adminToken }: TariffsDirectoryProps) {
  return <AccountingDirectory adminToken={adminToken} list={LIST} columns={COLUMNS} />;
}
