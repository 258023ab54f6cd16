/*
 * Lists the hubs of the tariff calculator and adds or changes one through a form. The list is
 * loaded with the token, and a save is followed by a reload, so the table shows what the back end
 * holds and not what was typed. The role is kept here, while the shared PlaceForm keeps the other
 * fields.
 */
import { NativeSelect } from '@mantine/core';
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import type { CityKey } from '@/lib/calculator/transportModes';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import styles from '../calculatorTariffs.module.css';
import { fetchTariffHubs, saveTariffHub, type TariffHub } from '../tariffApi';
import { PlaceForm } from './PlaceForm';

const keyOf = ({ id, code }: TariffHub) => `${id} ${code}`;
const COLUMNS: readonly Column<TariffHub>[] = [
  { key: 'code', title: 'Код', width: 7, cell: ({ code }) => code },
  { key: 'name', title: 'Название', width: 13, cell: ({ name }) => name },
  { key: 'role', title: 'Роль', width: 7, cell: ({ role }) => role },
  { key: 'lat', title: 'lat', width: 6, figures: true, cell: ({ lat }) => lat ?? '—' },
  { key: 'lon', title: 'lon', width: 6, figures: true, cell: ({ lon }) => lon ?? '—' },
];

interface HubsTabProps {
  token: string;
  onSuccess: (text: string) => void;
}

export function HubsTab({ token, onSuccess }: HubsTabProps) {
  const { data, loading, error, reload } = useLatestLoad(() => fetchTariffHubs(token), []);
  // Before the first result there is no data, and an empty list keeps the table hidden while the
  // list state reports the loading.
  const hubs = data ?? [];
  return (
    <div className={styles.panel}>
      <ListStateView
        loading={loading}
        error={error}
        hasRows={hubs.length > 0}
        emptyText="Хабов пока нет."
        onRetry={reload}
      />
      {hubs.length > 0 && <DataTable label="Хабы" columns={COLUMNS} rows={hubs} keyOf={keyOf} />}
      <HubForm
        onSave={async (hub) => {
          // The order matters: if the save fails, neither the reload nor the success message
          // happens, and the rejection goes on to PlaceForm, which then keeps the typed text.
          await saveTariffHub(token, hub);
          reload();
          onSuccess('Хаб сохранён');
        }}
      />
    </div>
  );
}

interface HubFormProps {
  onSave: (hub: Parameters<typeof saveTariffHub>[1]) => Promise<void>;
}

function HubForm({ onSave }: HubFormProps) {
  // PlaceForm empties only its own fields after a save, so the chosen role stays for the next hub.
  const [role, setRole] = useState<CityKey>('moscow');
  return (
    <PlaceForm
      title="Добавить хаб"
      placeholders={{ code: 'HUB_MSK', name: 'Название хаба', lat: '55.75', lon: '37.62' }}
      submit="Добавить хаб"
      onSave={(place) => onSave({ role, ...place })}
    >
      <NativeSelect
        label="Роль"
        data={['moscow', 'kaliningrad']}
        value={role}
        onChange={({ currentTarget: { value } }) => setRole(value === 'kaliningrad' ? value : 'moscow')}
      />
    </PlaceForm>
  );
}
