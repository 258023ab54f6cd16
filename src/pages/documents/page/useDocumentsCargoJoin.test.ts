/*
 * Checks how the vehicles of the sendings are laid over those of the shipments, with numbers
 * written in several ways.
 */
import { expect, test } from 'vitest';
import { lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { vehicleByCargoNumber } from './useDocumentsCargoJoin';

test('a sending tells the vehicle of its shipments, whatever they say themselves; the last one counts', () => {
  const cargo = [
    { Number: '000117001', AutoReg: 'А111АА39' },
    { Number: '117002', AutoReg: 'Б222ББ39' },
  ];
  // The blank vehicle of the second sending leaves 117002 with its own 'Б222ББ39'. 117003 is in
  // two sendings and takes the later one, 'Г444ГГ39'.
  const sendings = [
    { АвтомобильCMRНаименование: 'В333ВВ39', Посылки: [{ НомерПеревозки: '0000117001' }, { Перевозка: '117003' }] },
    { AutoReg: ' ', НомерПеревозки: '117002' },
    { AutoReg: 'Г444ГГ39', Посылки: [{ Товары: [{ CargoNumber: '117003' }] }] },
  ];
  const vehicles = vehicleByCargoNumber(cargo, sendings);
  const found = ['117001', '0000-117002', '000117003', '117004'].map((number) => lookupByCargoNumber(vehicles, number));
  expect(found).toEqual(['В333ВВ39', 'Б222ББ39', 'Г444ГГ39', undefined]);
});
