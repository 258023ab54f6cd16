/*
 * Edits one of two address tariffs, pickup or last mile, as a table of tiers for each city. The
 * tab key picks the texts and the set code, and it also indexes both the edits and the stored
 * values, so one component serves both tariffs. A changed table is merged into the whole matrix
 * before it goes to the shared state, from which SaveVersion builds its payload.
 */
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { CityTariffTable } from '../CityTariffTable';
import styles from '../calculatorTariffs.module.css';
import { SaveVersion } from '../SaveVersion';
import type { CityTariffTier } from '../tariffModel';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

/**
 * The keys must match those of the edits and stored values, and the same key is saved as the
 * scope: pickup is saved under the code pickup_matrix with scope pickup.
 */
const MATRICES = {
  pickup: {
    code: 'pickup_matrix',
    save: 'Сохранить версию забора',
    missing:
      'Нет данных забора. Нажмите «Создать структуру тарифов» или загрузите пикап.xlsx на вкладке «Импорт» (дата версии = поле выше).',
  },
  last_mile: {
    code: 'last_mile_matrix',
    save: 'Сохранить версию последней мили',
    missing: 'Нет данных последней мили. Импорт xlsx или «Создать структуру тарифов».',
  },
} as const;
const CITIES: readonly CityKey[] = ['moscow', 'kaliningrad'];

interface CityTariffTabProps {
  tab: keyof typeof MATRICES;
  tariffs: CalculatorTariffsState;
}

/** Fetching from or delivery to an address: a grid for each of the two cities. */
export function CityTariffTab({ tab, tariffs }: CityTariffTabProps) {
  const { code, save, missing } = MATRICES[tab];
  const { edits, stored, edit } = tariffs;
  const matrix = edits[tab];
  if (!matrix) return <p>{missing}</p>;
  const { cities } = matrix;
  // Both spreads matter: the outer ones keep the other city and the remaining matrix fields, the
  // inner one keeps whatever else this city holds besides its tiers. A city with no entry yet gets
  // one with tiers alone.
  const change = (city: CityKey, tiers: readonly CityTariffTier[]) =>
    edit(tab, { ...matrix, cities: { ...cities, [city]: { ...cities[city], tiers } } });
  return (
    <>
      {CITIES.map((city) => (
        <section key={city} className={styles.city}>
          <h3>{cityLabel(city)}</h3>
          <CityTariffTable
            label={cityLabel(city)}
            tiers={cities[city]?.tiers ?? []}
            stored={stored[tab]?.cities[city]?.tiers ?? []}
            onChange={(tiers) => change(city, tiers)}
          />
        </section>
      ))}
      <SaveVersion tariffs={tariffs} tab={tab} code={code} payloadOf={(all) => ({ ...all[tab], scope: tab })}>
        {save}
      </SaveVersion>
    </>
  );
}
