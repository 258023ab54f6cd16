import type { AddressSuggestion, GeocodeAnswer, GeoPoint } from '@/lib/calculator/records';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';

interface Street {
  name: string;
  /** A town of the region; the city itself when left out. */
  town?: string;
  lat: number;
  lon: number;
}

/** Streets that exist in every Russian town, on made-up spots. */
const STREETS: Record<CityKey, readonly Street[]> = {
  moscow: [
    { name: 'Садовая улица', lat: 55.7712, lon: 37.6031 },
    { name: 'Лесная улица', lat: 55.7809, lon: 37.5893 },
    { name: 'Складочный проезд', lat: 55.8021, lon: 37.5924 },
    { name: 'Заводская улица', lat: 55.7066, lon: 37.7128 },
    { name: 'Промышленный проезд', lat: 55.6841, lon: 37.4907 },
    { name: 'Набережная улица', lat: 55.7382, lon: 37.5519 },
    { name: 'Вокзальная улица', lat: 55.6594, lon: 37.4782 },
    { name: 'Новая улица', lat: 55.8643, lon: 37.4301 },
    { name: 'Складской проезд', town: 'Подольск', lat: 55.4312, lon: 37.5458 },
    { name: 'Железнодорожная улица', town: 'Подольск', lat: 55.4296, lon: 37.5651 },
    { name: 'Центральная улица', town: 'Химки', lat: 55.8894, lon: 37.4449 },
    { name: 'Полевая улица', town: 'Коломна', lat: 55.0937, lon: 38.7688 },
  ],
  kaliningrad: [
    { name: 'Портовая улица', lat: 54.6944, lon: 20.4731 },
    { name: 'Причальная улица', lat: 54.6893, lon: 20.4361 },
    { name: 'Янтарная улица', lat: 54.7241, lon: 20.5297 },
    { name: 'Парковая улица', lat: 54.7315, lon: 20.4808 },
    { name: 'Озёрная улица', lat: 54.7287, lon: 20.5073 },
    { name: 'Садовая улица', lat: 54.7019, lon: 20.5412 },
    { name: 'Заводская улица', lat: 54.6731, lon: 20.5026 },
    { name: 'Морская улица', town: 'Светлогорск', lat: 54.9421, lon: 20.1563 },
    { name: 'Лесная улица', town: 'Гурьевск', lat: 54.7702, lon: 20.6034 },
    { name: 'Победная улица', town: 'Советск', lat: 55.0801, lon: 21.8857 },
  ],
};

const MOST_SUGGESTIONS = 8;

function words(text: string): string[] {
  return (
    text
      .toLowerCase()
      .replaceAll('ё', 'е')
      .match(/[\p{L}\d]+/gu) ?? []
  );
}

function fullAddress(city: CityKey, { name, town }: Street, house: string): string {
  return [town ?? cityLabel(city), name, house].filter(Boolean).join(', ');
}

/** Houses with higher numbers lie further along the street. */
function housePoint({ lat, lon }: Street, house: string): GeoPoint {
  const step = (Number.parseInt(house, 10) || 0) * 0.00009;
  return { lat: Math.round((lat + step) * 1e6) / 1e6, lon: Math.round((lon + step) * 1e6) / 1e6 };
}

/** Streets whose town and name hold every typed word, and the typed house number. */
function findStreets(query: string, city: CityKey): { streets: Street[]; house: string } {
  const typed = words(query).filter((word) => !words(cityLabel(city)).includes(word));
  const house = typed.findLast((word) => /^\d/.test(word)) ?? '';
  const wanted = typed.filter((word) => !/^\d/.test(word));
  if (wanted.length === 0) return { streets: [], house };
  const streets = STREETS[city].filter((street) => {
    const known = words(`${street.town ?? ''} ${street.name}`);
    return wanted.every((word) => known.some((part) => part.startsWith(word)));
  });
  return { streets, house };
}

/** Only a house has a point; a street has to be geocoded. */
export function suggestAddresses(query: string, city: CityKey): AddressSuggestion[] {
  const { streets, house } = findStreets(query, city);
  return streets.slice(0, MOST_SUGGESTIONS).map((street) => {
    const address = fullAddress(city, street, house);
    return {
      id: address,
      uri: `sample:${address}`,
      fullAddress: address,
      label: [street.name, house].filter(Boolean).join(', '),
      ...(house && { point: housePoint(street, house) }),
    };
  });
}

export function geocodeText(text: string, city: CityKey): GeocodeAnswer | null {
  const warehouse = CALC_WAREHOUSES[city];
  if (text === warehouse.fullAddress) return { label: warehouse.label, fullAddress: text, point: warehouse.point };
  const { streets, house } = findStreets(text, city);
  const [street] = streets;
  if (!street) return null;
  const address = fullAddress(city, street, house);
  return {
    label: [street.name, house].filter(Boolean).join(', '),
    fullAddress: address,
    point: housePoint(street, house),
  };
}

/** The nearest street of the region; null for a spot far away from all of them. */
export function geocodePoint(point: GeoPoint, city: CityKey): GeocodeAnswer | null {
  const near = STREETS[city]
    .map((street) => ({ street, km: distanceKm(street, point) }))
    .reduce((best, candidate) => (candidate.km < best.km ? candidate : best));
  if (near.km > 60) return null;
  const house = String(1 + (Math.round((point.lat + point.lon) * 1e4) % 80));
  return {
    label: `${near.street.name}, ${house}`,
    fullAddress: fullAddress(city, near.street, house),
    point,
  };
}

export function distanceKm(a: GeoPoint, b: GeoPoint): number {
  const radians = Math.PI / 180;
  const x = (b.lon - a.lon) * radians * Math.cos(((a.lat + b.lat) / 2) * radians);
  const y = (b.lat - a.lat) * radians;
  return Math.hypot(x, y) * 6371;
}

/** Roads are about a quarter longer than the straight line. */
export function roadKmFromWarehouse(city: CityKey, point: GeoPoint): number {
  return Math.round(distanceKm(CALC_WAREHOUSES[city].point, point) * 12.5) / 10;
}
