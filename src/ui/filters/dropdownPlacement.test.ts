/*
 * Checks `placeDropdown` for a layer 200 wide in a window 390 wide.
 */
import { expect, test } from 'vitest';
import { placeDropdown } from './dropdownPlacement';

const trigger = (left: number, top: number) => ({ left, top, bottom: top + 100, width: 120 });

// In the second case 600 − 500 − 12 leaves 88 below and 400 − 12 leaves 388 above, so the layer
// opens upwards.
test.each([
  ['opens down where there is room', trigger(50, 0), 800, { left: '50px', top: '104px', 'max-height': '560px' }],
  ['opens up near the lower edge', trigger(50, 400), 600, { top: 'auto', bottom: '204px', 'max-height': '388px' }],
  ['stays in the window at its right edge', trigger(300, 0), 800, { left: '182px', 'min-width': '160px' }],
  [
    'keeps a usable height in a low window',
    trigger(50, 90),
    250,
    { top: 'auto', bottom: '82px', 'max-height': '160px' },
  ],
])('%s', (_name, box, height, expected) => {
  expect(placeDropdown(box, 200, { width: 390, height })).toMatchObject(expected);
});
