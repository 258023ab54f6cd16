/*
 * Builds the list of sample suppliers: two fixed namesakes first, then rows put together from a
 * trade, a name and a few random draws. Both word lists are walked by the row's index, so names
 * come from the position, while tax number, legal form and email depend on the generator.
 */
import { inventTaxNumber } from './customers';
import { createRandom } from './random';

/** A company that the carrier itself pays. */
export interface SupplierRow {
  inn: string;
  supplier_name: string;
  /** Empty when the accounting system knows none. */
  email: string;
}

/**
 * The second word is the Latin form for the part of the email before the @; in `NAMES` it becomes
 * the domain.
 */
const TRADES = [
  ['Автосервис', 'service'],
  ['Шинный центр', 'shiny'],
  ['Топливная компания', 'fuel'],
  ['Таможенный брокер', 'broker'],
  ['Страховой дом', 'insure'],
  ['Складские решения', 'sklad'],
  ['Упаковочная фабрика', 'pack'],
  ['Охранное агентство', 'guard'],
  ['Типография', 'print'],
  ['Бюро переводов', 'perevod'],
  ['Экспедитор', 'exped'],
  ['Крановая техника', 'kran'],
  ['Паромный агент', 'ferry'],
  ['Учебный центр', 'study'],
  ['Клининг', 'clean'],
  ['Связь', 'link'],
] as const;
const NAMES = [
  ['Альбатрос', 'albatros'],
  ['Бриз', 'briz'],
  ['Верфь', 'verf'],
  ['Гавань', 'gavan'],
  ['Дюна', 'duna'],
  ['Заря', 'zarya'],
  ['Исток', 'istok'],
  ['Кедр', 'kedr'],
  ['Лагуна', 'laguna'],
  ['Мол', 'mol'],
  ['Нева', 'neva'],
  ['Опора', 'opora'],
  ['Пирс', 'pirs'],
  ['Румб', 'rumb'],
  ['Створ', 'stvor'],
  ['Трап', 'trap'],
  ['Фарватер', 'farvater'],
  ['Шторм', 'shtorm'],
  ['Эхолот', 'eholot'],
  ['Юнга', 'yunga'],
  ['Якорь', 'yakor'],
] as const;

/** Two of them are alike but for capitals and "ё". */
const NAMESAKES: readonly SupplierRow[] = [
  { inn: '3906771205', supplier_name: 'ООО «Зелёный причал»', email: 'buh@prichal39.example' },
  { inn: '7727310466', supplier_name: 'ООО «ЗЕЛЕНЫЙ ПРИЧАЛ»', email: '' },
];

/**
 * The namesakes count towards `count`, but both are there even when it is below two.
 */
export function buildSuppliers(count: number): SupplierRow[] {
  const random = createRandom(1303);
  return [
    ...NAMESAKES,
    ...Array.from({ length: Math.max(0, count - NAMESAKES.length) }, (_, index) => {
      // With 21 names and 16 trades, which share no divisor, a pair comes back only after 336
      // rows. Row 336 is the first pair again, with `branch` 1, and gets "-2" in its name and 2 in
      // its domain.
      const name = NAMES[index % NAMES.length] ?? NAMES[0];
      const trade = TRADES[index % TRADES.length] ?? TRADES[0];
      // Chains number their branches.
      const branch = Math.floor(index / NAMES.length / TRADES.length);
      // The fields draw from one generator in the order written; moving them changes the generated
      // rows.
      return {
        inn: inventTaxNumber(random),
        supplier_name: `${random.chance(0.15) ? 'АО' : 'ООО'} «${trade[0]} ${name[0]}${branch ? `-${branch + 1}` : ''}»`,
        email: random.chance(0.7) ? `${trade[1]}@${name[1]}${branch ? branch + 1 : ''}.example` : '',
      };
    }),
  ];
}
