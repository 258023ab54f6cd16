/*
 * Makes up the contents of sample shipments from a fixed catalogue of goods names, grouped by
 * trade. `goodsOf` takes the list of the company's trade, draws names from it and gives each one a
 * quantity and a price. All draws of a call come from one generator made from the caller's seed,
 * so a draw that is added or moved shifts what the later ones get.
 */
import type { Company } from './companies';
import { createRandom } from './random';

/**
 * A trade without an entry fails to compile, and the tuple type rejects an empty list, so `pick`
 * has a name to choose from.
 */
const GOODS: Record<Company['trade'], readonly [string, ...string[]]> = {
  souvenirs: [
    'Бусы из янтаря, полированные',
    'Магнит сувенирный «Маяк»',
    'Шкатулка деревянная с янтарём',
    'Браслет янтарный детский',
    'Картина из янтарной крошки 30×40',
    'Брелок «Корабль»',
  ],
  furniture: [
    'Стол обеденный «Дюна», дуб',
    'Стул мягкий серый',
    'Фасад кухонный 600×716',
    'Комод на четыре ящика',
    'Столешница 38 мм, ясень',
    'Полка навесная, с болтами',
  ],
  textile: [
    'Комплект постельного белья, сатин',
    'Плед шерстяной 140×200',
    'Полотенце махровое 70×140',
    'Скатерть льняная',
    'Шторы портьерные, пара',
  ],
  fish: [
    'Шпроты в масле, 160 г',
    'Паштет из лосося, 100 г',
    'Килька пряного посола, 400 г',
    'Сельдь филе в масле, 300 г',
  ],
  parcels: [
    'Наушники беспроводные',
    'Кроссовки, размер 42',
    'Чехол для телефона',
    'Конструктор детский',
    'Крем для рук',
  ],
  electronics: [
    'Светильник потолочный 36 Вт',
    'Лампа настольная «Вектор»',
    'Блок питания 12 В',
    'Кабель силовой 3×1,5, 50 м',
    'Выключатель двухклавишный',
  ],
  porcelain: ['Сервиз чайный «Верба», 14 предметов', 'Тарелка плоская 24 см', 'Кружка 350 мл', 'Блюдо овальное 36 см'],
  pharmacy: ['Бинт стерильный 7×14', 'Маска медицинская, 50 шт.', 'Термометр электронный', 'Витамин C, 60 таблеток'],
  books: ['Атлас Балтийского моря', 'Тетрадь 48 листов, клетка', 'Повести о море, том 2', 'Раскраска «Портовый город»'],
};

export interface GoodsItem {
  name: string;
  quantity: number;
  price: number;
}

/** What one shipment holds: one to three kinds of goods of the company's trade. */
export function goodsOf(company: Company, seed: number): GoodsItem[] {
  const random = createRandom(seed);
  // The set merges a name drawn twice, so three draws may leave two kinds or one, but not none.
  const names = new Set(Array.from({ length: random.whole(1, 3) }, () => random.pick(GOODS[company.trade])));
  // Prices are multiples of 50: a draw of 3 gives 150, one of 90 gives 4500.
  return [...names].map((name) => ({ name, quantity: random.whole(1, 40), price: random.whole(3, 90) * 50 }));
}
