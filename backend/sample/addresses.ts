import { type AddressSuggestion, type GeocodeAnswer, type GeoPoint, readGeoPoint } from '@/lib/calculator/records';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { ApiError } from '../request';
import { STREETS, type Street } from './streets';
import { readTypedAddress } from './typedAddress';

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

/** Known streets whose town and name hold every typed word. A street that none of them is, is as good: with its house it
 * comes first, without one its name may be the beginning of a known one. */
function findStreets(query: string, city: CityKey): { streets: Street[]; house: string } {
  const { house, street: typed } = readTypedAddress(query, city);
  const wanted = words(query).filter((word) => !/^\d/.test(word) && !words(cityLabel(city)).includes(word));
  if (wanted.length === 0) return { streets: [], house };
  const known = STREETS[city].filter((street) => {
    const parts = words(`${street.town ?? ''} ${street.name}`);
    return wanted.every((word) => parts.some((part) => part.startsWith(word)));
  });
  const isNew = typed && (house ? known.every((street) => street.town !== typed.town) : known.length === 0);
  return { streets: isNew ? [typed, ...known] : known, house };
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
function geocodePoint(point: GeoPoint, city: CityKey): GeocodeAnswer | null {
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

export function readCity(value: unknown): CityKey {
  return value === 'kaliningrad' ? 'kaliningrad' : 'moscow';
}

/** The address of a request, or its spot on the map. */
export function answerGeocode(body: WireRecord): GeocodeAnswer {
  const city = readCity(body.city);
  const point = readGeoPoint(body);
  const found = point ? geocodePoint(point, city) : geocodeText(asText(body.address), city);
  if (!found) throw new ApiError(404, 'Адрес не найден');
  return found;
}

/** Of an address as the forms send it. */
export function fullAddressOf(address: unknown): string {
  return isRecord(address) ? asText(address.fullAddress) : '';
}
