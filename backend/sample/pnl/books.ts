/*
 * Makes up a month's books for the sample: sales, costs entered by hand, bank payments and a bank
 * statement, all put together by openBook. Sales and bank payments follow the passed share of the
 * month, the company's size and the season; manual costs leave out the season, and statement lines
 * take the size alone. Random numbers are seeded by month and kind of record, so the order in
 * which the parts are built does not matter, but the order of draws within a part does.
 */
import { ALL_COMPANIES } from '../companies';
import { createRandom } from '../random';
import {
  ADMINISTRATION,
  COST_CATEGORIES,
  DIRECTION,
  IT,
  LAST_MILE,
  MAINLINE,
  PICKUP,
  SALES,
  SERVICE,
  WAREHOUSE_KGD,
  WAREHOUSE_MSK,
} from './directories';
import { dayIn, monthsAgo, ODD_MONTHS, passedShare } from './months';
import {
  type CostPlace,
  type CustomerSales,
  costKey,
  type ManualCost,
  type MonthBook,
  type Operation,
  type OperationType,
  type SalesRow,
  type StatementLine,
} from './records';

/** How the company of the sample does its business. */
export interface Trade {
  /**
   * Decides which months are past, current or still to come, so all parts of one book must be
   * given the same moment.
   */
  now: Date;
  /** 1 for the usual sample; a larger company sells and spends as many times more. */
  size: number;
}

/**
 * Multiplied by the paid weight, not the actual one.
 */
const PRICE_PER_KG = { AUTO: 37, FERRY: 26, AIR: 150 } as const;
/**
 * The parts add up to 1, so together the ways share out a customer's whole weight. A way that is
 * not a company's own runs in the opposite direction, except as told where the direction is
 * chosen.
 */
const WAYS = [
  { ownWay: true, transportType: 'AUTO', part: 0.5 },
  { ownWay: true, transportType: 'FERRY', part: 0.34 },
  { ownWay: false, transportType: 'AUTO', part: 0.15 },
  { ownWay: true, transportType: 'AIR', part: 0.01 },
] as const;
/**
 * Paid kilograms in a usual month for a company whose share is 1.
 */
const PAID_KG_PER_SHARE = 3000;
/** Autumn is the busy time; from January on. */
const SEASONS = [0.86, 0.92, 1, 1.01, 1.03, 0.99, 0.95, 0.98, 1.05, 1.1, 1.12, 1.06];

/** How much of a usual month's business was done. */
function business(month: string, { now, size }: Trade): number {
  // October, "10" after the cut, reads index 9 and gives 1.1. A month that has not begun has share
  // 0 and so makes the whole product 0.
  return passedShare(month, now) * size * (SEASONS[Number(month.slice(5)) - 1] ?? 1);
}

/**
 * "2024-03" with salt 1 seeds 2024031. Sales, bank and statement use salts 1, 2 and 3; a salt must
 * stay below 10 or it would run into the next month's seeds.
 */
const randomOf = (month: string, salt: number) => createRandom(Number(month.replace('-', '')) * 10 + salt);

/**
 * What each customer sent in a month. The few shipments of the sample would not pay one driver, so the books have sales
 * of their own.
 */
export function customerSales(month: string, trade: Trade): CustomerSales[] {
  const done = business(month, trade);
  // Both cases give an empty list, not rows of zeros.
  if (done === 0 || monthsAgo(month, trade.now) === ODD_MONTHS.withoutAnything) return [];
  const random = randomOf(month, 1);
  return ALL_COMPANIES.flatMap((company) => {
    const [own, other] = company.city === 'moscow' ? ['MSK_TO_KGD', 'KGD_TO_MSK'] : ['KGD_TO_MSK', 'MSK_TO_KGD'];
    return WAYS.flatMap(({ ownWay, transportType, part }) => {
      // A share of 0.1 on the first way gives about 150 kg in a usual month, before the random
      // spread of some ten percent. The draw comes ahead of the check for small amounts, so a
      // dropped row does not shift the numbers of the rows after it.
      const paidKg = company.share * PAID_KG_PER_SHARE * part * (0.9 + random.next() * 0.2) * done;
      // Too little to be worth a row; this removes the rare ways of small customers. A larger
      // trade size lifts more of them over the limit.
      if (paidKg < 40) return [];
      const paidWeightKg = Math.round(paidKg * 10) / 10;
      // 420 paid kg by AUTO become 3 shipments, 344.4 kg of actual weight, a volume of 2 and a
      // revenue of 15,540. Revenue is taken from the rounded weight, so it can be checked against
      // the row itself.
      return {
        // Companies in Kaliningrad mostly buy.
        direction: (ownWay === (company.city === 'moscow') ? own : other) ?? own ?? '',
        transportType,
        customer: company.name,
        count: Math.max(1, Math.round(paidKg / 130)),
        weightKg: Math.round(paidKg * 8.2) / 10,
        volume: Math.round(paidKg / 2.1) / 100,
        paidWeightKg,
        revenue: Math.round(paidWeightKg * PRICE_PER_KG[transportType]),
      };
    });
  });
}

