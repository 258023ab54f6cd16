/*
 * Builds the sample's resources for pickups: for each of two cities its drivers, its vehicles and
 * one depot, in one flat list. The tables above hold just what differs from one entry to the next,
 * and buildDirectory lays them over common defaults. Ids are computed from the city's and the
 * entry's place, so the order of the tables is part of the data.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';
import type { DriverResource, VehicleResource } from '@/lib/pickup/records';
import { SAMPLE_LOGINS } from '../logins';
import type { StoredResource } from './records';

/**
 * What is left out falls back to the defaults in buildDirectory: an own driver without a carrier
 * or note, and active.
 */
interface Driver {
  name: string;
  login: string;
  phone: string;
  data?: Partial<DriverResource['data']>;
  active?: boolean;
}

/** The first two work in both cities, so that each has a day wherever one looks. */
function driversOf(city: CityKey): Driver[] {
  // The place in this list goes into the id, so inserting a driver anywhere but at the end
  // renumbers those after it. The first two get one record per city, with ids 1 and 21 for the
  // first, under the same login.
  return [
    { name: 'Ершов Павел Андреевич', login: SAMPLE_LOGINS.driver.login, phone: '+7 (000) 000-21-39' },
    {
      name: 'Соколова Марина Игоревна',
      login: SAMPLE_LOGINS.staff.login,
      phone: '+7 (000) 000-24-39',
      data: { phoneExtra: '+7 (000) 000-25-39' },
    },
    {
      name: city === 'moscow' ? 'Гусев Роман Ильич' : 'Белов Кирилл Олегович',
      login: city === 'moscow' ? 'gusev@quarn.example' : SAMPLE_LOGINS.hiredDriver.login,
      phone: '+7 (000) 000-22-39',
      data: { type: 'hired', carrier: 'ИП Белов К. О.', note: 'Без выезда за пределы области' },
    },
    {
      name: 'Тарасов Виктор Юрьевич',
      login: 'tarasov@quarn.example',
      phone: '+7 (000) 000-23-39',
      data: { note: 'В отпуске' },
      active: false,
    },
  ];
}

/**
 * Without the third element the vehicle is active.
 */
type Vehicle = [name: string, data: Partial<VehicleResource['data']>, active?: boolean];

/**
 * Here, too, the place decides the id: the first vehicle is 11 in Moscow and 31 in Kaliningrad.
 */
const VEHICLES: Record<CityKey, readonly Vehicle[]> = {
  moscow: [
    [
      'ГАЗель «Север»',
      { plate: 'Е421КА 77', model: 'ГАЗель Next', capacityKg: '1500', capacityM3: '12', pallets: '4' },
    ],
    [
      'Спринтер',
      { plate: 'О107ММ 77', model: 'Mercedes Sprinter', capacityKg: '2000', capacityM3: '16', permits: 'ТТК' },
    ],
    // Not enough for the draft route that it stands on.
    ['Малый фургон', { plate: 'К530ТН 77', model: 'Ford Transit', capacityKg: '750', capacityM3: '6' }],
    ['Ивеко', { plate: 'В218РУ 77', model: 'Iveco Daily', capacityKg: '3500', note: 'На ремонте' }, false],
  ],
  kaliningrad: [
    ['ГАЗель «Янтарь»', { plate: 'Н614АВ 39', model: 'ГАЗель NN', capacityKg: '1500', capacityM3: '12', pallets: '4' }],
    ['Крафтер', { plate: 'Т802СО 39', model: 'Volkswagen Crafter', capacityKg: '2000', capacityM3: '16' }],
    ['Малый фургон', { plate: 'М045ЕК 39', model: 'Peugeot Boxer', capacityKg: '750', capacityM3: '6' }],
    [
      'Старый тент',
      { plate: 'А377ХО 39', model: 'ГАЗель Бизнес', capacityKg: '1500', note: 'Не прошёл осмотр' },
      false,
    ],
  ],
};

/**
 * Fills whatever a row of VEHICLES leaves out. Capacities are text, and an empty one means that
 * none is given, as with the pallets of the vans.
 */
const PLAIN_VEHICLE: VehicleResource['data'] = {
  type: 'own',
  plate: '',
  model: '',
  bodyType: 'Фургон',
  loading: 'Задняя',
  permits: 'Без ограничений',
  dimensions: '420×210×210',
  capacityKg: '',
  capacityM3: '',
  pallets: '',
  lift: 'Нет',
  note: '',
};

/** Drivers, vehicles and the depot of both cities. */
export function buildDirectory(): StoredResource[] {
  // The order of the cities fixes their ids: Moscow takes 1 to 20, Kaliningrad 21 to 40.
  return (['moscow', 'kaliningrad'] as const).flatMap((city, index) => {
    // Within a city's twenty, drivers start at 1, vehicles at 11, and the depot is 20. More than
    // ten drivers or nine vehicles would make ids collide.
    const id = (place: number) => String(index * 20 + place);
    const common = { city, version: 1, active: true };
    // This phone is the depot's; inside the callback for drivers the name stands for the driver's
    // own.
    const { label, fullAddress, phone } = CALC_WAREHOUSES[city];
    return [
      ...driversOf(city).map(({ name, login, phone, data, active = true }, place): StoredResource => {
        // The driver's own data is spread after these, so that 'hired' replaces 'own'.
        const plain = { type: 'own', phoneExtra: '', carrier: '', note: '' } as const;
        return {
          ...common,
          id: id(place + 1),
          kind: 'driver',
          name,
          active,
          data: { ...plain, login, phone, ...data },
        };
      }),
      ...VEHICLES[city].map(([name, data, active = true], place): StoredResource => {
        // active has to follow common, which sets it to true.
        return { ...common, id: id(place + 11), kind: 'vehicle', name, active, data: { ...PLAIN_VEHICLE, ...data } };
      }),
      {
        ...common,
        id: id(20),
        kind: 'depot',
        name: label,
        // Pickups come in at any hour.
        data: { address: fullAddress, from: '00:00', to: '23:59', phone, directionsUrl: '', note: '' },
      },
    ];
  });
}
