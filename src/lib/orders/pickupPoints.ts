import type { CityKey } from '@/lib/calculator/transportModes';
import { OWN_WAREHOUSE_POINT_MARKERS } from '@/lib/settings';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { comparableText } from '@/lib/wire/searchText';

/** A pickup point under the accounting system's own field names; it keeps all further ones. */
export interface PickupPoint extends WireRecord {
  /** Its reference in the accounting system. */
  Ссылка: string;
  Наименование: string;
  КодДляПечати: string;
  ГородНаименование: string;
  РегионНаименование: string;
  ВладелецНаименование: string;
  ВладелецИНН: string;
  /** Whose parcels are handed in or out here. */
  ОтправительПолучательНаименование: string;
}

export function readPickupPoints(answer: unknown): PickupPoint[] {
  return rowsOf(answer, ['pvz']).map((row) => ({
    ...row,
    Ссылка: asText(row.Ссылка),
    Наименование: asText(row.Наименование),
    КодДляПечати: asText(row.КодДляПечати),
    ГородНаименование: asText(row.ГородНаименование),
    РегионНаименование: asText(row.РегионНаименование),
    ВладелецНаименование: asText(row.ВладелецНаименование),
    ВладелецИНН: asText(row.ВладелецИНН),
    ОтправительПолучательНаименование: asText(row.ОтправительПолучательНаименование),
  }));
}

/** Who is met at a place; nobody yet. */
export const EMPTY_PARTY_CONTACT = { inn: '', companyName: '', phone: '', contactName: '' };

const digits = (text: string) => text.replace(/\D/g, '');

/** Everything by which people know the point, as a `comparableText`. */
export function pickupPointSearchText(point: PickupPoint): string {
  const { Наименование, ГородНаименование, РегионНаименование, ОтправительПолучательНаименование, КодДляПечати } =
    point;
  const names = [Наименование, ГородНаименование, РегионНаименование, ОтправительПолучательНаименование, КодДляПечати];
  return comparableText(names.filter(Boolean).join(' '));
}

/** The carrier's own terminals stand in the catalogue too; forms offer them as the warehouse of the city. */
export function isOwnWarehousePoint(point: PickupPoint): boolean {
  const text = pickupPointSearchText(point);
  const { moscow, kaliningrad } = OWN_WAREHOUSE_POINT_MARKERS;
  return text.includes(moscow) || (text.includes(kaliningrad) && text.includes('12'));
}

export function withoutOwnWarehousePoints(points: readonly PickupPoint[]): PickupPoint[] {
  return points.filter((point) => !isOwnWarehousePoint(point));
}

export function pickupPointsOwnedByInn(points: readonly PickupPoint[], inn: string): PickupPoint[] {
  const owner = digits(inn);
  return owner ? withoutOwnWarehousePoints(points).filter((point) => digits(point.ВладелецИНН) === owner) : [];
}

/** Kaliningrad first: its region's name stands beside every town there. Null when nothing tells the city. */
export function pickupPointCity(point: PickupPoint): CityKey | null {
  const text = pickupPointSearchText(point);
  if (text.includes('калининград')) return 'kaliningrad';
  return /москва|московск/.test(text) ? 'moscow' : null;
}

/** With a tax number, even an empty one, only what its owner has. A point of an unknown city is offered in both. */
export function filterPickupPointsForCity(points: readonly PickupPoint[], city: CityKey, inn?: string): PickupPoint[] {
  const offered = inn === undefined ? withoutOwnWarehousePoints(points) : pickupPointsOwnedByInn(points, inn);
  return offered.filter((point) => (pickupPointCity(point) ?? city) === city);
}

export interface ConfirmedCoords {
  latitude: number;
  longitude: number;
  fullAddress: string;
}

/** Where somebody has seen the point on the map; null while nobody has. */
export function pickupPointConfirmedCoords({ ПодтвержденныеКоординаты: coords }: PickupPoint): ConfirmedCoords | null {
  if (!isRecord(coords)) return null;
  const { latitude, longitude, fullAddress } = coords;
  if (typeof latitude !== 'number' || typeof longitude !== 'number') return null;
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return null;
  return { latitude, longitude, fullAddress: asText(fullAddress) };
}

export function pickupPointLabel({ Наименование, ГородНаименование }: PickupPoint): string {
  return ГородНаименование ? `${Наименование} · ${ГородНаименование}` : Наименование;
}

/** As the search for coordinates takes it. */
export function pickupPointAddressText({ Наименование, ГородНаименование, РегионНаименование }: PickupPoint): string {
  return [Наименование, ГородНаименование, РегионНаименование].filter(Boolean).join(', ');
}
