/*
 * Checks the rules of the last-mile report without a browser or backend: reading delivery times,
 * grouping shipments into vehicle-days, matching drivers to employees, and summing pay. Most cases
 * build shipments with one helper, pass them through the real report builder for March 2026, and
 * compare the grouped result with figures worked out by hand.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { DailyAccrualIndex } from '../payroll/payrollMath';
import { resolveDeliveryTimes } from './deliveryTimes';
import { findEmployeeByName, personNamesMatch } from './driverMatching';
import {
  groupLastMileRowsByDate,
  groupVehicleDaysByDriver,
  groupVehicleDaysByVehicle,
  lastMileTimesheetTotal,
} from './lastMileGroups';
import { buildLastMileVehicleDays } from './lastMileReport';
import { formatRubPerKgRatio, formatWorkInterval } from './vehicleDayTexts';

/**
 * The accounting system's empty date, which must count as no date at all.
 */
const EMPTY = '0001-01-01T00:00:00';
/**
 * Null passes through, so an absent time can be compared as null. The rest is cut to minutes.
 */
const iso = (ms: number | null) => ms && new Date(ms).toISOString().slice(0, 16);

// In the first case two stages count as scheduled, and 09:05 on the 5th beats 18:00 on the 4th.
// "Отправлена" is neither kind, and `DateVr` is ignored because the history already tells the
// delivery. In the second, the empty `date` is passed over for `DateVr`, whose +03:00 turns 10:00
// into 07:00. In the last, the state is neither planned nor delivered, so `DateArrival` is not
// used.
test.each<[string, Perevozka, [scheduled: string | null, delivered: string | null]]>([
  [
    'the latest of each kind in the history, as they were written',
    {
      DateVr: '2026-03-08T00:00:00',
      Statuses: [
        { Stage: 'Поставлена на доставку в месте прибытия', Date: '2026-03-04T18:00:00' },
        { Stage: 'В доставке', Date: '2026-03-05T09:05:00' },
        { Stage: 'Доставлена', Date: '2026-03-05T14:30:00' },
        { Stage: 'Отправлена', Date: '2026-03-06T10:00:00' },
      ],
    },
    ['2026-03-05T09:05', '2026-03-05T14:30'],
  ],
  [
    'a history inside a record, with a stage that has not come yet',
    { Data: { Steps: [{ Status: 'Запланирована', date: EMPTY, DateVr: '2026-03-05T10:00:00+03:00' }] } },
    ['2026-03-05T07:00', null],
  ],
  [
    'no history: the dates of the shipment, but none of the year 1',
    { State: 'Доставлена', DateVr: '2026-03-05', DateArrival: EMPTY, DateDeliveryPlan: '2026-03-04T12:00:00' },
    ['2026-03-04T12:00', '2026-03-05T00:00'],
  ],
  [
    'delivered, and never planned',
    { State: 'Доставлена', DateVr: '2026-03-05' },
    ['2026-03-05T00:00', '2026-03-05T00:00'],
  ],
  ['still on the road', { State: 'В пути', DateVr: EMPTY, DateArrival: '2026-03-09' }, [null, null]],
])('times of a delivery: %s', (_, shipment, [scheduled, delivered]) => {
  const { scheduledAt, deliveredAt } = resolveDeliveryTimes(shipment);
  expect([iso(scheduledAt), iso(deliveredAt)]).toEqual([scheduled, delivered]);
});

/** Brought on a day of March 2026 at the given time. */
function delivery(day: string, time: string, fields: Perevozka = {}): Perevozka {
  // The defaults make a shipment that counts as last mile. `fields` is spread last, so a
  // `Statuses` given there replaces the whole history, `day` and `time` included.
  return {
    CitySender: 'Москва',
    CityReceiver: 'Калининград',
    PZV_Receiver: 'Адрес получателя',
    LMAutoReg: 'А123ВС/39',
    LMDriver: 'Ершов П.А.',
    PW: 100,
    Statuses: [{ Stage: 'Доставлена', Date: `2026-03-${day}T${time}` }],
    ...fields,
  };
}

const march = (...shipments: Perevozka[]) => buildLastMileVehicleDays(shipments, '2026-03-01', '2026-03-31');

