/*
 * Manages the road exits of two city rings: lists those of the ring on the screen, loads
 * ready-made sets on the back end and adds single points. The chosen city drives everything, as it
 * decides which list is fetched, which count is shown and to which ring a typed point belongs.
 * Seeding and saving both end with a reload, so the table shows the state of the back end.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import type { CityKey } from '@/lib/calculator/transportModes';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../../controls/BusyButton';
import { ChoiceRow } from '../../../controls/ChoiceRow';
import { Hint } from '../../../controls/Hint';
import styles from '../calculatorTariffs.module.css';
import { fetchRingExits, type RingExit, type RingSeed, saveRingExit, seedRingExits } from '../tariffApi';
import { PlaceForm } from './PlaceForm';

const RINGS: readonly { value: CityKey; label: string }[] = [
  { value: 'moscow', label: 'Москва (МКАД)' },
  { value: 'kaliningrad', label: 'Калининград (КАД)' },
];
const SEEDS: readonly { action: RingSeed; label: string }[] = [
  { action: 'seed_kad', label: 'Загрузить КАД (20 съездов)' },
  { action: 'seed_mkad', label: 'Загрузить МКАД из Список.MXL' },
  { action: 'seed_all', label: 'Загрузить оба кольца' },
];

/**
 * Six decimals keep the columns even: 55.75 becomes 55.750000. Only a missing value turns into a
 * dash, while a coordinate of 0 is still printed as a number.
 */
const degrees = (value: number | null): string => value?.toFixed(6) ?? '—';
/**
 * Joins the id and the code, so rows that share one of the two still get different keys.
 */
const keyOf = ({ id, code }: RingExit) => `${id} ${code}`;
const COLUMNS: readonly Column<RingExit>[] = [
  { key: 'code', title: 'Код', width: 7, cell: ({ code }) => code },
  { key: 'name', title: 'Название', width: 13, cell: ({ name }) => name },
  { key: 'lat', title: 'Широта', width: 6, figures: true, cell: ({ lat }) => degrees(lat) },
  { key: 'lon', title: 'Долгота', width: 6, figures: true, cell: ({ lon }) => degrees(lon) },
  { key: 'active', title: 'Активен', width: 6, cell: ({ active }) => (active ? 'да' : 'нет') },
];

interface RingExitsTabProps {
  token: string;
  onSuccess: (text: string) => void;
}

/** Where roads leave the rings of the two cities. */
export function RingExitsTab({ token, onSuccess }: RingExitsTabProps) {
  const [ringCity, setRingCity] = useState<CityKey>('moscow');
  // Only one ring is loaded at a time, and a change of city starts a new load.
  const { data, loading, error, reload } = useLatestLoad(() => fetchRingExits(token, ringCity), [ringCity]);
  // The running action is the key, so the pressed button alone shows as busy while all three are
  // disabled. The list counts as loading during that time too.
  const { busyKey, error: seedError, run } = useAction();
  const exits = data ?? [];

  const seed = async (action: RingSeed) => {
    // At once: a point that is typed meanwhile belongs to the ring on the screen.
    if (action !== 'seed_all') setRingCity(action === 'seed_kad' ? 'kaliningrad' : 'moscow');
    // If the seeding fails, the success message and the reload are skipped, but the switch to the
    // other ring has already happened and stays.
    const { count, moscow, kaliningrad } = await seedRingExits(token, action);
    // Seeding both rings reports a count for each, seeding one reports a single count. With 20
    // exits for seed_kad the message ends in 20 and names КАД.
    if (action === 'seed_all') onSuccess(`МКАД ${moscow}, КАД ${kaliningrad} съездов`);
    else onSuccess(`${action === 'seed_kad' ? 'КАД' : 'МКАД'}: загружено ${count} съездов`);
    // Needed even after a switch of the ring, because the load started by the switch may have
    // finished before the new exits were in place.
    reload();
  };
  // Only the ring on the screen has a known count. The other one shows an ellipsis, and so does
  // the chosen one until its data is there.
  const cities = RINGS.map(({ value, label }) => ({
    value,
    label: `${label} — ${value === ringCity && data ? data.length : '…'}`,
  }));
  return (
    <div className={styles.panel}>
      <Hint>
        Съезды кольцевой дороги для автоматического расчёта км за МКАД/КАД. МКАД — из файла 1С «Список.MXL» (47 точек).
        КАД — справочник пересечений обхода Калининграда (20 точек); при выгрузке 1С можно заменить импортом.
      </Hint>
      <div className={styles.buttons}>
        {SEEDS.map(({ action, label }) => (
          <BusyButton
            key={action}
            variant="default"
            busy={busyKey === action}
            disabled={busyKey !== null}
            onClick={() => void run(action, () => seed(action))}
          >
            {label}
          </BusyButton>
        ))}
      </div>
      <FormError>{seedError}</FormError>
      <div>
        <ChoiceRow label="Кольцевая дорога" options={cities} value={ringCity} onChange={setRingCity} />
      </div>
      <ListStateView
        loading={loading || busyKey !== null}
        error={error}
        hasRows={exits.length > 0}
        emptyText={`Нет съездов для ${ringCity === 'moscow' ? 'Москвы' : 'Калининграда'}. Нажмите «Загрузить КАД» или «Загрузить МКАД».`}
        onRetry={reload}
      />
      {exits.length > 0 && (
        <DataTable label="Съезды" columns={COLUMNS} rows={exits} keyOf={keyOf} box="60vh" narrow="columns" />
      )}
      <RingExitForm
        city={ringCity}
        onSave={async (exit) => {
          // The reload and the message come after the save, so a failed save leads to neither and
          // PlaceForm keeps what was typed.
          await saveRingExit(token, exit);
          reload();
          onSuccess('Съезд сохранён');
        }}
      />
    </div>
  );
}

interface RingExitFormProps {
  city: CityKey;
  onSave: (exit: Parameters<typeof saveRingExit>[1]) => Promise<void>;
}

/**
 * Adds the city to what PlaceForm collects, which knows nothing of rings. The city is the one on
 * the screen when the form is submitted, so switching the ring also changes where a half-typed
 * point will go.
 */
function RingExitForm({ city, onSave }: RingExitFormProps) {
  return (
    <PlaceForm
      title="Добавить точку"
      placeholders={{ code: 'KAD_021', name: 'Название съезда', lat: '54.71', lon: '20.45' }}
      submit="Добавить"
      onSave={(place) => onSave({ city_code: city, ...place })}
    />
  );
}
