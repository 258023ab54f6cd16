import { CONTACT_EMAIL } from '@/lib/settings';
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

/** The company's terminals, where cargo is handed in and picked up. */
export const CALC_WAREHOUSES: Record<CityKey, CalcWarehouse> = {
  moscow: {
    code: 'WH_MSK',
    label: 'Склад QUARN, Москва',
    fullAddress: 'Московская область, Подольск, Складской проезд, 4',
    hours: HOURS,
    phone: '+7 (495) 000-00-00',
    email: CONTACT_EMAIL,
    point: { lat: 55.4312, lon: 37.5458 },
  },
  kaliningrad: {
    code: 'WH_KGD',
    label: 'Склад QUARN, Калининград',
    fullAddress: 'Калининград, Причальная улица, 12',
    hours: HOURS,
    phone: '+7 (401) 200-00-00',
    email: CONTACT_EMAIL,
    point: { lat: 54.6893, lon: 20.4361 },
  },
};

export function getCalcWarehouse(city: CityKey): CalcWarehouse {
  return CALC_WAREHOUSES[city];
}

/** The warehouse as a point of departure or destination. */
export function warehousePickedAddress(city: CityKey): PickedAddress {
  const { code, label, fullAddress, point } = getCalcWarehouse(city);
  return { label, fullAddress, point, city, sourceId: code };
}
