/*
 * Invents the pickup sites of the sample companies and remembers them. Everything about a site
 * follows from one serial number made of the company's place in the list and the kind of site, so
 * street, house, contacts and hours stay the same from call to call.
 */
import type { PickupContact, PickupJobData } from '@/lib/pickup/records';
import { encodeSiteInstructions } from '@/lib/pickup/siteInstructions';
import { geocodeText } from '../addresses';
import { ALL_COMPANIES, type Company } from '../companies';
import { STREETS } from '../streets';

type Site = Pick<PickupJobData, 'address' | 'latitude' | 'longitude' | 'contacts' | 'warehouseHours' | 'instructions'>;

const PEOPLE = [
  'Ирина Громова',
  'Пётр Найдёнов',
  'Светлана Юрьевна',
  'Охрана',
  'Алексей, кладовщик',
  'Мария Ким',
  'Дежурный по складу',
] as const;

const HOURS = ['пн–пт 09:00–18:00, обед 13:00–14:00', 'ежедневно 08:00–20:00', 'пн–пт 10:00–17:00', ''] as const;

function contact(serial: number): PickupContact {
  // Serial 3 gives the fourth name, the digits 113-31, extension 103 and the second purpose. The
  // remainder of 90 plus 10 keeps both phone parts at two digits.
  return {
    name: PEOPLE[serial % PEOPLE.length] ?? '',
    phone: `+7 (000) 1${String(10 + (serial % 90))}-${String(10 + ((serial * 7) % 90))}-00`,
    extension: serial % 3 === 0 ? String(100 + serial) : '',
    purpose: serial % 2 === 0 ? 'Звонки' : 'Пропуск',
  };
}

const INSTRUCTIONS = encodeSiteInstructions({
  order: ['entry', 'pass', 'poa', 'call'],
  on: { entry: false, pass: true, poa: true, call: true },
  note: 'Въезд со двора, ворота 3. Пропуск заказан на номер машины.',
});

/**
 * Kept for the life of the module. Repeated calls return the same object, so a caller that changed
 * it would change it for all later ones.
 */
const known = new Map<string, Site>();

/** Where a company's cargo is fetched, and who is there. Each has two places: the main one, and another. */
export function siteOf(company: Company, place: 'main' | 'other'): Site {
  const key = `${company.inn} ${place}`;
  const site = known.get(key) ?? makeSite(company, place);
  known.set(key, site);
  return site;
}

function makeSite(company: Company, place: 'main' | 'other'): Site {
  // Even for main sites and odd for others: the company at index 2 has 4 and 5.
  const serial = ALL_COMPANIES.indexOf(company) * 2 + (place === 'main' ? 0 : 1);
  const streets = STREETS[company.city];
  const { name, town = '' } = streets[serial % streets.length] ?? streets[0];
  // Serial 4 gives house 17. An empty town is dropped so that the text has no leading comma; if
  // nothing is found, the address is the bare street name and the coordinates are null.
  const spot = geocodeText([town, name, 5 + serial * 3].filter(Boolean).join(', '), company.city);
  return {
    address: spot?.fullAddress ?? name,
    latitude: spot?.point.lat ?? null,
    longitude: spot?.point.lon ?? null,
    contacts: place === 'main' ? [contact(serial), contact(serial + 1)] : [contact(serial + 3)],
    warehouseHours: HOURS[serial % HOURS.length] ?? '',
    instructions: serial % 3 === 0 ? INSTRUCTIONS : '',
  };
}
