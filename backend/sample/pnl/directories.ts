/*
 * Holds the lists that the profit and loss starts from: places, subdivisions, and categories of
 * costs and of income. A place is a department with or without a logistics stage, and the same
 * constants are spread into subdivisions and categories. This shared pair is what links the two,
 * since samePlace compares both fields when a request looks for its category. subdivisionCode
 * stands apart and makes a hyphenated code out of a name.
 */
import { transliterateRuToLatin } from '@/lib/download/saveFile';
import type { CostCategory, CostPlace, CostType, IncomeCategoryRow, SubdivisionRow } from './records';

/**
 * A null stage is a value of its own in comparisons: a category without a stage does not match a
 * place that has one. Salaries of a place without a stage count as OPEX, the others as COGS.
 */
const place = (department: string, logisticsStage: string | null = null): CostPlace => ({ department, logisticsStage });

export const PICKUP = place('LOGISTICS_MSK', 'PICKUP');
export const WAREHOUSE_MSK = place('LOGISTICS_MSK', 'DEPARTURE_WAREHOUSE');
export const MAINLINE = place('LOGISTICS_MSK', 'MAINLINE');
export const WAREHOUSE_KGD = place('LOGISTICS_KGD', 'ARRIVAL_WAREHOUSE');
export const LAST_MILE = place('LOGISTICS_KGD', 'LAST_MILE');
export const SALES = place('SALES');
export const ADMINISTRATION = place('ADMINISTRATION');
export const DIRECTION = place('DIRECTION');
export const IT = place('IT');
export const SERVICE = place('SERVICE');
/** Of whatever nobody has placed. */
export const GENERAL = place('GENERAL');

/**
 * placeOf finds a subdivision by its name, not by id or code. After a change of name, people and
 * requests that still carry the old one fall to GENERAL.
 */
export const SUBDIVISIONS: readonly SubdivisionRow[] = [
  { id: 'pickup_msk', name: 'Заборная логистика Москва', code: 'zabornaya-logistika-moskva', ...PICKUP },
  { id: 'warehouse_msk', name: 'Склад Москва', code: 'sklad-moskva', ...WAREHOUSE_MSK },
  { id: 'mainline', name: 'Магистраль', code: 'magistral', ...MAINLINE },
  { id: 'warehouse_kgd', name: 'Склад Калининград', code: 'sklad-kaliningrad', ...WAREHOUSE_KGD },
  { id: 'lastmile_kgd', name: 'Последняя миля Калининград', code: 'poslednyaya-milya-kaliningrad', ...LAST_MILE },
  { id: 'sales', name: 'Отдел продаж', code: 'otdel-prodazh', ...SALES },
  { id: 'administration', name: 'Администрация', code: 'administratsiya', ...ADMINISTRATION },
  { id: 'direction', name: 'Дирекция', code: 'direktsiya', ...DIRECTION },
  { id: 'it', name: 'IT-отдел', code: null, ...IT },
  // These two are one place for the costs.
  { id: 'claims_desk', name: 'Претензионный отдел', code: 'pretenzionnyy-otdel', ...SERVICE },
  { id: 'service', name: 'Клиентский сервис', code: 'klientskiy-servis', ...SERVICE },
];

/** By their places in this list, from 1. Nobody has made a category of the business trips yet. */
const CATEGORIES: readonly (readonly [name: string, CostPlace, CostType, article?: string])[] = [
  ['Топливо', MAINLINE, 'COGS', 'fuel'],
  ['Платные дороги', MAINLINE, 'COGS'],
  ['Услуги парома', MAINLINE, 'COGS', 'agent'],
  ['Шины и ремонт', MAINLINE, 'COGS', 'tyres'],
  ['Топливо', LAST_MILE, 'COGS', 'fuel'],
  ['Наёмный транспорт', PICKUP, 'COGS'],
  ['Упаковка', WAREHOUSE_MSK, 'COGS'],
  ['Уборка и вывоз тары', WAREHOUSE_MSK, 'COGS'],
  ['Портовые сборы', WAREHOUSE_KGD, 'COGS', 'port'],
  ['Складская техника', WAREHOUSE_KGD, 'CAPEX'],
  ['Реклама', SALES, 'OPEX'],
  ['Хозяйственные расходы', ADMINISTRATION, 'OPEX', 'office'],
  ['Представительские расходы', DIRECTION, 'OPEX'],
  ['Компьютеры', IT, 'CAPEX'],
  // The subdivision that it belonged to is gone.
  ['Возврат тары', place('LOGISTICS_KGD', 'PICKUP'), 'COGS'],
];

/**
 * Ids follow the position, from 1 for the mainline's fuel to 15 for «Возврат тары». Manual costs
 * and changed requests refer to these numbers, so a line put in the middle would move them to
 * other categories; new ones belong at the end. A category without an article gets null and is not
 * found by a request's article.
 */
export const COST_CATEGORIES: readonly CostCategory[] = CATEGORIES.map(([name, costPlace, type, article], index) => ({
  id: index + 1,
  name,
  ...costPlace,
  type,
  expenseCategoryId: article ?? null,
}));

/**
 * These ids are written out, so here the order is free to change.
 */
export const INCOME_CATEGORIES: readonly IncomeCategoryRow[] = [
  { id: 1, name: 'Перевозки МСК→КГД', direction: 'MSK_TO_KGD', transportType: 'AUTO' },
  { id: 2, name: 'Паром МСК→КГД', direction: 'MSK_TO_KGD', transportType: 'FERRY' },
  { id: 3, name: 'Перевозки КГД→МСК', direction: 'KGD_TO_MSK', transportType: 'AUTO' },
  { id: 4, name: 'Упаковка и хранение', direction: 'MSK_TO_KGD', transportType: '' },
];

/** The name in Latin letters, for addresses. */
export function subdivisionCode(name: string): string {
  // Lower case is applied again after the transliteration, as the next pattern would turn a
  // capital letter into a hyphen. A run of other characters becomes a single hyphen, so one at
  // most is left at either end: "(it) 2" turns into "-it-2" and then "it-2". A name without
  // letters or digits gives "".
  return transliterateRuToLatin(name.toLowerCase())
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
}