test('a vehicle works from its first delivery of the day to the last', () => {
  // The second shipment was scheduled on the 4th, which is not the day of the row, so its start
  // falls back to its delivery at 17:45. The earliest start is then 09:10 and the latest end
  // 17:45, which makes 515 minutes.
  const { rows, summary } = march(
    delivery('05', '09:10:00', { PW: '1 200,5', Value: '0,25', Mest: 3 }),
    delivery('05', '17:45:00', {
      Statuses: [
        { Stage: 'Поставлена на доставку', Date: '2026-03-04T15:00:00' },
        { Stage: 'Доставлена', Date: '2026-03-05T17:45:00' },
      ],
    }),
    // Another driver, another day, and a plate that is none.
    delivery('05', '12:00:00', { LMDriver: 'Белов' }),
    delivery('06', '00:00:00', { LMAutoReg: 'нет' }),
    // None of these counts.
    delivery('05', '12:00:00', { PZV_Receiver: 'Терминал Калининград' }),
    delivery('05', '12:00:00', { LMAutoReg: 'авто', LMDriver: '' }),
    { ...delivery('05', '12:00:00'), Statuses: [{ Stage: 'Доставлена', Date: '2026-04-01T10:00:00' }] },
  );
  // Newest day first, then the larger paid weight: 1300.5 before 100 on the 5th. The 6th has a
  // date at midnight, which reads as no time, and its plate "нет" is dropped, so the driver
  // becomes the vehicle key.
  expect(rows.map((row) => [row.date, row.vehicleKey, row.driver, formatWorkInterval(row)])).toEqual([
    ['2026-03-06', 'Ершов П.А.', 'Ершов П.А.', '—'],
    ['2026-03-05', 'А123ВС', 'Ершов П.А.', '09:10 – 17:45 (8 ч 35 мин)'],
    ['2026-03-05', 'А123ВС', 'Белов', '12:00 – 12:00'],
  ]);
  expect(rows[1]?.totals).toEqual({ tripCount: 2, pw: 1300.5, weight: 0, volume: 0.25, places: 3 });
  // 1300.5 + 100 + 100 kg, over 2 + 1 + 1 trips.
  expect(summary).toEqual({ vehicleDays: 3, tripCount: 4, pw: 1500.5, volume: 0.25 });
});

// The first word must agree, and one set of initials must begin the other: "па" begins with "п"
// and with nothing, but not with "ап". "Павел Ершов" fails because "павел" is taken for the
// surname.
test.each([
  ['Ершов Павел Андреевич', 'ЕРШОВ П. А.', true],
  ['Ершов Павел Андреевич', 'Ершов П', true],
  ['Ершов Павел Андреевич', 'Ершов', true],
  ['Семёнов Пётр', 'Семенов П.', true],
  ['Ершов Павел Андреевич', 'Ершов А.П.', false],
  ['Ершов Павел Андреевич', 'Павел Ершов', false],
  ['', '', false],
])('%j and %j are one person: %s', (one, other, same) => {
  // Asked both ways round, as neither name is known to be the fuller one.
  expect([personNamesMatch(one, other), personNamesMatch(other, one)]).toEqual([same, same]);
});

test('a driver is the employee of that name, or the only one whom it fits', () => {
  // "Кузнецов А." fits two employees and finds nobody. "кузнецов алексей" would fit both by
  // initials as well, and is found only because an exact name is tried first. " . " normalizes to
  // nothing and must not match the employee with an empty name.
  const staff = ['', 'Кузнецов Андрей', 'Кузнецов Алексей', 'Белов Кирилл'].map((fullName) => ({ fullName }));
  const found = ['Кузнецов А.', 'кузнецов алексей', 'Белов', '—', ' . ', 'Рыбин'].map(
    (name) => findEmployeeByName(name, staff)?.fullName,
  );
  expect(found).toEqual([undefined, 'Кузнецов Алексей', 'Белов Кирилл', undefined, undefined, undefined]);
});

/**
 * Day keys join the employee's id and the date with two underscores. The 7th has no entry, which
 * stands for a known employee who earned nothing.
 */
