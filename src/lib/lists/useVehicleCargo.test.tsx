/*
 * Runs the vehicle hook against the sample back end with one sending whose plate is written in
 * Latin letters and with a space.
 */
import { truck } from '@backend/sample/vehicles';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { sampleAuth } from '@/testing/render';
import { useVehicleCargo } from './useVehicleCargo';

test('a truck carries what the back end knows by its plate, and what went under the same plate in Latin letters', async () => {
  expect(truck(0).plate).toBe('А100КР77');
  const latin = {
    Дата: '2026-05-18',
    АвтомобильCMRНаименование: 'Volvo A100KP 77',
    Посылки: [{ Перевозка: '998877' }],
  };
  const request = {
    auth: sampleAuth('staff'),
    vehicle: 'А100КР77',
    range: { dateFrom: '2026-01-01', dateTo: '2026-12-31' },
    sendings: [latin],
    rows: [],
    serviceMode: true,
  };
  const { result } = await renderHook(() => useVehicleCargo(request));
  // The sending gives one number, so more than one proves that the back end's answer was merged
  // in. With no rows loaded, each linked number is missing.
  await expect.poll(() => result.current.linked?.size).toBeGreaterThan(1);
  expect(result.current.missingKeys).toContain('998877');
});