/** One row for each direction and kind of transport. */
export function sumSales(rows: readonly SalesRow[]): SalesRow[] {
  const sums = new Map<string, SalesRow>();
  for (const { direction, transportType, ...row } of rows) {
    // Customers are left out of the key and of the result, so their rows melt into one per
    // direction and transport.
    const key = `${direction}:${transportType}`;
    const sum = sums.get(key) ?? { direction, transportType, weightKg: 0, volume: 0, paidWeightKg: 0, revenue: 0 };
    sums.set(key, {
      direction,
      transportType,
      weightKg: sum.weightKg + row.weightKg,
      volume: sum.volume + row.volume,
      paidWeightKg: sum.paidWeightKg + row.paidWeightKg,
      revenue: sum.revenue + row.revenue,
    });
  }
  // In the order in which the pairs first appeared; no rows give an empty list.
  return [...sums.values()];
}

interface Payment {
  type: OperationType;
  place: CostPlace;
  counterparty: string;
  purpose: string;
  /**
   * For a full month of factor 1 at size 1.
   */
  amount: number;
  /**
   * Without it the operation belongs to no direction or transport, and both are stored as null.
   */
  way?: readonly [direction: string, transportType: string];
  /** Only in every so many months. */
  every?: number;
}

/**
 * For payments that belong to no single department or stage, such as bank fees.
 */
const NOWHERE: CostPlace = { department: 'GENERAL', logisticsStage: null };

/** What is paid through the bank month by month. */
const PAYMENTS: readonly Payment[] = [
  {
    type: 'COGS',
    place: MAINLINE,
    counterparty: 'ООО «Топливная компания Тракт»',
    purpose: 'Дизельное топливо по картам',
    amount: 1_150_000,
    way: ['MSK_TO_KGD', 'AUTO'],
  },
  {
    type: 'COGS',
    place: MAINLINE,
    counterparty: 'ООО «Топливная компания Тракт»',
    purpose: 'Дизельное топливо, обратный рейс',
    amount: 460_000,
    way: ['KGD_TO_MSK', 'AUTO'],
  },
  {
    type: 'COGS',
    place: MAINLINE,
    counterparty: 'АО «Паромный агент»',
    purpose: 'Провоз прицепов на линии',
    amount: 780_000,
    way: ['MSK_TO_KGD', 'FERRY'],
  },
  {
    type: 'COGS',
    place: PICKUP,
    counterparty: 'ИП Лосев Денис Юрьевич',
    purpose: 'Забор грузов по договору',
    amount: 410_000,
  },
  {
    type: 'COGS',
    place: WAREHOUSE_MSK,
    counterparty: 'ООО «Складские решения»',
    purpose: 'Аренда терминала, Подольск',
    amount: 640_000,
  },
  {
    type: 'COGS',
    place: WAREHOUSE_KGD,
    counterparty: 'АО «Портовый склад»',
    purpose: 'Аренда терминала, Калининград',
    amount: 520_000,
  },
  {
    type: 'COGS',
    place: LAST_MILE,
    counterparty: 'ООО «Топливная компания Тракт»',
    purpose: 'Бензин для доставки',
    amount: 240_000,
  },
  {
    type: 'OPEX',
    place: ADMINISTRATION,
    counterparty: 'ООО «Бизнес-центр Причал»',
    purpose: 'Аренда офиса',
    amount: 165_000,
  },
  { type: 'OPEX', place: SALES, counterparty: 'ООО «Медиа Берег»', purpose: 'Размещение рекламы', amount: 95_000 },
  { type: 'OPEX', place: IT, counterparty: 'ООО «Связь Запад»', purpose: 'Связь и серверы', amount: 74_000 },
  {
    type: 'OPEX',
    place: SERVICE,
    counterparty: 'ООО «Контакт-центр Восток»',
    purpose: 'Обработка звонков',
    amount: 48_000,
  },
  { type: 'OPEX', place: NOWHERE, counterparty: 'АО «Банк Залив»', purpose: 'Комиссия банка', amount: 21_000 },
  {
    type: 'CAPEX',
    place: WAREHOUSE_KGD,
    counterparty: 'ООО «Крановая техника»',
    purpose: 'Погрузчик, очередной платёж',
    amount: 390_000,
    every: 2,
  },
  {
    type: 'BELOW_EBITDA_DIVIDENDS',
    place: DIRECTION,
    counterparty: 'Участники общества',
    purpose: 'Распределение прибыли',
    amount: 700_000,
    every: 3,
  },
  {
    type: 'BELOW_EBITDA_TRANSIT',
    place: NOWHERE,
    counterparty: 'АО «Банк Залив»',
    purpose: 'Перевод между своими счетами',
    amount: 150_000,
  },
];

