import { asText, firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

export type RouteKey = 'MSK-KGD' | 'KGD-MSK';

// Places come as cities, towns, warehouse codes or whole addresses. In an address the city decides: a street of Moscow may
// be named after a town near Kaliningrad ("Москва, Балтийская ул.").
const KALININGRAD = /^wh_kgd$|калининград|кгд/;
const MOSCOW = /^wh_msk$|московская\s*обл|москва|(?<!\p{L})(?:мск|msk)/u;

const KALININGRAD_TOWNS = townPattern(
  `советск(?!ий) черняховск балтийск гусев светлый гурьевск зеленоградск светлогорск пионерский багратионовск нестеров
  озёрск правдинск полесск лаврово мамоново янтарный`,
  'светловск мамоновск',
);
const MOSCOW_TOWNS = townPattern(
  `подольск балашиха химки королёв мытищи люберцы электросталь коломна одинцово серпухов орехово-зуево раменское жуковский
  пушкино сергиев\\s*посад воскресенск лобня клин дубна егорьевск чехов дмитров ступино ногинск долгопрудный реутов
  андреевск\\p{L}* фрязино троицк ивантеевка дзержинский видное красногорск домодедово железнодорожный котельники
  софьин\\p{L}* sofino`,
  // Saint Petersburg has a Pushkin district, too.
  `балашихинск химкинск мытищинск люберецк коломенск одинцовск орехово-зуевск раменск (?<!петербург.*|спб.*)пушкинск
  сергиево-посадск ступинск домодедовск`,
);

/**
 * A town as a whole word or its district: "Клинцы", "Новотроицк", "ул. Чехова" and "Одинцовский проезд" are other places.
 * Districts are named here, without their ending, where "-ский" behind the town does not make them.
 */
function townPattern(towns: string, districts: string): RegExp {
  const anyOf = (names: string) => `(?:${names.split(/\s+/).join('|')})`;
  const ofDistrict = 'ий(?=\\s+(?:р[-/]?о?н|район|округ|городск|муниц|[гм]\\.?\\s?[ор](?!\\p{L})))';
  return new RegExp(
    `(?<!\\p{L})(?:${anyOf(towns)}(?:(?:ск)?${ofDistrict})?|${anyOf(districts)}${ofDistrict})(?!\\p{L})`,
    'u',
  );
}

const readCityCode = rememberTexts((text) => {
  const lower = text.toLowerCase();
  if (KALININGRAD.test(lower)) return 'KGD';
  if (MOSCOW.test(lower)) return 'MSK';
  if (KALININGRAD_TOWNS.test(lower)) return 'KGD';
  return MOSCOW_TOWNS.test(lower) ? 'MSK' : text;
});

/** "MSK", "KGD", or the trimmed text of any other place. */
export function cityCode(place: unknown): string {
  return readCityCode(asText(place));
}

/** The company's line that the shipment takes; null between any other places. */
export function cargoRouteKey(row: WireRecord): RouteKey | null {
  const [from, to] = [cityCode(row.CitySender), cityCode(row.CityReceiver)];
  if (from === 'MSK' && to === 'KGD') return 'MSK-KGD';
  return from === 'KGD' && to === 'MSK' ? 'KGD-MSK' : null;
}

export function isKgdToMskRoute(row: WireRecord): boolean {
  return cargoRouteKey(row) === 'KGD-MSK';
}

export function cargoRouteLabel(row: WireRecord): string {
  const direction = firstText(row, ['Direction', 'direction', 'Направление']).toUpperCase();
  if (/MSK_TO_KGD|MSK-KGD/.test(direction)) return 'MSK – KGD';
  if (/KGD_TO_MSK|KGD-MSK/.test(direction)) return 'KGD – MSK';
  return placesLabel(row) || '—';
}

/** The two places as "MSK – KGD", whatever the direction field says; "" when neither is known. */
export function placesLabel(row: WireRecord): string {
  return joinRouteLabel(
    firstPresent(row, ['CitySender', 'citySender', 'ГородОтправителя', 'city_from']),
    firstPresent(row, ['CityReceiver', 'cityReceiver', 'ГородПолучателя', 'city_to']),
  );
}

export function joinRouteLabel(from: unknown, to: unknown): string {
  return [cityCode(from), cityCode(to)].filter(Boolean).join(' – ');
}
