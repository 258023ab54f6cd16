import { expect, test } from 'vitest';
import { buildPaidByCargoNumber } from '@/lib/payments/invoiceFields';
import { invoicePayment, type PaymentSources } from './invoicePayment';

const SHIPMENT = { Number: '000012345', Sum_paid: 400 };

test.each<[string, string, PaymentSources, object]>([
  ['nobody knows', '', { perevozkiKnown: false }, { status: '', balance: undefined }],
  ['it says so itself', 'Оплачен частично', { perevozkiKnown: false }, { status: 'Оплачен частично', paid: undefined }],
  [
    'its shipment tells the amount',
    'Оплачен частично',
    { perevozkiKnown: true, cargoSumPaidByNumber: buildPaidByCargoNumber([SHIPMENT]) },
    { status: 'Оплачен частично', paid: 400, balance: 600 },
  ],
  ['its shipment has none', '', { perevozkiKnown: true }, { status: 'Не оплачен', paid: 0, balance: 1000 }],
])('how far an invoice is paid: %s', (_, StateBill, payments, expected) => {
  const invoice = { Sum: 1000, StateBill, List: [{ Operation: 'Перевозка 000012345' }] };
  expect(invoicePayment(invoice, payments)).toMatchObject(expected);
});
