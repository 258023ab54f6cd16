/*
 * Checks how the person's choice, the customer column, service mode and screen width together
 * decide between tables and cards. The flags of each case are spelled as words, so one text covers
 * them.
 */
import { expect, test } from 'vitest';
import { deriveTableModeFlags } from './tableMode';

test.each([
  ['a customer with several companies, wide screen', true, true, false, true, 'offered grouped'],
  ['one company', true, false, false, true, 'offered flat'],
  ['cards chosen', false, true, false, true, 'offered'],
  ['a phone', true, true, false, false, ''],
  ['staff with a phone', true, true, true, false, 'offered grouped'],
])('%s', (_who, tableModeByCustomer, showCustomerColumn, effectiveServiceMode, isDesktopLayout, result) => {
  const flags = deriveTableModeFlags({
    tableModeByCustomer,
    showCustomerColumn,
    effectiveServiceMode,
    isDesktopLayout,
  });
  const { canShowTableModeToggle, tableModeEffective, tableModeGroupedByCustomer, tableModeFlatDirect } = flags;
  const words = [
    canShowTableModeToggle && 'offered',
    tableModeGroupedByCustomer && 'grouped',
    tableModeFlatDirect && 'flat',
  ];
  // Flags that are off drop out, so a phone outside service mode gives an empty text.
  expect(words.filter(Boolean).join(' ')).toBe(result);
  // Tables in effect are either grouped or flat.
  expect(tableModeEffective).toBe(tableModeGroupedByCustomer || tableModeFlatDirect);
});
