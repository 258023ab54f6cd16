/*
 * Maps loosely spelled transport modes onto three fixed keys and supplies the Russian wording for
 * modes and cities. Parsing ends in a mode whatever comes in, whereas labelling hands unknown text
 * through.
 */
import { asText } from '@/lib/wire/record';

export type MainlineMode = 'ferry' | 'auto' | 'air';
export type CityKey = 'moscow' | 'kaliningrad';
export type Direction = 'mow_kgd' | 'kgd_mow';

export const MAINLINE_MODE_LABELS: Record<MainlineMode, string> = { ferry: 'Паром', auto: 'Авто', air: 'Авиа' };

/**
 * Entries must be lower case, because the parser lowers its input before comparing whole texts:
 * "Авиа" becomes "авиа" and gives 'air'.
 */
const MODE_SPELLINGS: Record<MainlineMode, readonly string[]> = {
  ferry: ['ferry', 'паром'],
  auto: ['auto', 'авто', 'автоперевозка'],
  air: ['air', 'авиа', 'авиаперевозка'],
};
const MAINLINE_MODES: readonly MainlineMode[] = ['ferry', 'auto', 'air'];

export function parseTransportMode(value: unknown, fallback: MainlineMode = 'ferry'): MainlineMode {
  const text = asText(value).toLowerCase();
  return MAINLINE_MODES.find((mode) => MODE_SPELLINGS[mode].includes(text)) ?? fallback;
}

/** The mode's label; any other text as it is, "—" for nothing. */
export function transportModeLabel(value: unknown): string {
  const text = asText(value);
  // Matches the exact keys, not the spellings above: "auto" gives "Авто", while "паром" comes back
  // unchanged.
  const mode = MAINLINE_MODES.find((known) => known === text);
  return mode ? MAINLINE_MODE_LABELS[mode] : text || '—';
}

/** Everything but "kgd_mow" leads from Moscow to Kaliningrad. */
export function directionCities(direction: unknown): { from: CityKey; to: CityKey } {
  return direction === 'kgd_mow' ? { from: 'kaliningrad', to: 'moscow' } : { from: 'moscow', to: 'kaliningrad' };
}

/**
 * Any value other than 'moscow', even a missing one, reads as Kaliningrad.
 */
export function cityLabel(city: unknown): string {
  return city === 'moscow' ? 'Москва' : 'Калининград';
}

/** As it stands behind "в". */
export function cityLocative(city: CityKey): string {
  return city === 'moscow' ? 'Москве' : 'Калининграде';
}