/** Each payment in so many parts. */
function bankOperations(month: string, trade: Trade): Operation[] {
  const { now, size } = trade;
  const done = business(month, trade);
  const random = randomOf(month, 2);
  // A larger company pays in 25 pieces, each a 25th of the amount with a date and a random spread
  // of its own, so the pieces add up to roughly the whole.
  const parts = size > 1 ? 25 : 1;
  // Goes by the number of the month: 2 means the even months, 3 means March, June, September and
  // December. The place in the id is counted after this filter, so one payment may carry different
  // numbers in different months.
  return PAYMENTS.filter(({ every = 1 }) => Number(month.slice(5)) % every === 0).flatMap((payment, place) =>
    Array.from({ length: parts }, (_, part) => ({
      id: `bank-${month}-${place + 1}-${part + 1}`,
      date: dayIn(month, random.whole(1, 28), now),
      counterparty: payment.counterparty,
      purpose: payment.purpose,
      category: payment.purpose,
      amount: Math.round((payment.amount / parts) * done * (0.96 + random.next() * 0.08)),
      operationType: payment.type,
      ...payment.place,
      direction: payment.way?.[0] ?? null,
      transportType: payment.way?.[1] ?? null,
    })),
  );
}

/** What accountants add by hand each month: the name of the category, its place, the amount. */
const MANUAL: readonly (readonly [string, CostPlace, number, string?])[] = [
  ['Платные дороги', MAINLINE, 184_000, 'По отчёту оператора дорог'],
  ['Упаковка', WAREHOUSE_MSK, 62_500],
  ['Уборка и вывоз тары', WAREHOUSE_MSK, 28_400],
  ['Реклама', SALES, 35_000, 'Каталог выставки'],
];

function manualCosts(month: string, { now, size }: Trade): Map<string, ManualCost> {
  const isDear = monthsAgo(month, now) === ODD_MONTHS.dear;
  // No season here: these costs grow with the elapsed part of the month and the size alone.
  const share = passedShare(month, now) * size;
  const planned = isDear
    ? [...MANUAL, ['Услуги парома', MAINLINE, 3_400_000, 'Простой линии: заказан второй паром'] as const]
    : MANUAL;
  const costs = planned.flatMap(([name, { department, logisticsStage }, amount, comment = '']): ManualCost[] => {
    // All three must match, since a name by itself need not tell the department and stage.
    const category = COST_CATEGORIES.find(
      (one) => one.name === name && one.department === department && one.logisticsStage === logisticsStage,
    );
    // A cost whose category is not in the directory is left out silently, so renaming a category
    // there makes its cost vanish from the book.
    if (!category) return [];
    const way =
      logisticsStage === 'MAINLINE'
        ? { direction: 'MSK_TO_KGD', transportType: 'AUTO' }
        : { direction: '', transportType: '' };
    // Rounded up to full hundreds: half a month of 62,500 is 31,250 and becomes 31,300.
    return [{ categoryId: category.id, ...way, amount: Math.ceil((amount * share) / 100) * 100, comment }];
  });
  // Keyed by costKey, so two costs with the same key would leave just the later one.
  return new Map(costs.map((cost) => [costKey(cost), cost]));
}

/** What a statement of the month says, whichever file it came in. */
export function statementLines(month: string, { now, size }: Trade): StatementLine[] {
  const random = randomOf(month, 3);
  // Each call draws one random number, so a line put in between changes the amounts of those below
  // it. Amounts keep two decimals.
  const line = (counterparty: string, amount: number, count: number, accounted = false): StatementLine => ({
    counterparty,
    totalAmount: Math.round(amount * (0.9 + random.next() * 0.2) * size * 100) / 100,
    count,
    accounted,
  });
  // The fuel line matches the two mainline fuel payments, 1,150,000 and 460,000, before the random
  // spread, and counts as accounted once the month is past. The two lines of 245,000 and 165,000
  // together make the 410,000 paid for pickups.
  return [
    line('ООО «Топливная компания Тракт»', 1_610_000, 14, monthsAgo(month, now) > 0),
    line('АО «Портовый склад»', 520_000, 1),
    line('ООО «Шинный центр»', 86_400, 3),
    // The bank writes one of them in two ways of its own.
    line('ИП Лосев Денис Юрьевич', 245_000, 6),
    line('ИП Лосев Денис Юрьевич', 165_000, 4),
    line('ООО «Клининг Янтарь»', 28_400, 2),
  ];
}

/** A month as the accountants have left it. */
export function openBook(month: string, trade: Trade): MonthBook {
  const ago = monthsAgo(month, trade.now);
  // Made anew on every call, so that no two months share a map that is later written to.
  const empty = { sales: [], manual: new Map(), requestChanges: new Map(), bank: [], statement: [] };
  // Returns before any part is built, which spares the bank and manual costs a check of their own
  // for a month without business.
  if (passedShare(month, trade.now) === 0 || ago === ODD_MONTHS.withoutAnything) return empty;
  // Summed before the odd month loses its weights: there the weights become 0 while revenue and
  // volume stay.
  const sales = sumSales(customerSales(month, trade));
  return {
    ...empty,
    sales: ago === ODD_MONTHS.withoutWeight ? sales.map((row) => ({ ...row, weightKg: 0, paidWeightKg: 0 })) : sales,
    manual: manualCosts(month, trade),
    bank: bankOperations(month, trade),
    // That of the current month is still to be uploaded.
    statement: ago > 0 ? statementLines(month, trade) : [],
  };
}
