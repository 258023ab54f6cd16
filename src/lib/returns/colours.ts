import type { ItogTextFlags } from './textFlags';

// Light in both themes, since the exported files have the same ones.

const YELLOW = '#FFF1CC';
const GREEN = '#D9EAD2';
const PINK = '#F6DCE6';

export const UL_IN_ITOG_FILL = '#B7E1CD';
export const SUMMARY_FILL = '#FFF8E6';

/** What the user can mark rows with, in the order of the menu. */
export const MARK_COLORS = [
  { label: 'Жёлтый', color: YELLOW },
  { label: 'Зелёный', color: GREEN },
  { label: 'Розовый', color: PINK },
  { label: 'Голубой', color: '#D0E8FF' },
] as const;

/** The whole row. */
export function itogRowFill(flags: ItogTextFlags): string | undefined {
  if (flags.au585) return GREEN;
  return flags.englishOnly ? YELLOW : undefined;
}

/** The cell of the description, over the fill of its row. */
export function ulDataFill(flags: ItogTextFlags): string | undefined {
  if (flags.pinkList) return PINK;
  if (flags.digitsOnly) return GREEN;
  return flags.englishOnly ? YELLOW : undefined;
}
