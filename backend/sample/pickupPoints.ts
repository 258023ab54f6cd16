/*
 * Lists the pickup points of the sample companies as records with the accounting system's field
 * names. A compact table groups the points by owner, and the builder unfolds it into a flat list,
 * working out link and print code from the positions in the table. Moving a company or a point
 * therefore changes the identity of those after it. The table deliberately mixes confirmed points,
 * unconfirmed ones and one without city or region.
 */
import type { WireRecord } from '@/lib/wire/record';
import { COMPANIES, type Company } from './companies';

/** Place and address, the region, and whether somebody has confirmed the point on the map. */
type Point = readonly [name: string, city: string, region: string, confirmed?: readonly [number, number]];

const KALININGRAD_REGION = 'Калининградская область';
const MOSCOW_REGION = 'Московская область';

/** The company whose points they are; the others have none. */
const POINTS: readonly (readonly [Company, readonly Point[]])[] = [
  [
    COMPANIES.yantar,
    [
      ['Склад «Янтарный берег», ул. Портовая, 24', 'Калининград', KALININGRAD_REGION, [54.6962, 20.4718]],
      ['Цех огранки, г. Светлогорск, Октябрьская ул., 7', 'Светлогорск', KALININGRAD_REGION],
      ['Шоурум на Пятницкой, 41', 'Москва', 'Москва', [55.7391, 37.6285]],
      ['Фулфилмент «Янтарный берег», Рябиновая ул., 55', 'Москва', 'Москва'],
      // No map finds it.
      ['Павильон 14-Б у старых ворот', 'Москва', 'Москва'],
      ['Передвижная выставка', '', ''],
      ['Терминал Москва, Подольск, Складской проезд, 4', 'Подольск', MOSCOW_REGION, [55.4312, 37.5458]],
      ['Терминал Калининград, Причальная улица, 12', 'Калининград', KALININGRAD_REGION, [54.6893, 20.4361]],
    ],
  ],
  [
    COMPANIES.parcels,
    [
      ['Постамат 5 POST, Ленинский пр-т, 83', 'Калининград', KALININGRAD_REGION, [54.7148, 20.5021]],
      ['Постамат 5 POST, ул. Киевская, 80', 'Калининград', KALININGRAD_REGION],
      ['Постамат 5 POST, г. Черняховск, ул. Пионерская, 2', 'Черняховск', KALININGRAD_REGION],
      ['Постамат 5 POST, г. Балтийск, пр-т Ленина, 19', 'Балтийск', KALININGRAD_REGION],
      ['Сортировочный центр 5 POST, г. Химки, ул. Заводская, 3', 'Химки', MOSCOW_REGION],
    ],
  ],
  [COMPANIES.svet, [['Склад «Альтаир Свет», ш. Энтузиастов, 56', 'Москва', 'Москва']]],
  [COMPANIES.apteka, [['Аптечный склад, ул. Дзержинского, 130', 'Калининград', KALININGRAD_REGION]]],
  [COMPANIES.knigi, [['Книжный склад, г. Мытищи, Волковское ш., 5', 'Мытищи', MOSCOW_REGION]]],
];

/** As the accounting system lists them. */
export function buildPickupPoints(): WireRecord[] {
  return POINTS.flatMap(([owner, points], place) =>
    points.map(([name, city, region, confirmed], index) => {
      // The hundreds tell the company and the rest the point: the fourth point of the first
      // company is 103. Numbers stay distinct while a company has at most 100 points, and the link
      // keeps its shape while they have three digits, that is up to nine companies.
      const number = (place + 1) * 100 + index;
      // Coordinates are added just for confirmed points; for the others the field is absent
      // altogether, not null. The sender and receiver name is filled even where the owner's name
      // is left blank.
      return {
        Ссылка: `9d1f0${number}-5c2e-11ee-a7b4-000000000${number}`,
        Наименование: name,
        КодДляПечати: `ПВЗ-${number}`,
        ГородНаименование: city,
        РегионНаименование: region,
        // Of one owner only the tax number is known.
        ВладелецНаименование: owner === COMPANIES.knigi ? '' : owner.name,
        ВладелецИНН: owner.inn,
        ОтправительПолучательНаименование: owner.name,
        ...(confirmed && {
          ПодтвержденныеКоординаты: { latitude: confirmed[0], longitude: confirmed[1], fullAddress: name },
        }),
      };
    }),
  );
}
