/*
 * Checks which texts pass as a plate and how vehicle and driver are gathered from nested records.
 */
import { expect, test } from 'vitest';
import { extractLastMileInfo, hasLastMileAssignment, isVehiclePlate } from './lastMileInfo';

// "A1" is too short, "123456" has no letter, and the last text has 20 characters where 15 are
// allowed.
test.each([
  ['А123ВС/39', true],
  ['A1', false],
  ['нет', false],
  ['AUTO', false],
  ['123456', false],
  ['Фургон', false],
  ['А123ВС 39 с прицепом', false],
])('%s is a plate: %s', (text, isPlate) => {
  expect(isVehiclePlate(text)).toBe(isPlate);
});

test('vehicle and driver are found at any depth, the own fields first', () => {
  const shipment = {
    AutoReg: ' ',
    LMDriver: 'Лапин О.И.',
    data: [
      { Stage: 'В доставке', Date: '2026-03-01', DriverName: 'история' },
      { SKU: '17', Марка: 'товар' },
      { LMAutoReg: 'К774ОР/39', LMDriver: 'другой' },
    ],
    Driver: { DriverPhone: '+7 900' },
  };
  // The blank plate is passed over, and history and goods lines are not searched, so the third
  // entry supplies it.
  expect(extractLastMileInfo(shipment)).toEqual({
    autoReg: 'К774ОР',
    autoType: '',
    driver: 'Лапин О.И.',
    driverTel: '+7 900',
  });
  expect([shipment, { LMAutoReg: 'авто' }, null].map(hasLastMileAssignment)).toEqual([true, false, false]);
});
