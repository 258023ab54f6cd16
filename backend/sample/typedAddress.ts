import type { GeoPoint } from '@/lib/calculator/records';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { createRandom } from './random';
import { STREETS, type Street } from './streets';

/** Also "5, к. 2, оф. 12". */
const HOUSE =
  /(?:^|[\s,]+)(?:д(?:ом)?[.\s№]*)?(\d[\p{L}\d/]*(?:[\s,]*(?:к|корп|корпус|стр|строение|оф|офис|кв|квартира|пом|помещение)[.\s№]*\d+\p{L}?)*)$/iu;
const REGION = /^(?:рф|россия)$|область|обл(?!\p{L})|округ|район|р-н/iu;

const KIND = /^(?:улица|проспект|проезд|переулок|шоссе|набережная|бульвар|площадь|тупик|аллея)$/;
const SHORT_KINDS: Record<string, string> = {
  ул: 'улица',
  'пр-т': 'проспект',
  просп: 'проспект',
  'пр-д': 'проезд',
  пер: 'переулок',
  ш: 'шоссе',
  наб: 'набережная',
  'б-р': 'бульвар',
  пл: 'площадь',
};

/** The house at the end of an address, and the street before it, which need not be a known one. */
export function readTypedAddress(text: string, city: CityKey): { house: string; street: Street | null } {
  const address = text.trim().replace(/[\s,.]+$/, '');
  const house = HOUSE.exec(address)?.[1] ?? '';
  const towns = STREETS[city].flatMap(({ town }) => town ?? []);
  const place = new RegExp(
    `(?<!\\p{L})(?:г(?:ород)?[.\\s]+)?(${[cityLabel(city), ...towns].join('|')})(?!\\p{L})`,
    'giu',
  );
  const named = [...address.matchAll(place)].map((match) => match[1]?.toLowerCase());
  const rest = address
    .replace(HOUSE, '')
    .replace(place, ',')
    .split(',')
    .map((part) => part.trim())
    // A postal code and the "г" of "Калининград г" name no place.
    .filter((part) => /\p{L}{2}/u.test(part) && !REGION.test(part));
  const name = streetName(rest.at(-1) ?? '');
  if (!name) return { house, street: null };
  const town = towns.find((known) => named.includes(known.toLowerCase())) ?? (rest.length > 1 ? rest[0] : undefined);
  return { house, street: { name, ...(town && { town }), ...spotOf(name, town, city) } };
}

/** "ленина" is "улица Ленина", "варшавское ш." is "Варшавское шоссе". */
function streetName(written: string): string {
  const words = written.split(/\s+/).map((word) => {
    const plain = word.toLowerCase().replace(/\.$/, '');
    const kind = SHORT_KINDS[plain] ?? plain;
    return KIND.test(kind) ? kind : capitalized(word);
  });
  const name = words.join(' ');
  if (words.some((word) => KIND.test(word))) return words.length > 1 ? name : '';
  if (!/[а-яё]{3}/i.test(name)) return '';
  if (name.endsWith('ая')) return `${name} улица`;
  if (name.endsWith('ое')) return `${name} шоссе`;
  return /[иыо]й$/.test(name) ? `${name} проспект` : `улица ${name}`;
}

/** Also the second half of a double name; "3-я" and "1905 года" stay. */
function capitalized(word: string): string {
  return word === 'года' ? word : word.replace(/(?<![\p{L}\d])\p{Ll}(?=\p{L}{2})/gu, (letter) => letter.toUpperCase());
}

/** The same one for the same street, near the others of its town. */
function spotOf(name: string, town: string | undefined, city: CityKey): GeoPoint {
  const neighbours = STREETS[city].filter((street) => street.town === town);
  const known = neighbours.find((street) => street.name === name);
  if (known) return known;
  const [anywhere] = STREETS[city];
  const centre = neighbours[0] ?? moved(anywhere, `${town}`, 0.3);
  return moved(centre, name, 0.03);
}

/** Up to so many degrees away, in a direction that hangs on the text. */
function moved({ lat, lon }: GeoPoint, text: string, degrees: number): GeoPoint {
  const random = createRandom([...text].reduce((seed, letter) => Math.imul(seed, 31) + letter.charCodeAt(0), 7));
  const shift = () => (random.next() * 2 - 1) * degrees;
  return { lat: lat + shift(), lon: lon + shift() };
}
