/*
 * Describes the properties of a vehicle as a table and draws a field for each row, with ready
 * answers and room for one's own. The chosen or typed text goes to the caller under the name of
 * the spec, so the draft stays with the form. Figures remain text while being edited; a separate
 * function brings the two capacities into plain form for saving.
 */
import { readStrictAmount } from '@/lib/wire/numbers';
import { type Preset, PresetOrCustomField } from '../editor/PresetOrCustomField';

/**
 * These names are the keys under which the answers are stored, so renaming one would cut existing
 * entries off from their field.
 */
type VehicleSpec =
  'model' | 'bodyType' | 'dimensions' | 'loading' | 'permits' | 'capacityKg' | 'capacityM3' | 'pallets';

interface SpecField {
  spec: VehicleSpec;
  label: string;
  presets: readonly Preset[];
  placeholder?: string;
  /** Of a figure: an amount of something, or how many there are. */
  inputType?: 'amount' | 'number';
  min?: number;
}

/**
 * For answers whose stored value is the wording itself; changing such a text changes what is
 * saved.
 */
const same = (...values: string[]): Preset[] => values.map((value) => ({ value, label: value }));
/**
 * For answers stored shorter than they are shown: the key is saved, the text displayed. JavaScript
 * lists whole-number keys in ascending order wherever they are written, so capacities and pallets
 * come out sorted, while other keys keep the written order.
 */
const labeled = (labels: Record<string, string>): Preset[] =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));

/** What people say of a vehicle, with the usual answers. */
export const VEHICLE_PRESET_LISTS: readonly SpecField[] = [
  {
    spec: 'model',
    label: 'Марка / модель',
    placeholder: 'Например: ГАЗель Next',
    presets: same(
      'ГАЗель Next',
      'ГАЗель Бизнес',
      'ГАЗель NN',
      'Mercedes Sprinter',
      'Ford Transit',
      'Volkswagen Crafter',
      'Peugeot Boxer',
      'Citroën Jumper',
      'MAN TGE',
      'Iveco Daily',
    ),
  },
  {
    spec: 'bodyType',
    label: 'Тип кузова',
    presets: same('Фургон', 'Тент', 'Борт', 'Рефрижератор', 'Изотерм', 'Контейнер', 'Цельномет'),
  },
  {
    spec: 'dimensions',
    label: 'Внутренние размеры кузова, см',
    placeholder: 'Д×Ш×В, см',
    presets: labeled({
      '290×190×190': '290×190×190 — компактный фургон',
      '330×200×200': '330×200×200 — ГАЗель классика',
      '420×210×210': '420×210×210 — удлинённый фургон',
      '430×220×230': '430×220×230 — Sprinter L2H2',
      '600×245×245': '600×245×245 — 5–7 т',
    }),
  },
  {
    spec: 'loading',
    label: 'Тип загрузки',
    presets: [
      ...same('Задняя', 'Боковая', 'Верхняя', 'Задняя и боковая'),
      { value: 'С бортов', label: 'С бортов (кран / ручная)' },
    ],
  },
  {
    spec: 'permits',
    label: 'Пропуска / ограничения',
    placeholder: 'Свободный текст',
    presets: [
      ...same('Без ограничений'),
      ...labeled({ МКАД: 'Пропуск МКАД', ТТК: 'Пропуск ТТК', СК: 'Пропуск СК' }),
      ...same('Центр (Москва)', 'Ночной центр'),
    ],
  },
  {
    spec: 'capacityKg',
    label: 'Грузоподъёмность, кг',
    placeholder: 'кг',
    inputType: 'amount',
    presets: labeled({
      750: '750 кг',
      1500: '1 500 кг',
      2000: '2 000 кг',
      3500: '3 500 кг',
      5000: '5 000 кг',
      10000: '10 000 кг',
    }),
  },
  {
    spec: 'capacityM3',
    label: 'Полезный объём, м³',
    placeholder: 'м³',
    inputType: 'amount',
    presets: [6, 9, 12, 16, 20, 30].map((volume) => ({ value: String(volume), label: `${volume} м³` })),
  },
  {
    spec: 'pallets',
    label: 'Палетоместа',
    placeholder: 'шт.',
    inputType: 'number',
    min: 0,
    presets: labeled({
      2: '2 палета',
      4: '4 палета',
      6: '6 палет',
      8: '8 палет',
      9: '9 палет',
      10: '10 палет',
      12: '12 палет',
      14: '14 палет',
    }),
  },
];

type VehicleSpecs = Readonly<Partial<Record<VehicleSpec, string>>>;

/** The capacities as they are stored: "1500.5" for "1 500,5". */
export function withPlainCapacities({ capacityKg, capacityM3, ...data }: VehicleSpecs): VehicleSpecs {
  // A capacity that is absent or gets no amount from the reader becomes an empty text, so nothing
  // unreadable is stored. The fallback applies to null and undefined only, and a read 0 stays "0".
  const plain = (typed = '') => String(readStrictAmount(typed) ?? '');
  // Everything besides the two capacities is passed through, including keys that the type does not
  // name. Both capacities are always present in the result, even when the input had neither.
  return { ...data, capacityKg: plain(capacityKg), capacityM3: plain(capacityM3) };
}

interface VehicleSpecsFieldsProps {
  data: VehicleSpecs;
  onChange: (spec: VehicleSpec, text: string) => void;
}

export function VehicleSpecsFields({ data, onChange }: VehicleSpecsFieldsProps) {
  // The spec is taken out to serve as React's key and as the name for the callback; the rest of
  // the row becomes the field's props. Thus a new property of a row reaches the field without a
  // change here. A missing answer is shown as an empty text.
  return VEHICLE_PRESET_LISTS.map(({ spec, ...field }) => (
    <PresetOrCustomField key={spec} {...field} value={data[spec] ?? ''} onChange={(text) => onChange(spec, text)} />
  ));
}
