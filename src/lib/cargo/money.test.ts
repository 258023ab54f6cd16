/*
 * Checks who may see the money of a shipment and which fields are removed for everybody else.
 */
import { expect, test } from 'vitest';
import { seesCargoMoney, withoutMoney } from './money';

test('money is for the paying customer with access to the finances', () => {
  expect(seesCargoMoney({ _roles: ['Sender', 'Customer'] }, true)).toBe(true);
  expect(seesCargoMoney({ _role: 'Customer' }, false)).toBe(false);
  expect(seesCargoMoney({ _role: 'Receiver' }, true)).toBe(false);
});

test('amounts and payment statuses go, at any depth and in both languages; all else stays', () => {
  // Near misses that must stay: Summary contains "sum", PayerName "pay" and Долгота "долг", but
  // the lookaheads of the pattern exclude them.
  const kept = {
    Value: 1,
    PW: 2,
    BillNum: '7',
    PayerName: 'Янтарь',
    Долгота: 20.5,
    Плательщик: 'Янтарь',
    Summary: 'x',
  };
  // stateBill contains no money word and goes by the separate pattern for payment statuses.
  const money = { sum: 1, Sum_paid: 1, PickupCost: 1, SumDoc: 1, stateBill: 'Оплачен', СуммаСНДС: 1, Оплачено: 1 };
  const row = { ...kept, ...money, Services: [{ Name: 'Экспедирование', Price: 900, Цена: 900 }, 'текст'] };
  expect(withoutMoney(row)).toEqual({ ...kept, Services: [{ Name: 'Экспедирование' }, 'текст'] });
});
