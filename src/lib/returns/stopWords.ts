/*
 * Decides whether a description of goods is stopped. stopJudge prepares the entries of a workbook
 * once and gives back a function to call for each row; without entries that function looks the
 * text up among the built-in words. stopWordVerdict does both steps for a single description, so
 * the preparation is repeated at every call.
 */
import { asText } from '@/lib/wire/record';
import type { STOP_MATCH_MODE_LABELS } from './columns';
import type { ReturnsRow } from './types';

/**
 * A label added there widens this type, but normalizeMatchMode has to learn the new mode as well.
 */
export type StopMatchMode = keyof typeof STOP_MATCH_MODE_LABELS;

/**
 * The const assertion keeps the mode a literal; as a plain string it would not fit StopMatchMode.
 */
const exact = (word: string) => ({ word, result: 'STOP', matchMode: 'exact' }) as const;
const partial = (word: string) => ({ word, result: 'STOP', matchMode: 'partial' }) as const;

/** Goods that must not travel, as every new workbook starts with them. */
export const RETURNS_STOP_WORDS: readonly { word: string; result: string; matchMode: StopMatchMode }[] = [
  exact('Личные вещи'),
  exact('Документы'),
  exact('Пустаябутылка'),
  exact('Пустая бутылка'),
  partial('бутылка'),
  exact('Личныевещи'),
  partial('пакет'),
  exact('Конверт'),
  exact('Докуметы'),
  exact('документы УПД'),
  exact(
    'Документы и печатная продукция ТН ВЭД (4901990000); Товары народного потребления ТН ВЭД (6204199000); Косметика и парфюмерия ТН ВЭД (3304990000)',
  ),
  exact('товары интернет-магазина; товары интернет-магазина'),
  exact('Товар-подмена'),
  exact('приложена опись'),
  partial('опись'),
  partial('вещи'),
  partial('карта'),
  exact(
    'Вино игристое белое брют «Серебряный маяк Куршенфельда» 0,75 л; вино розовое сухое «Долина семи фонарей» 0,75 л; вино белое полусухое рислинг «Погреба старого лоцмана» 0,75 л',
  ),
  exact('докумениы'),
  exact('DOCUMENT'),
  exact('товары интернет-магазина'),
  exact('Документ'),
  exact('Товарподмена'),
  exact('Товары народного потребления'),
  exact('Одежда'),
  exact('SIM-карта'),
  exact('Не указано'),
  partial('other'),
  partial('device'),
  partial('tools'),
  exact('橡皮绑带'),
  partial('case'),
  exact('Другое'),
  partial('ruler'),
  partial('clothes'),
  partial('connector'),
  partial('pendants'),
  partial('Stickers'),
  partial('Fittings'),
  partial('Bangles'),
  partial('Bracelets'),
  partial('lockparts'),
  partial('Renault'),
  partial('Printers'),
];

/**
 * Looked up with case: «Одежда» is found, «одежда» is not.
 */
const BUILT_IN_WORDS = new Set(RETURNS_STOP_WORDS.map(({ word }) => word));

/**
 * Whatever is not "partial", an empty value included, counts as exact, the narrower mode.
 */
export function normalizeMatchMode(value: unknown): StopMatchMode {
  return asText(value).toLowerCase() === 'partial' ? 'partial' : 'exact';
}

/**
 * Gives the verdict on descriptions: "OK", or the result of the first entry that matches. Made once for many rows.
 * Without entries the built-in words count, each as a whole.
 */
export function stopJudge(entries: readonly ReturnsRow[] = []): (description: unknown) => string {
  if (!entries.length) return (description) => (BUILT_IN_WORDS.has(asText(description)) ? 'STOP' : 'OK');

  // Entries without a word are dropped, because every text includes an empty one and a partial
  // entry would stop all goods. If none remain, every verdict is "OK"; the built-in words do not
  // step in.
  const tests = entries
    .map((entry) => {
      const isPartial = normalizeMatchMode(entry.matchMode) === 'partial';
      const word = asText(entry.word);
      return { isPartial, word: isPartial ? word.toLowerCase() : word, result: asText(entry.result) || 'STOP' };
    })
    .filter(({ word }) => word);

  return (description) => {
    const text = asText(description);
    if (!text) return 'OK';
    const lowered = text.toLowerCase();
    // The order of the entries decides which result is given. Partial words ignore case: "case"
    // matches "Phone CASE". Exact ones need the same text, case included.
    return tests.find(({ isPartial, word }) => (isPartial ? lowered.includes(word) : text === word))?.result ?? 'OK';
  };
}

/** The verdict on one description; `stopJudge` for many. */
export function stopWordVerdict(description: unknown, entries?: readonly ReturnsRow[]): string {
  return stopJudge(entries)(description);
}
