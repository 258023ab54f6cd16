/*
 * Checks how payment texts and sums are reduced to one status, first on the text functions alone
 * and then on whole invoices. The invoice cases run against one shared map of shipments, so
 * changing a shipment there can change the outcome of several rows. The last two tests pass no
 * shipments, and the invoice has to speak for itself.
 */
import { describe, expect, test } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import { invoiceSum } from './invoiceFields';
import {
  invoiceBalance,
  invoiceFinanceFigures,
  invoicePaymentStatus,
  isInvoicePayableByQr,
  isInvoiceUnpaid,
} from './invoiceFinance';
import {
  isCargoStateText,
  isPaymentStatusText,
  normalizePaymentStatusText,
  paymentStatusColor,
  paymentStatusFromSums,
  paymentStatusKey,
} from './paymentText';
import { buildPaymentByCargoNumber } from './shipmentPayments';

test.each([
  ['Не оплачен', 'unpaid', 'Не оплачен', 'late'],
  ['неоплачён', 'unpaid', 'Не оплачен', 'late'],
  ['Не\u00a0оплачен', 'unpaid', 'Не оплачен', 'late'],
  ['Изменен', 'unknown', 'Изменен', 'text'],
  ['Ожидает оплаты', 'unpaid', 'Ожидает оплаты', 'late'],
  ['Отменен', 'cancelled', 'Отменен', 'text'],
  ['canceled', 'cancelled', 'canceled', 'text'],
  ['оплачен частично', 'partial', 'Оплачен частично', 'success-text'],
  ['Частично', 'partial', 'Оплачен частично', 'warning-text'],
  ['Оплачен', 'paid', 'Оплачен', 'success-text'],
  ['В пути', 'unknown', 'В пути', 'text'],
  ['', 'unknown', '', 'text'],
])('payment text %j is %j, listed as %j', (text, key, listed, color) => {
  expect(paymentStatusKey(text)).toBe(key);
  expect(normalizePaymentStatusText(text)).toBe(listed);
  // A cancelled text has no colour of its own and falls through to the plain one.
  expect(paymentStatusColor(text)).toBe(`var(--q-${color})`);
});

test('a cargo state is not taken for a payment state', () => {
  // A word about payment outweighs one about delivery when a text holds both.
  expect(['Доставлена', 'Оплачен, доставлен'].map(isCargoStateText)).toEqual([true, false]);
  expect(['Доставлена', 'Отменён'].map(isPaymentStatusText)).toEqual([false, true]);
});

// Without a positive, finite sum the answer is "", even with 500 due. The rows with 0.005 lie
// within the tolerance of 0.009: as a balance it counts as settled, as a payment it counts as
// nothing.
test.each([
  ['', 0, 0, 500, ''],
  ['', Number.NaN, 0, 500, ''],
  ['', 1000, 999.995, 0.005, 'Оплачен'],
  ['', 1000, 0, 1000, 'Не оплачен'],
  ['', 1000, 0.005, 999.995, 'Не оплачен'],
  ['', 1000, 400, 600, 'Оплачен частично'],
  ['аннулирован', 1000, 0, 1000, 'Отменён'],
])('%j with sum %d, paid %d and balance %d reads %j', (text, sum, paid, balance, status) => {
  expect(paymentStatusFromSums(text, sum, paid, balance)).toBe(status);
});