const INDEX: DailyAccrualIndex = {
  employees: [
    { employeeId: 7, fullName: 'Ершов Павел Андреевич', department: '', accrualType: 'shift', accrualRate: 3000 },
  ],
  byEmployeeDay: new Map([
    ['7__2026-03-05', 3000],
    ['7__2026-03-06', 2000],
  ]),
};

test('a day with two vehicles is paid once, though each of them shows it', () => {
  const report = march(
    delivery('05', '10:00:00', { LMAutoType: 'ГАЗель' }),
    delivery('05', '11:00:00', { LMAutoReg: 'К774ОР/39', PW: 500 }),
    delivery('06', '10:00:00'),
    delivery('07', '10:00:00'),
    delivery('07', '10:00:00', { LMDriver: '', LMAutoReg: 'М001ММ/39', PW: 10 }),
  );
  // The `&&` below keeps two cases apart: 0 for a matched driver without pay, false for a driver
  // who was not matched.
  const dates = groupLastMileRowsByDate(report, INDEX);
  expect(
    dates.map(({ date, rows }) => [date, ...rows.map((row) => row.timesheetMatched && row.timesheetAccrual)]),
  ).toEqual([
    ['2026-03-07', 0, false],
    ['2026-03-06', 2000],
    ['2026-03-05', 3000, 3000],
  ]);
  // 3000 for the 5th, once despite two vehicles, plus 2000 for the 6th and 0 for the 7th.
  expect(lastMileTimesheetTotal(dates)).toBe(5000);

  const named = ({ key, label, subtitle, totals }: ReturnType<typeof groupVehicleDaysByDriver>[number]) =>
    [key, label, subtitle, totals.dayCount, totals.timesheetAccrual] as const;
  // A driver's card adds up its rows, so the 5th counts twice: 3000 + 3000 + 2000 + 0 = 8000. The
  // row without a driver is keyed by its vehicle, which keeps nameless drivers of different
  // vehicles apart.
  expect(groupVehicleDaysByDriver(report, INDEX).map(named)).toEqual([
    ['Ершов П.А.', 'Ершов П.А.', 'Ершов Павел Андреевич', 4, 8000],
    ['unknown-М001ММ', 'Водитель не указан', '—', 1, 0],
  ]);
  // Without an index all pay is 0. The order follows paid weight: 500, 300, 10. А123ВС has a type
  // only on the 5th, but a card is named by its newest day, the 7th, so the type is missing.
  expect(groupVehicleDaysByVehicle(report, null).map(named)).toEqual([
    ['К774ОР', 'К774ОР', 'Тип не указан', 1, 0],
    ['А123ВС', 'А123ВС', 'Тип не указан', 3, 0],
    ['М001ММ', 'М001ММ', 'Тип не указан', 1, 0],
  ]);
});

test('a driver who is written in two ways is paid once, too', () => {
  const other = { LMDriver: 'Ершов Павел', LMAutoReg: 'К774ОР/39' };
  // "Ершов П.А." and "Ершов Павел" both lead to employee 7. The total is keyed by the employee's
  // name, not by the written one, and so gives 3000, not 6000.
  const report = march(delivery('05', '10:00:00'), delivery('05', '11:00:00', other));
  expect(lastMileTimesheetTotal(groupLastMileRowsByDate(report, INDEX))).toBe(3000);
});

// The minutes are printed as given, not derived from the two times, which is why 40 can stand
// beside 09:00 – 10:35. Zero leaves the brackets out.
test.each([
  [95, '09:00 – 10:35 (1 ч 35 мин)'],
  [40, '09:00 – 10:35 (40 мин)'],
  [0, '09:00 – 10:35'],
])('%i minutes of work', (workMinutes, text) => {
  expect(formatWorkInterval({ firstAt: '09:00', lastAt: '10:35', workMinutes })).toBe(text);
});

test('what a kilogram costs has two decimals, or is not known', () => {
  // 1000 / 400 = 2.50, with a no-break space before the sign. Zero weight or zero pay gives the
  // dash, not an infinite or free kilogram.
  expect([formatRubPerKgRatio(1000, 400), formatRubPerKgRatio(1000, 0), formatRubPerKgRatio(0, 400)]).toEqual([
    '2.50\u00a0₽/кг',
    '—',
    '—',
  ]);
});
