import { cityLabel } from '@/lib/calculator/transportModes';
import { editsToSave } from '../../mergeEdits';
import { editsOfSets, type TariffEdits } from './tariffEdits';
import { setOnDay, type TariffSet } from './tariffModel';

/** What a version of one set holds, out of all that can be edited. */
export type PayloadOf = (edits: TariffEdits) => object;

interface VersionToSave {
  payloadOf: PayloadOf;
  edits: TariffEdits;
  /** The set as the page loaded it; none when it has just been created. */
  opened: TariffSet | undefined;
  /** As it is right now. */
  present: TariffSet;
  versionDate: string;
}

/**
 * A version holds the whole set, so it takes along what a colleague has saved since the page was loaded. Null when both have
 * changed the same and the colleague's values shall stay.
 */
export function versionToSave({ payloadOf, edits, opened, present, versionDate }: VersionToSave): object | null {
  const payloadIn = (set?: TariffSet) => payloadOf(editsOfSets(set ? [setOnDay(set, versionDate)] : []));
  return editsToSave({
    opened: payloadIn(opened),
    mine: payloadOf(edits),
    present: payloadIn(present),
    wordings: WORDINGS,
  });
}

const WORDINGS: Readonly<Record<string, string>> = {
  cities: '',
  moscow: cityLabel('moscow'),
  kaliningrad: cityLabel('kaliningrad'),
  tiers: '',
  weight_max_kg: 'Вес max',
  volume_max_m3: 'Объём max',
  city_fee: 'По городу',
  per_km: '₽/км',
  load_minutes: 'Погрузка мин',
  overtime_rub_per_hour: 'Сверхнорм ₽/ч',
  distance_rates: 'Ставки по расстоянию',
  price_per_kg: '₽/кг',
  delivery_days: 'Дней',
  services: '',
  label: 'Название',
  enabled: 'Предлагать',
  default_on: 'По умолчанию',
  pricing_type: 'Вид цены',
  amount_rub: 'Сумма, ₽',
  percent: 'Процент',
  max_height_m: 'Макс. высота упаковки, м',
  pallet_types: '',
  length_mm: 'Длина, мм',
  width_mm: 'Ширина, мм',
  price_per_meter_rub: '₽/метр',
  pallet_price_rub: '₽ поддон',
  sizes: '',
  price_rub: '₽ за коробку',
  volumetric_factor_kg_m3: 'Коэффициент объёмного веса (кг/м³)',
  mainline_min_chargeable_weight_kg: 'Мин. платный вес магистрали (кг)',
};
