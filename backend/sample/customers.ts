import { asText, textsOf, type WireRecord } from '@/lib/wire/record';
import { ApiError } from '../request';
import { ALL_COMPANIES } from './companies';
import { createRandom, type Random } from './random';

/** A customer as the console's directory lists it. */
export interface CustomerRow {
  inn: string;
  customer_name: string;
  /** Not every customer has told one. */
  email?: string;
}

const BEGINNINGS = [
  ['Балт', 'balt'],
  ['Вектор', 'vektor'],
  ['Норд', 'nord'],
  ['Самбия', 'sambia'],
  ['Преголя', 'pregolya'],
  ['Меридиан', 'meridian'],
  ['Кёниг', 'kenig'],
  ['Форпост', 'forpost'],
  ['Азимут', 'azimut'],
  ['Куршский', 'kurshskiy'],
  ['Гранит', 'granit'],
  ['Орион', 'orion'],
  ['Маяк', 'mayak'],
  ['Эталон', 'etalon'],
  ['Парус', 'parus'],
  ['Компас', 'kompas'],
] as const;
const TRADES = [
  ['Снаб', 'snab'],
  ['Мебель', 'mebel'],
  ['Текстиль', 'textile'],
  ['Авто', 'auto'],
  ['Фуд', 'food'],
  ['Электро', 'elektro'],
  ['Строй', 'stroy'],
  ['Мед', 'med'],
  ['Упак', 'upak'],
  ['Торг', 'torg'],
  ['Декор', 'decor'],
  ['Керамика', 'keramika'],
  ['Инструмент', 'tools'],
  ['Книга', 'kniga'],
  ['Сантех', 'santeh'],
] as const;
const ENDINGS = [
  ['', ''],
  [' Плюс', '-plus'],
  [' Запад', '-zapad'],
  [' Групп', '-group'],
  [' Трейд', '-trade'],
  [' Сервис', '-service'],
  [' Центр', '-center'],
  [' Опт', '-opt'],
  [' Регион', '-region'],
] as const;
const NAME_COUNT = BEGINNINGS.length * TRADES.length * ENDINGS.length;
/** Has no divisor in common with their number, so that each name comes once and neighbours look different. */
const NAME_STEP = 1009;

const CITIES = ['39', '39', '77', '50', '78'] as const;

/** The companies that ship come first; the others have never sent anything. */
export function buildCustomers(count: number): CustomerRow[] {
  const random = createRandom(1301);
  const others = Math.min(NAME_COUNT, Math.max(0, count - ALL_COMPANIES.length - 1));
  return [
    ...ALL_COMPANIES.map(({ inn, name }, index) => ({
      inn,
      customer_name: name,
      ...(index % 4 !== 3 && { email: `office@company${index + 1}.example` }),
    })),
    ...Array.from({ length: others }, (_, index) => inventCustomer(index, random)),
    // Somebody wrote a remark where the address belongs.
    { inn: '3904617752', customer_name: 'ООО «Берег Снаб»', email: 'по запросу' },
  ];
}

function inventCustomer(index: number, random: Random): CustomerRow {
  const place = (index * NAME_STEP) % NAME_COUNT;
  const beginning = BEGINNINGS[place % BEGINNINGS.length] ?? BEGINNINGS[0];
  const trade = TRADES[Math.floor(place / BEGINNINGS.length) % TRADES.length] ?? TRADES[0];
  const ending = ENDINGS[Math.floor(place / BEGINNINGS.length / TRADES.length)] ?? ENDINGS[0];
  const form = random.chance(0.12) ? 'АО' : 'ООО';
  return {
    inn: inventTaxNumber(random),
    customer_name: `${form} «${beginning[0]}-${trade[0]}${ending[0]}»`,
    ...(random.chance(0.75) && { email: `info@${beginning[1]}-${trade[1]}${ending[1]}.example` }),
  };
}

const WEIGHTS = [2, 4, 10, 3, 5, 9, 4, 6, 8];

/** Its check digit is wrong, so that it can belong to no real company. */
export function inventTaxNumber(random: Random): string {
  const digits = random.pick(CITIES) + String(random.whole(0, 9_999_999)).padStart(7, '0');
  const sum = WEIGHTS.reduce((total, weight, index) => total + weight * Number(digits[index]), 0);
  return digits + String((((sum % 11) % 10) + 1) % 10);
}

/** Those whom a request for one (`inn`) or several (`inns`) names. */
export function namedCustomers(customers: readonly CustomerRow[], { inn, inns }: WireRecord): CustomerRow[] {
  return (inn === undefined ? textsOf(inns) : [asText(inn)]).map((one) => {
    const customer = customers.find((known) => known.inn === one);
    if (!customer) throw new ApiError(404, `Заказчик с ИНН ${one} не найден`);
    return customer;
  });
}
