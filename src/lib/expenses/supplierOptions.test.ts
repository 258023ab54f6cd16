import { expect, test } from 'vitest';
import { buildSupplierOptions, filterSupplierOptions, findSupplierOption } from './supplierOptions';

const entry = (inn: string, supplier_name: string) => ({ inn, supplier_name });

test('the directory holds each supplier once, by name', () => {
  const options = buildSupplierOptions([
    entry('77 01', 'Шинный  центр'),
    entry('7701', 'шинный центр'),
    entry('', ' '),
    entry('7702', ''),
    entry('', 'Ёлка'),
  ]);
  expect(options.map(({ inn, name }) => `${inn} ${name}`)).toEqual(['7702 7702', ' Ёлка', '7701 Шинный центр']);
  expect(filterSupplierOptions(options, ' елка').map(({ name }) => name)).toEqual(['Ёлка']);
  expect(findSupplierOption(options, { inn: '7701', name: 'Другой' })?.name).toBe('Шинный центр');
  expect(findSupplierOption(options, { inn: '', name: 'Ёлка' })).toBeUndefined();
});
