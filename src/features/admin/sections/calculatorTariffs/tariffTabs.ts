/** In the order in which they stand. */
export const TARIFF_EDITOR_TABS = [
  { key: 'pickup', label: 'Забор' },
  { key: 'last_mile', label: 'Последняя миля' },
  { key: 'mainline', label: 'Магистраль' },
  { key: 'extras', label: 'Доп. услуги' },
  { key: 'rigid_packaging', label: 'Жёсткая упаковка' },
  { key: 'boxes', label: 'Коробки' },
  { key: 'ring', label: 'МКАД / КАД' },
  { key: 'settings', label: 'Настройки' },
  { key: 'hubs', label: 'Хабы' },
  { key: 'import', label: 'Импорт' },
  { key: 'history', label: 'История версий' },
] as const;

/**
 * The union of the literal keys above. It follows the list because of `as const`; without that it
 * would widen to string and a misspelt tab would compile.
 */
export type TariffTab = (typeof TARIFF_EDITOR_TABS)[number]['key'];

/** «Забор», «Коробки» */
export function labelsOfTabs(tabs: readonly TariffTab[]): string {
  // Filtering the list, not the argument, gives screen order and names a repeated tab once:
  // ['boxes', 'pickup', 'boxes'] becomes «Забор», «Коробки».
  return TARIFF_EDITOR_TABS.filter(({ key }) => tabs.includes(key))
    .map(({ label }) => `«${label}»`)
    .join(', ');
}
