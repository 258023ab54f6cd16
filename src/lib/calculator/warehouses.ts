import { COMPANY_REQUISITES } from '@/lib/companyDetails';
import { CONTACT_EMAIL, setting } from '@/lib/settings';
import type { GeoPoint, PickedAddress } from './records';
import type { CityKey } from './transportModes';

export interface CalcWarehouse {
  code: string;
  label: string;
  fullAddress: string;
  hours: string;
  phone: string;
  email: string;
  point: GeoPoint;
}

const HOURS = 'ежедневно 09:00–18:00';
const [MOSCOW_OFFICE, KALININGRAD_OFFICE] = COMPANY_REQUISITES.offices;

/** The company's terminals, where cargo is handed in and picked up. A deployment sets its own; the samples are invented. */
export const CALC_WAREHOUSES: Record<CityKey, CalcWarehouse> = {
  moscow: {
    code: 'WH_MSK',
    label: 'Склад QUARN, Москва',
    fullAddress: setting('MOSCOW_WAREHOUSE_ADDRESS', 'Московская область, Подольск, Складской проезд, 4'),
    hours: HOURS,
    phone: MOSCOW_OFFICE.phone,
    email: CONTACT_EMAIL,
    point: pointSetting('MOSCOW_WAREHOUSE_POINT', '55.4312, 37.5458'),
  },
  kaliningrad: {
    code: 'WH_KGD',
    label: 'Склад QUARN, Калининград',
    fullAddress: setting('KALININGRAD_WAREHOUSE_ADDRESS', 'Калининград, Причальная улица, 12'),
    hours: HOURS,
    phone: KALININGRAD_OFFICE.phone,
    email: CONTACT_EMAIL,
    point: pointSetting('KALININGRAD_WAREHOUSE_POINT', '54.6893, 20.4361'),
  },
};

/** Latitude and longitude. The build draws a map from them, so an unreadable value stops it: no map is better than a wrong one. */
/* @__NO_SIDE_EFFECTS__ */
function pointSetting(name: string, sample: string): GeoPoint {
  const text = setting(name, sample);
  const [, lat, lon] = /^(-?\d+(?:\.\d+)?)[,;\s]+(-?\d+(?:\.\d+)?)$/.exec(text) ?? [];
  if (!lat || !lon) throw new Error(`VITE_${name} is no latitude and longitude: ${text}`);
  return { lat: Number(lat), lon: Number(lon) };
}

export function getCalcWarehouse(city: CityKey): CalcWarehouse {
  return CALC_WAREHOUSES[city];
}

/** The warehouse as a point of departure or destination. */
export function warehousePickedAddress(city: CityKey): PickedAddress {
  const { code, label, fullAddress, point } = getCalcWarehouse(city);
  return { label, fullAddress, point, city, sourceId: code };
}
