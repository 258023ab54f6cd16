import { describe, expect, test } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import {
  buildPaidByCargoNumber,
  buildStateBillByNumber,
  invoiceCargoNumber,
  invoiceSum,
  paidForCargo,
} from './invoiceFields';
import {
  invoiceBalance,
  invoiceFinanceFigures,
  invoicePaymentStatus,
  isInvoicePayableByQr,
  isInvoiceUnpaid,
  resolvePaymentStatusKey,
} from './invoiceFinance';
import {
  isCargoStateText,
  isPaymentStatusText,
  normalizePaymentStatusText,
  paymentStatusColor,
  paymentStatusFromSums,
  paymentStatusKey,
} from './paymentText';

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
  expect(paymentStatusColor(text)).toBe(`var(--q-${color})`);
});

test('a cargo state is not taken for a payment state', () => {
  expect(['Доставлена', 'Оплачен, доставлен'].map(isCargoStateText)).toEqual([true, false]);
  expect(['Доставлена', 'Отменён'].map(isPaymentStatusText)).toEqual([false, true]);
});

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
  const cargo = [
    { Number: '0000-000012345', Sum_paid: '1 000', StateBill: ' Оплачен ' },
    { Number: '777', Sum_paid: 0 },
    { Number: '000023456', Sum_paid: 500 },
  ];
  const paid = buildPaidByCargoNumber(cargo);
  const bills = buildStateBillByNumber(cargo);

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
  ])('with %s', (_what, invoice, [sum, paidSum, balance], status) => {
    expect(invoiceFinanceFigures(invoice, paid, invoiceCargoNumber, bills)).toEqual({ sum, paid: paidSum, balance });
    expect(invoicePaymentStatus(invoice, paid, invoiceCargoNumber, bills)).toBe(status);
    expect(isInvoiceUnpaid(invoice, paid, invoiceCargoNumber, bills)).toBe(status === 'unpaid');
  });

  test('owes its balance even without a sum', () => {
    expect(invoiceBalance({ Balance: 300 })).toBe(300);
    expect(invoiceSum({ Sum: '0', Total: '12,5' })).toBe(12.5);
  });

  test('offers payment by QR while something is due', () => {
    const invoices = [
      { Sum: 100 },
      { Sum: 100, StateBill: 'Оплачен' },
      { Sum: 100, StateBill: 'Отменен' },
      { Sum: 100, Debt: 0 },
      { Sum: 100, SumPaid: 0, StateBill: 'Оплачен' },
    ];
    expect(invoices.map((invoice) => isInvoicePayableByQr(invoice))).toEqual([true, false, false, false, false]);
  });

  test('has its status resolved from figures in either form', () => {
    const finance = { sum: 1000, paid: 0.01, balance: 0.01 };
    expect(resolvePaymentStatusKey({ Status: 'Оплачен' }, finance)).toBe('partial');
    expect(resolvePaymentStatusKey({ Status: 'Не оплачен' }, { finance: { ...finance, sum: 0 } })).toBe('unpaid');
    expect(resolvePaymentStatusKey(null)).toBe('unknown');
  });
});

test('sums of shipments are found by any form of the number', () => {
  const paid = buildPaidByCargoNumber([
    { Number: '0000-000012345', sumPaid: '5' },
    { Number: 7, SumPaid: 0 },
    { SumPaid: 9 },
  ]);
  expect(['12345', '000012345', '0000-12345', '7', '', null].map((number) => paidForCargo(paid, number))).toEqual([
    5, 5, 5, 0, 0, 0,
  ]);
});
