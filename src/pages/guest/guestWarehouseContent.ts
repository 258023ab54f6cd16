/*
 * Builds the guest site's warehouse list from the calculator's warehouse table, adding a city name
 * and shared opening hours.
 */
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';

export interface GuestWarehouse {
  city: string;
  hours: string;
  address: string;
  phone: string;
  email: string;
  lat: number;
  lon: number;
}

const HOURS = 'ежедневно с 09:00-18:00';

function guestWarehouse(city: string, key: keyof typeof CALC_WAREHOUSES): GuestWarehouse {
  const { fullAddress, phone, email, point } = CALC_WAREHOUSES[key];
  // Spreading `point` supplies the `lat` and `lon` that GuestWarehouse requires.
  return { city, hours: HOURS, address: fullAddress, phone, email, ...point };
}

export const GUEST_WAREHOUSES: readonly GuestWarehouse[] = [
  guestWarehouse('Москва', 'moscow'),
  guestWarehouse('Калининград', 'kaliningrad'),
];
