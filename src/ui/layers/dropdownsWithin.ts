import type { MantineThemeOverride } from '@mantine/core';

/**
 * Lets the kit's own dropdowns open inside a dialog or card, past its edge where they need the room. Everything outside
 * is dead or hidden while it is open.
 */
export function dropdownsWithin(layer: () => HTMLElement | null): MantineThemeOverride {
  // A function, because the kit would merge the elements of nested dialogs field by field.
  const portal = () => ({ target: layer() ?? undefined });
  const popover = { floatingStrategy: 'fixed' };
  return { components: { Portal: { defaultProps: portal }, Popover: { defaultProps: popover } } };
}
