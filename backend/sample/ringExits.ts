/*
 * Provides the exits of two ring roads and the terminals by which tariffs are reckoned. A ring is
 * stored as a centre, two radii and one text of names; builtInExits spreads the names evenly over
 * that ellipse and computes a point for each. The position of a name in the text therefore decides
 * both its code and its coordinates.
 */
import type { GeoPoint } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';

export interface RingExit extends GeoPoint {
  id: number;
  city_code: CityKey;
  code: string;
  name: string;
  active: boolean;
}

export interface TariffHub extends GeoPoint {
  id: number;
  code: string;
  name: string;
  role: CityKey;
}

interface Ring {
  prefix: string;
  centre: GeoPoint;
  /** Half of its height and of its width, in degrees. */
  radius: GeoPoint;
  /** Clockwise from the east, at about the same distance from one to the next. */
  names: string;
}

/**
 * Adding or removing a name renumbers the codes after it and also shifts points before it, since
 * the angle between neighbours depends on how many names there are.
 */
const RINGS: Record<CityKey, Ring> = {
  moscow: {
    prefix: 'MKAD',
    centre: { lat: 55.7395, lon: 37.6055 },
    radius: { lat: 0.1665, lon: 0.237 },
    names: `Шоссе Энтузиастов, Носовихинское шоссе, Косинское шоссе, Лермонтовский проспект, Рязанский проспект,
      Новорязанское шоссе, Верхние Поля, Капотня, Бесединское шоссе, Ореховый бульвар, Каширское шоссе, Липецкая улица,
      Бирюлёво, Варшавское шоссе, Старобитцевская улица, Ясенево, Новоясеневский проспект, Калужское шоссе,
      Ленинский проспект, Киевское шоссе, Озёрная улица, Боровское шоссе, Сколковское шоссе, Можайское шоссе,
      Рублёвское шоссе, Молодогвардейская улица, Мякинино, Новорижское шоссе, Строгино, Волоколамское шоссе,
      Пятницкое шоссе, Путилковское шоссе, Куркинское шоссе, Машкинское шоссе, Ленинградское шоссе, Коровинское шоссе,
      Дмитровское шоссе, Челобитьевское шоссе, Алтуфьевское шоссе, Осташковское шоссе, Ярославское шоссе,
      Лосиный Остров, Открытое шоссе, Щёлковское шоссе, Байкальская улица, Измайлово, Реутов`,
  },
  kaliningrad: {
    prefix: 'KAD',
    centre: { lat: 54.7125, lon: 20.5105 },
    radius: { lat: 0.0705, lon: 0.1195 },
    names: `Черняховское шоссе, Большое Исаково, Гвардейский проспект, Южный обход, Багратионовское шоссе, Луговое,
      Мамоновское шоссе, Ладушкинская улица, Портовая улица, Причальная улица, Балтийское шоссе, Взморье,
      Люблинское шоссе, Светлогорское шоссе, Чкаловск, Зеленоградское шоссе, Невское, Гурьевск, Полесское шоссе,
      Приморское кольцо`,
  },
};

/** The list that the carrier keeps of a ring road. */
export function builtInExits(city: CityKey): Omit<RingExit, 'id'>[] {
  const { prefix, centre, radius, names } = RINGS[city];
  // Trimming also removes the line breaks and indentation inside the template texts. A comma
  // always separates, so no name may contain one.
  const list = names.split(',').map((name) => name.trim());
  return list.map((name, index) => {
    // The first name lies due east, at angle 0. Subtracting the sine from the latitude makes the
    // order run clockwise, through the south. Of the 20 names of Kaliningrad, index 5 is a quarter
    // turn: Луговое gets lat 54.7125 - 0.0705 = 54.642 and the longitude of the centre, 20.5105.
    // Coordinates are rounded to six decimals.
    const angle = (index / list.length) * 2 * Math.PI;
    return {
      city_code: city,
      code: `${prefix}_${String(index + 1).padStart(3, '0')}`,
      name,
      lat: Math.round((centre.lat - radius.lat * Math.sin(angle)) * 1e6) / 1e6,
      lon: Math.round((centre.lon + radius.lon * Math.cos(angle)) * 1e6) / 1e6,
      active: true,
    };
  });
}

/**
 * One terminal for each city key, told apart by `role`. Unlike the exits, these have fixed ids and
 * coordinates.
 */
export const TARIFF_HUBS: readonly TariffHub[] = [
  { id: 1, code: 'HUB_MSK', name: 'Терминал Москва', role: 'moscow', lat: 55.4312, lon: 37.5458 },
  { id: 2, code: 'HUB_KGD', name: 'Терминал Калининград', role: 'kaliningrad', lat: 54.6893, lon: 20.4361 },
];
