/*
 * Checks what the tables show of invoices and UPD, and how they sort by it. One set of shipment
 * data, `CARGO`, serves all cases: `invoiceView` and `actView` join it with a paper, and
 * `sortDocuments` orders rows by the resulting view. The tests vary which side knows the payment:
 * the paper, its invoice or its shipment.
 */
import { describe, expect, test } from 'vitest';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';
import { sortDocuments } from './documentRows';
import type { DocumentCargo } from './documentTabs';
import { invoiceView } from './invoices/invoiceView';
import { actView, withSum } from './upd/actView';

/**
 * Knows a single shipment, 45678, with 40 paid. Tests that need other data spread it into a new
 * object and leave this one unchanged.
 */
const CARGO: DocumentCargo = {
  perevozkiLoading: false,
  perevozkiKnown: true,
  perevozkiError: null,
  onRetryPerevozki: () => undefined,
  perevozkiItems: [],
  cargoStateByNumber: new Map([['45678', 'В пути']]),
  cargoRouteByNumber: new Map([['45678', 'MSK – KGD']]),
  cargoTransportByNumber: new Map(),
  cargoPayments: buildPaymentByCargoNumber([{ Number: '45678', Sum_paid: 40, StateBill: 'Оплачен частично' }]),
  transportLinkedCargoNumbers: null,
};

describe('an invoice', () => {
  // In the first case 0000-045678 finds shipment 45678, and 100 − 40 leaves 60. In the second, "1
  // 000,50" is read as 1000.5 and the invoice's own balance of 0 outweighs the shipment's 40.
  test.each<[string, WireRecord, object]>([
    [
      'of which its shipment tells what is paid',
      { Sum: 100, CargoNumber: '0000-045678' },
      { status: 'Оплачен частично', paid: 40, balance: 60, deliveryStatus: 'В пути', route: 'MSK – KGD' },
    ],
    [
      'that tells itself, in its own words',
      { Sum: '1 000,50', Balance: 0, State: 'Доставлена', CargoNumber: '45678' },
      { status: 'Оплачен', paid: 1000.5, balance: 0 },
    ],
    ['without a sum goes by its words', { Status: 'Не оплачен' }, { status: 'Не оплачен', sum: 0 }],
  ])('%s', (_what, invoice, view) => {
    expect(invoiceView(invoice, CARGO)).toMatchObject(view);
  });

  test('that says nothing of its payment is not unpaid while the shipments are missing', () => {
    // An empty payment map stands for shipments that haven't arrived. Paid and balance must then
    // be undefined, not 0.
    const early = (invoice: WireRecord) => invoiceView(invoice, { ...CARGO, cargoPayments: new Map() });
    expect(early({ Sum: 100, State: 'В пути', CargoNumber: '45678' })).toMatchObject({
      status: '',
      paid: undefined,
      balance: undefined,
    });
    expect(early({ Sum: 100, Balance: 100 })).toMatchObject({ status: 'Не оплачен', balance: 100 });
  });
});

describe('a UPD', () => {
  // The UPD below write the first number as "12" and "0012"; both must find 0000-000012.
  const invoices = [
    { Number: '0000-000012', Sum: 100, Balance: 0, CargoNumber: '45678' },
    { Number: '13', Status: 'Не оплачен' },
  ];
  test.each<[string, WireRecord, object]>([
    [
      'shows its own sum, and the payment and the shipment of its invoice',
      { Invoice: '12', Sum: 7 },
      { status: 'Оплачен', sum: 7, deliveryStatus: 'В пути', route: 'MSK – KGD' },
    ],
    ['without a sum has that of its invoice', { Invoice: '0012' }, { status: 'Оплачен', sum: 100 }],
    [
      'names an invoice that is not loaded in place of the route',
      { Invoice: '0000-000099', Sum: 7 },
      { status: '', sum: 7, deliveryStatus: '', route: 'Сч. 99' },
    ],
    [
      'finds its shipment by itself',
      { CargoNumber: '45678' },
      { status: '', deliveryStatus: 'В пути', route: 'MSK – KGD' },
    ],
  ])('%s', (_what, act, view) => {
    // `withSum` goes first: it gives a UPD without a sum that of its invoice, 100 for "0012",
    // while an own sum of 7 stays.
    expect(actView(withSum(act, invoices), invoices, CARGO)).toMatchObject(view);
  });
});

test('documents are sorted as the column reads', () => {
  const rows: WireRecord[] = [
    { Number: '0000-10', DateDoc: '2026-03-05T00:00:00', Sum: 100, CargoNumber: '45678' },
    { Number: '9', Date: '10.02.2026', Sum: 20 },
    { Number: '11', Sum: '1 000' },
  ];
  // Gives the original row indexes in their new order: "102" means that the second row comes
  // first, then the first, then the third.
  const sorted = (column: string, order: 'asc' | 'desc') =>
    sortDocuments(rows, { column, order }, (row) => invoiceView(row, CARGO))
      .map((row) => rows.indexOf(row))
      .join('');
  // The numbers compare as 9, 10, 11 once the prefix is off, and the sums as 20, 100, 1000. The
  // row without a date counts as oldest.
  expect([sorted('number', 'asc'), sorted('date', 'desc'), sorted('sum', 'asc')]).toEqual(['102', '012', '102']);
  expect([sorted('paid', 'desc'), sorted('balance', 'asc'), sorted('route', 'desc')]).toEqual(['012', '102', '012']);
  expect([sorted('status', 'desc'), sorted('deliveryStatus', 'asc')]).toEqual(['012', '120']);
  // The view has no such value, so all rows compare equal and keep their order, even when
  // descending.
  expect(sorted('marks', 'desc')).toBe('012');
});
