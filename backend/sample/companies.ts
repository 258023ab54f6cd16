/*
 * Holds the fixed cast of customers that other sample data refers to by key. `satisfies` checks
 * each row against `Company` while `as const` keeps the exact keys, so a misspelt key such as in
 * `COMPANIES.yantar` fails to compile. The shares add up to 100, so the 40 of `yantar` reads as
 * forty in a hundred; a further company shifts that balance.
 */
import type { CityKey } from '@/lib/calculator/transportModes';

/**
 * `inn` is text, not a number: ten digits for the organisations, twelve for the two sole traders.
 */
export interface Company {
  inn: string;
  name: string;
  city: CityKey;
  /** What it ships; the key of a list in goods.ts. */
  trade:
    | 'souvenirs'
    | 'furniture'
    | 'textile'
    | 'fish'
    | 'parcels'
    | 'electronics'
    | 'porcelain'
    | 'pharmacy'
    | 'books';
  /** How often it is the paying customer, beside the others. */
  share: number;
}

/** All invented; every tax number fails its check digit, so none can belong to a real company. */
export const COMPANIES = {
  yantar: { inn: '3906204178', name: 'ООО «Янтарный берег»', city: 'kaliningrad', trade: 'souvenirs', share: 40 },
  mebel: { inn: '3907128530', name: 'ООО «Балтийская мебель»', city: 'kaliningrad', trade: 'furniture', share: 10 },
  prichal: { inn: '3905182644', name: 'АО «Рыбный причал»', city: 'kaliningrad', trade: 'fish', share: 8 },
  tkach: { inn: '7709341261', name: 'ООО «Северный ткач»', city: 'moscow', trade: 'textile', share: 8 },
  svet: { inn: '7704157395', name: 'ООО «Альтаир Свет»', city: 'moscow', trade: 'electronics', share: 6 },
  parcels: { inn: '5027864137', name: 'ООО «5 POST»', city: 'moscow', trade: 'parcels', share: 5 },
  korneeva: { inn: '390843571642', name: 'ИП Корнеева Анна Викторовна', city: 'kaliningrad', trade: 'books', share: 5 },
  farfor: { inn: '7712650847', name: 'АО «Верхневолжский фарфор»', city: 'moscow', trade: 'porcelain', share: 4 },
  apteka: { inn: '3909273469', name: 'ООО «Зелёная аптека»', city: 'kaliningrad', trade: 'pharmacy', share: 4 },
  sklad: { inn: '5043917281', name: 'ООО «ТехноСклад Подольск»', city: 'moscow', trade: 'electronics', share: 3 },
  knigi: { inn: '7705839129', name: 'ООО «Книжный перекрёсток»', city: 'moscow', trade: 'books', share: 3 },
  dom: { inn: '3911046255', name: 'ООО «Дом у залива»', city: 'kaliningrad', trade: 'furniture', share: 2 },
  gromov: { inn: '773826150318', name: 'ИП Громов Сергей Павлович', city: 'moscow', trade: 'souvenirs', share: 1 },
  tekstil: { inn: '3903759189', name: 'ООО «Текстиль Запад»', city: 'kaliningrad', trade: 'textile', share: 1 },
} as const satisfies Record<string, Company>;

/**
 * The same objects as in `COMPANIES`, in the same order, under the wider type. Code such as
 * `buildClaims` compares companies by identity, so they must not be copied here.
 */
export const ALL_COMPANIES: readonly Company[] = Object.values(COMPANIES);
