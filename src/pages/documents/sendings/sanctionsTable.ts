/**
 * Holds the tables by which goods are screened: rules that give a verdict, and a dictionary that
 * suggests a customs code from a name. Goods without a code get one from the dictionary first, and
 * that code then runs through the same prefix rules as a given one. A string value is compared
 * with the start of the code, a pattern is tested against the name, and patterns are tried only
 * when no prefix fits. In both tables the first match wins, so order matters where a name fits
 * several patterns. The patterns are shared and have no g flag, without which test() keeps no
 * position between calls.
 */
export interface SanctionRule {
  type: 'tnved_prefix' | 'keyword';
  /** How a customs code begins, or what a name of goods contains. */
  value: string | RegExp;
  /**
   * There is no rule for clear: that verdict is left for a known code when nothing here fits.
   */
  verdict: 'sanctioned' | 'review';
  reason: string;
}

/**
 * Covers whatever lies under the prefix: 73 takes in 731815 as well as 7308.
 */
const sanctioned = (value: string, reason: string): SanctionRule => ({
  type: 'tnved_prefix',
  value,
  verdict: 'sanctioned',
  reason,
});
/**
 * The goods open the reason, so they are given in the nominative plural, as in "подшипники из
 * списка…".
 */
const controlled = (value: string, goods: string): SanctionRule => ({
  type: 'tnved_prefix',
  value,
  verdict: 'review',
  reason: `${goods} из списка усиленного контроля Литвы`,
});

/** The first rule that fits decides. */
export const SANCTIONS_RULES: readonly SanctionRule[] = [
  sanctioned('72', 'черные металлы'),
  sanctioned('73', 'изделия из черных металлов'),
  sanctioned('2523', 'цемент'),
  sanctioned('44', 'древесина/изделия из древесины'),
  sanctioned('70', 'стекло/изделия из стекла'),
  sanctioned('76', 'алюминий/изделия из алюминия'),
  sanctioned('48', 'бумага/картон'),
  sanctioned('2520', 'гипс'),
  sanctioned('2701', 'уголь'),
  sanctioned('2710', 'нефтепродукты'),
  sanctioned('31', 'удобрения'),
  sanctioned('2203', 'алкогольная продукция'),
  controlled('8482', 'подшипники'),
  controlled('8481', 'клапаны/арматура'),
  controlled('8501', 'электродвигатели'),
  controlled('8542', 'микросхемы/электроника'),
  {
    type: 'keyword',
    value: /болт|винт|гайк|шайб/i,
    verdict: 'sanctioned',
    reason: 'крепеж обычно попадает в группу 7318',
  },
  { type: 'keyword', value: /подшипник/i, verdict: 'review', reason: 'ключевое слово для 8482' },
  { type: 'keyword', value: /клапан|вентил/i, verdict: 'review', reason: 'ключевое слово для 8481' },
];

/** Customs codes of goods that came without one. */
export const TNVED_KEYWORD_DICTIONARY: readonly { pattern: RegExp; code: string; reason: string }[] = [
  { pattern: /болт|винт/i, code: '731815', reason: 'крепеж из черных металлов, требуется уточнение материала' },
  { pattern: /гайк/i, code: '731816', reason: 'гайки из черных металлов' },
  { pattern: /шайб/i, code: '731822', reason: 'шайбы из черных металлов' },
  { pattern: /подшипник/i, code: '8482', reason: 'подшипники' },
  { pattern: /клапан|вентил/i, code: '8481', reason: 'клапаны/арматура' },
  { pattern: /насос/i, code: '8413', reason: 'насосы' },
  { pattern: /двигател|электродвиг/i, code: '8501', reason: 'двигатели/электродвигатели' },
  { pattern: /микросхем|чип|процессор/i, code: '8542', reason: 'интегральные схемы' },
  { pattern: /цемент/i, code: '2523', reason: 'цемент' },
  { pattern: /древес|фанер|пиломат/i, code: '44', reason: 'древесина и изделия из древесины' },
  { pattern: /стекл/i, code: '70', reason: 'стекло и изделия из стекла' },
  { pattern: /алюмин/i, code: '76', reason: 'алюминий и изделия из алюминия' },
  { pattern: /бумаг|картон/i, code: '48', reason: 'бумага/картон' },
  { pattern: /гипс/i, code: '2520', reason: 'гипс' },
];
