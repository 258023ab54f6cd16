/*
 * Compares the whole shared text, line by line, for a customer with and without sums and for a
 * sender.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoCardText } from './shareCargoCard';

/**
 * The row is uneven on purpose of the checks: zero places must still be told, DateVr must not pass
 * for a delivery, and the missing Customer must leave no line.
 */
const CARGO: Perevozka = {
  Number: '0000-118204',
  State: 'Поставлена на доставку в месте прибытия',
  DatePrih: '2026-12-10',
  DateVr: '2026-12-20',
  Sender: 'ООО «Балтмебель»',
  receiver: 'ИП Корнеева',
  CitySender: 'Москва',
  AK: '1',
  Mest: 0,
  PW: 845,
  Sum: '48 320,00',
  Sum_paid: 320,
  StateBill: 'Оплачен частично',
};

const FOR_EVERYBODY = `Консолидация: 0000-118204
Статус: На доставке
Поступление: чт, 10.12.2026
Доставка: -
Отправитель: Балтмебель
Получатель: Корнеева
Тип перевозки: Паром
Место отправления: MSK
Место получения: -
Мест: 0`;
/**
 * The balance is 48 320 − 320 = 48 000, as a partly paid bill is not treated as paid.
 */
const MONEY = `Стоимость: 48 320,00 ₽
Оплачено: 320,00 ₽
Остаток: 48 000,00 ₽
Статус счета: Оплачен частично`;

test.each<[string, Perevozka, boolean, string]>([
  ['the customer', { ...CARGO, _role: 'Customer' }, true, `${FOR_EVERYBODY}\nПлат. вес: 845 кг\n${MONEY}`],
  ['a customer without sums', { ...CARGO, _role: 'Customer' }, false, `${FOR_EVERYBODY}\nПлат. вес: 845 кг`],
  ['the sender', { ...CARGO, _role: 'Sender' }, true, FOR_EVERYBODY],
])('what %s shares', (_, cargo, showSums, text) => {
  // Formatted sums contain no-break spaces, which would never equal the plain ones typed above.
  expect(cargoCardText(cargo, showSums).replaceAll('\u00a0', ' ')).toBe(text);
});
