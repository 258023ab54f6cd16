import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { slaFigures } from './slaStats';

/** Received on 1 March, from the south of Russia: seven days by road, twenty by ferry. */
const delivered = (DateVr: string, row: Perevozka = {}): Perevozka => ({
  Number: DateVr,
  DatePrih: '2026-03-01',
  DateVr,
  State: 'Доставлена',
  CitySender: 'Москва',
  CityReceiver: 'Калининград',
  ...row,
});

test('judges deliveries by their norm, all together and by transport', () => {
  const rows = [
    delivered('2026-03-05'),
    delivered('2026-03-12'),
    delivered('2026-03-23', { AK: true }),
    delivered('2026-03-01'),
    delivered('2026-03-05', { DatePrih: '' }),
  ];
  const { slaStats, slaByType } = slaFigures(rows);
  // Handed over on the day of receipt: in time, but no measure of the road.
  expect(slaStats).toEqual({
    total: 4,
    onTime: 2,
    percentOnTime: 50,
    avgDelay: 2,
    minDays: 3,
    maxDays: 21,
    avgDays: 11,
  });
  expect(slaByType.map(({ type, stats, late }) => [type, stats.percentOnTime, late.length])).toEqual([
    ['auto', 67, 1],
    ['ferry', 0, 1],
    ['air', 0, 0],
  ]);
});

test('says where things are going from four deliveries on', () => {
  const late = (day: string) => delivered(day, { DatePrih: '2026-01-01' });
  const rows = [delivered('2026-03-06'), late('2026-03-02'), delivered('2026-03-05'), late('2026-03-03')];
  expect(slaFigures(rows).slaTrend).toBe('up');
  expect(slaFigures(rows.slice(1)).slaTrend).toBeNull();
  expect(slaFigures([]).slaStats).toMatchObject({ total: 0, percentOnTime: 0, minDays: 0, maxDays: 0 });
});
