/*
 * Marks descriptions of goods that deserve attention, by testing the text against patterns.
 * itogTextFlags works the flags out from a text; itogRowFlags prefers those already on the row and
 * falls back to the text in ulData. The small tests for Latin and Cyrillic letters are exported
 * for use on their own.
 */
import { asText, firstPresent } from '@/lib/wire/record';
import type { ReturnsRow } from './types';

/** What stands out in the description of goods. */
export interface ItogTextFlags {
  /**
   * Digits and signs may stand beside the Latin letters: "Case 12" counts, "12" does not.
   */
  englishOnly: boolean;
  /**
   * Set for the silver hallmark too.
   */
  au585: boolean;
  /**
   * A space or a point is enough to clear it.
   */
  digitsOnly: boolean;
  pinkList: boolean;
}

/**
 * The compiler rejects a key that is no flag, but does not notice a flag missing here; add new
 * ones by hand.
 */
export const FLAG_KEYS = ['englishOnly', 'au585', 'digitsOnly', 'pinkList'] as const satisfies (keyof ItogTextFlags)[];

const LATIN = /[a-z]/i;
/**
 * The letter ё lies outside the range а-я and has to be named.
 */
const CYRILLIC = /[а-яё]/i;
/** Gold and silver by their hallmarks. */
const HALLMARK = /AU\s*585|AG\s*925/i;

/** Goods to look at twice; a fragment counts inside longer words too. */
export const PINK_LIST_PATTERN = new RegExp(
  [
    'личн.*вещ',
    'докум',
    'пуст.*бутыл',
    'бутыл',
    'пакет',
    'конверт',
    'товар.*интернет.*магазин',
    'товар.*подмен',
    'прилож.*опис',
    'опис',
    'карт',
    'вино',
    'игрист',
    'брют',
    'розе',
    'рислинг',
    'зект',
    'серебряный маяк куршенфельда',
    'долина семи фонарей',
    'погреба старого лоцмана',
    'document',
    'товар.*народ.*потребл',
    'одежд',
    'sim[-\\s]*карт',
    'не\\s*указан',
    'other',
    'device',
    'tools',
    '橡皮绑带',
    'case',
    'друг',
    'ruler',
    'clothes',
    'connector',
    'pendants',
    'stickers',
    'fittings',
    'bangles',
    'bracelets',
    'lockparts',
    'renault',
    'printers',
  ].join('|'),
  'is',
);

export const hasLatinText = (text: string): boolean => LATIN.test(text);

export const hasCyrillicText = (text: string): boolean => CYRILLIC.test(text);

export const isCyrillicOnly = (text: string): boolean => hasCyrillicText(text) && !hasLatinText(text);

export function itogTextFlags(description: unknown): ItogTextFlags {
  const text = asText(description);
  return {
    englishOnly: hasLatinText(text) && !hasCyrillicText(text),
    au585: HALLMARK.test(text),
    digitsOnly: /^[0-9]+$/.test(text),
    pinkList: PINK_LIST_PATTERN.test(text),
  };
}

/** The flags that the row carries, else those of its description. */
export function itogRowFlags(row: ReturnsRow): ItogTextFlags {
  // One flag on the row is enough to leave the description unread; flags missing beside it become
  // false.
  if (firstPresent(row, FLAG_KEYS) === undefined) return itogTextFlags(row.ulData);
  return {
    englishOnly: Boolean(row.englishOnly),
    au585: Boolean(row.au585),
    digitsOnly: Boolean(row.digitsOnly),
    pinkList: Boolean(row.pinkList),
  };
}