describe('an invoice', () => {
  // The first three shipments name no invoice, so their payments count for whichever invoice lists
  // them. 45678, 45679 and 45680 belong to invoices 101, 103 and 104, and '0000-000101' has to
  // match '101' despite its prefix and zeros.
  const payments = buildPaymentByCargoNumber([
    { Number: '0000-000012345', Sum_paid: '1 000', StateBill: ' Оплачен ' },
    { Number: '777', Sum_paid: 0 },
    { Number: '000023456', Sum_paid: 500 },
    { Number: '45678', Sum_paid: 10_000, StateBill: 'Оплачен', BillNum: '0000-000101' },
    { Number: '45679', StateBill: 'Не оплачен', BillNum: '103' },
    { Number: '45680', Sum_paid: 300, StateBill: 'Оплачен частично', BillNum: '104' },
    // Asked for, and there is no such shipment.
    { Number: '36001' },
  ]);

  // The three numbers are sum, paid and balance. Where shipment 45678 names invoice 101, its
  // "Оплачен" covers the whole 10 500, packing included, though only 10 000 was paid. Beside the
  // missing 99999, the 300 paid on 45680 is not counted, because the amounts are not known for all
  // shipments. An unknown payment gives 0 paid and 0 due, so those two need not add up to the sum.
  test.each<[string, WireRecord, [number, number, number], string]>([
    ['balance 0', { Sum: '1\u00a0500,00', Balance: '0' }, [1500, 1500, 0], 'paid'],
    ['an unreadable balance', { Sum: 500, Balance: 'нет', Debt: '200' }, [500, 300, 200], 'partial'],
    ['a cancelling text', { Sum: 1000, Balance: 500, StateBill: 'Отменён' }, [1000, 500, 500], 'cancelled'],
    ['a paid field above the sum', { Sum: 1000, SumPaid: '1 200' }, [1000, 1000, 0], 'paid'],
    ['a negative paid field', { Sum: 1000, SumPaid: '-5', PaidSum: '300' }, [1000, 300, 700], 'partial'],
    ['only lines', { List: [{ Sum: 0, Qty: 2, Price: '150,5' }, { Sum: -10 }, 'x'] }, [301, 0, 301], 'unpaid'],
    ['a text and no sum', { Status: 'Оплачен' }, [0, 0, 0], 'paid'],
    ['a text and a sum', { Sum: 700, Status: 'Оплачен' }, [700, 700, 0], 'paid'],
    ['its shipment paid', { Sum: 1000, List: [{ Name: 'Перевозка 000012345' }] }, [1000, 1000, 0], 'paid'],
    [
      'two shipments paid, one of them named twice',
      {
        Sum: 1500,
        List: [{ Name: 'Перевозка 000012345, Перевозка 0000-12345' }, { Name: 'Перевозка 000023456' }],
      },
      [1500, 1500, 0],
      'paid',
    ],
    [
      'its own word against a shipment',
      { Sum: 2000, Status: 'Оплачен', List: [{ Name: 'Перевозка 000012345' }] },
      [2000, 2000, 0],
      'paid',
    ],
    ['part of it paid, nobody says how much', { Sum: 1000, Status: 'Оплачен частично' }, [1000, 0, 1000], 'partial'],
    [
      'part of it paid, and an amount that says otherwise',
      { Sum: 1000, Balance: 0, Status: 'Частично' },
      [1000, 1000, 0],
      'paid',
    ],
    ['a cargo state', { State: 'Доставлена', List: [{ Operation: 'Груз 0000-12345' }] }, [0, 0, 0], 'paid'],
    ['nothing', {}, [0, 0, 0], 'unknown'],
    // A shipment of 10 000 roubles, its storage billed later: what was paid belongs to the invoice that the shipment names.
    [
      'a paid shipment that names it',
      { Number: '101', Sum: 10_000, CargoNumber: '45678' },
      [10_000, 10_000, 0],
      'paid',
    ],
    [
      'its own word against a paid shipment',
      { Number: '102', Sum: 2000, Status: 'Не оплачен', CargoNumber: '45678' },
      [2000, 0, 2000],
      'unpaid',
    ],
    [
      'part of it paid, beside a shipment that has cost more',
      { Number: '101', Sum: 2000, Status: 'Оплачен частично', CargoNumber: '45678' },
      [2000, 0, 2000],
      'partial',
    ],
    [
      'a paid shipment that names another one',
      { Number: '102', Sum: 2000, CargoNumber: '45678' },
      [2000, 0, 0],
      'unknown',
    ],
    [
      'a paid shipment that names it, and packing besides',
      { Number: '101', Sum: 10_500, List: [{ Name: 'Перевозка 45678 по договору 36002' }, { Name: 'Упаковка' }] },
      [10_500, 10_500, 0],
      'paid',
    ],
    [
      'an unpaid shipment and a number that is none',
      { Number: '103', Sum: 2000, List: [{ Name: 'Перевозка 45679 по договору 36002' }] },
      [2000, 0, 2000],
      'unpaid',
    ],
    [
      'a shipment that names another one, and a number that is none',
      { Number: '102', Sum: 2000, List: [{ Name: 'Хранение груза 45678 по договору 36001' }] },
      [2000, 0, 0],
      'unknown',
    ],
    [
      'a shipment that is partly paid, and one that is not there',
      { Number: '104', Sum: 2000, List: [{ Name: 'Перевозки 45680, 99999' }] },
      [2000, 0, 2000],
      'partial',
    ],
    ['a shipment that is not there', { Sum: 2000, CargoNumber: '99999' }, [2000, 0, 0], 'unknown'],
    ['half a rouble paid too much', { Sum: '9 999,50', Balance: '-0,50' }, [9999.5, 9999.5, 0], 'paid'],
  ])('with %s', (_what, invoice, [sum, paidSum, balance], status) => {
    expect(invoiceFinanceFigures(invoice, payments)).toEqual({ sum, paid: paidSum, balance });
    // The status can differ from what the figures suggest: 0 paid of 1000 would read as unpaid,
    // but an invoice called partly paid, with no amount given, stays partial. With a sum of 0 the
    // text decides.
    expect(invoicePaymentStatus(invoice, payments)).toBe(status);
    expect(isInvoiceUnpaid(invoice, payments)).toBe(status === 'unpaid');
  });

  test('owes its balance even without a sum', () => {
    // The figures alone would give 0 here, since they use a stated balance only beside a positive
    // sum.
    expect(invoiceBalance({ Balance: 300 })).toBe(300);
    expect(invoiceSum({ Sum: '0', Total: '12,5' })).toBe(12.5);
  });

  test('offers payment by QR while something is due', () => {
    // The cancelled invoice still has a balance of 100 and is refused for its status. The one with
    // SumPaid 0 also owes 100 by its sums, but its own "Оплачен" rules it out. The last is refused
    // because an unknown payment leaves nothing due.
    const invoices: WireRecord[] = [
      { Sum: 100 },
      { Sum: 100, StateBill: 'Оплачен' },
      { Sum: 100, StateBill: 'Отменен' },
      { Sum: 100, Debt: 0 },
      { Sum: 100, SumPaid: 0, StateBill: 'Оплачен' },
      // Nobody knows whether it is paid.
      { Sum: 100, CargoNumber: '45678' },
    ];
    // The arrow function passes the invoice alone; given directly to map, the function would
    // receive the index as its payments.
    expect(invoices.map((invoice) => isInvoicePayableByQr(invoice))).toEqual([true, false, false, false, false, false]);
  });
});
